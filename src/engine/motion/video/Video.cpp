/*
 * Plays a video by decoding one frame at a time in the background and painting it onto a target,
 * with the sound on a speaker. Want starts a job, OnUpdate collects its frame through Take and
 * then asks for the next one due. The first job also opens the file, so size and rate are known
 * only once its frame has arrived. A failure in the job comes out in OnUpdate, which stops the
 * video and reports it.
 */
#include "engine/motion/video/Video.h"

#include "engine/base/Log.h"
#include "engine/draw/Quads.h"
#include "engine/draw/paint/TexturePainter.h"
#include "engine/files/Files.h"
#include "engine/media/MediaStream.h"
#include "engine/object/World.h"
#include "engine/sound/SoundSource.h"
#include "engine/time/Background.h"

namespace Engine {

// Only one job at a time uses it.
struct Video::Source {
    explicit Source(const std::string& path) : path(path) {
        // Written as a negation so that a rate that is no number fails too.
        if (!pictures.Exists() || !(pictures.GetFrameRate() > 0) || pictures.GetFrameCount() < 1)
            throw std::runtime_error("this is no video");
        frameCount = pictures.GetFrameCount();
        frameRate = pictures.GetFrameRate();
        if (MediaStream track(file, MediaStream::Kind::Sound); track.Exists()) samples = track.ReadSound();
    }

    // The order of these members matters: the file is read from the path, and the pictures are
    // opened from the file.
    const std::string path;
    const std::string file = Files::Read(path);
    MediaStream pictures{file, MediaStream::Kind::Pictures};
    std::shared_ptr<const Samples> samples;
    int frameCount = 0;
    float frameRate = 0;
};

Video::~Video() = default;

// Runs in the background and so works only with what it is handed. Without a source it opens one,
// without a texture it makes one, and the frame carries both back.
Video::Frame Video::Decode(std::shared_ptr<Source> source, const std::string& url, int number,
                           std::unique_ptr<Texture> texture) {
    if (!source) source = std::make_shared<Source>(url);
    if (!texture) texture = std::make_unique<Texture>();
    // The number may have been chosen before the length was known: 130 in a video of 100 frames
    // becomes 30.
    number %= source->frameCount;
    source->pictures.ReadPicture(number, *texture);
    return {std::move(source), number, std::move(texture)};
}

void Video::Want(int number) {
    // One job at a time, because jobs share the source. A wish made meanwhile is dropped; OnUpdate
    // asks again with the time of that moment.
    if (coming.valid()) return;
    coming = RunInBackground([source = source, url = url, number, texture = std::move(spare)]() mutable {
        return Decode(std::move(source), url, number, std::move(texture));
    });
}

// A job that still runs holds its own share of the source, so letting go here doesn't pull it
// away.
void Video::Close() {
    source.reset();
    coming = {};
    frameCount = 0;
    shownNumber = -1;
}

void Video::Prepare() {
    if (source && source->path != url) Close();
    preparing = true;
    if (!IsPrepared()) Want(static_cast<int>(time * frameRate));
}

void Video::Play() {
    playing = true;
    if (!IsPrepared() || source->path != url) Prepare();
    else StartSound();
}

// Called whenever the time starts or jumps, so that the sound meets the picture again. It checks
// for itself whether there is anything to play.
void Video::StartSound() {
    if (!speaker || !playing || !source || !source->samples) return;
    sound = std::make_unique<SoundClip>(source->samples);
    speaker->Stop();
    speaker->clip = sound.get();
    speaker->SetTime(time);
    speaker->Play();
}

void Video::Pause() {
    playing = false;
    if (speaker) speaker->Stop();
}

void Video::Stop() {
    Pause();
    time = 0;
    Close();
}

void Video::OnEnable() {
    if (playsOnEnable && !url.empty()) Play();
}

void Video::OnDisable() { Pause(); }

void Video::Take(Frame frame) {
    source = std::move(frame.source);
    frameCount = source->frameCount;
    frameRate = source->frameRate;
    shownNumber = frame.number;
    // The picture shown until now becomes the spare that the next job paints into, which saves
    // making a texture for every frame.
    spare = std::exchange(shown, std::move(frame.texture));
    if (target) PaintTarget();
}

void Video::PaintTarget() {
    if (!painter) painter = std::make_unique<TexturePainter>();
    const Vector2 room = target->GetSize(), own = shown->GetSize();
    Vector2 size = room;
    if (fit != VideoFit::Stretch) {
        const float across = room.x / own.x, down = room.y / own.y;
        // For a target of 200 by 100 and a video of 100 by 100 the factors are 2 and 1. Inside
        // takes 1 and leaves 50 free left and right; otherwise 2 fills the target, and 50 are cut
        // off above and below.
        size = own * (fit == VideoFit::Inside ? std::min(across, down) : std::max(across, down));
    }
    const Vector2 low = (room - size) * 0.5f, high = (room + size) * 0.5f;
    painter->Begin(*target, ToPixel({0, 0, 0, 1}));
    Quads(*painter).Add(shown.get(), {low, {high.x, low.y}, high, {low.x, high.y}}, {0, 0, 1, 1}, Color());
    painter->Finish();
}

void Video::OnUpdate() {
    if (playing && IsPrepared()) {
        time += World::Current().clock.delta * speed;
        if (time >= GetDuration()) {
            playing = loops;
            // With a duration of 10, time 10.5 goes on at 0.5 when looping and otherwise stays at
            // 10.
            time = loops ? std::fmod(time, GetDuration()) : GetDuration();
            StartSound();
            onEnded();
        }
    }
    if (coming.valid()) {
        if (!IsReady(coming)) return;
        // Emptied before get, which may throw, so that a new job can start either way.
        std::future<Frame> ready = std::exchange(coming, {});
        try {
            Take(ready.get());
        } catch (const std::exception& failure) {
            Log::Warning("{}: {}: {}", Path(), url, failure.what());
            // Stop leaves this flag alone, so it is cleared here. onFailed comes last, as its
            // listeners may start the video again.
            preparing = false;
            Stop();
            onFailed();
        }
    }
    if (!IsPrepared()) return;
    if (std::exchange(preparing, false)) {
        StartSound();
        onPrepared();
    }
    // Time 2.5 at 30 frames a second is frame 75. At the very end the product is one past the last
    // frame, hence the limit.
    const int due = std::min(static_cast<int>(time * frameRate), frameCount - 1);
    // Asked again because a listener of onPrepared may have stopped the video.
    if (IsPrepared() && due != shownNumber) Want(due);
}

DESCRIBE(Video, Component,
         FIELDS(url, loops, playsOnEnable, speed, target, fit, speaker, onPrepared, onEnded, onFailed),
         OPERATIONS(Prepare, Play, Pause, Stop))

}
