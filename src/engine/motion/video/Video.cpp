#include "engine/motion/video/Video.h"

#include "engine/base/Log.h"
#include "engine/content/Archive.h"
#include "engine/draw/Quads.h"
#include "engine/draw/paint/TexturePainter.h"
#include "engine/object/Guard.h"
#include "engine/object/World.h"
#include "engine/time/Background.h"

namespace Engine {

// Only one job at a time uses it.
struct Video::Source {
    explicit Source(const std::string& path) : path(path), archive(Archive::Open(path)) {
        const auto& files = archive->GetFiles();
        for (size_t i = 0; i < files.size(); ++i) {
            if (files[i] == "video.json")
                frameRate = static_cast<float>(Json::Parse(archive->Read(i))["frameRate"].Number());
            else frames.push_back(i);
        }
        std::sort(frames.begin(), frames.end(), [&](size_t a, size_t b) { return files[a] < files[b]; });
        if (frames.empty() || !(frameRate > 0)) throw std::runtime_error(path + " is no video");
    }

    std::string path;
    std::shared_ptr<Archive> archive;
    std::vector<size_t> frames;  // their files
    float frameRate = 0;
};

Video::~Video() = default;

Video::Frame Video::Decode(std::shared_ptr<Source> source, const std::string& url, int number,
                           std::unique_ptr<Texture> texture) {
    if (!source) source = std::make_shared<Source>(url);
    if (!texture) texture = std::make_unique<Texture>();
    number %= static_cast<int>(source->frames.size());
    texture->Decode(source->archive->Read(source->frames[number]));
    return {std::move(source), number, std::move(texture)};
}

void Video::Want(int number) {
    if (coming.valid()) return;
    coming = RunInBackground([source = source, url = url, number, texture = std::move(spare)]() mutable {
        return Decode(std::move(source), url, number, std::move(texture));
    });
}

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
}

void Video::Stop() {
    playing = false;
    time = 0;
    Close();
}

void Video::OnEnable() {
    if (playsOnEnable && !url.empty()) Play();
}

void Video::OnDisable() { Pause(); }

void Video::Take(Frame frame) {
    source = std::move(frame.source);
    frameCount = static_cast<int>(source->frames.size());
    frameRate = source->frameRate;
    shownNumber = frame.number;
    spare = std::exchange(shown, std::move(frame.texture));
    if (target) PaintTarget();
}

void Video::PaintTarget() {
    if (!painter) painter = std::make_unique<TexturePainter>();
    const Vector2 room = target->GetSize(), own = shown->GetSize();
    Vector2 size = room;
    if (fit != VideoFit::Stretch) {
        const float across = room.x / own.x, down = room.y / own.y;
        size = own * (fit == VideoFit::Inside ? std::min(across, down) : std::max(across, down));
    }
    const auto fill = [&](const Texture* texture, Vector2 low, Vector2 high, Color color) {
        const Quads::Corners corners = {low, {high.x, low.y}, high, {low.x, high.y}};
        Quads(*painter).Add(texture, corners, {0, 0, 1, 1}, color);
    };
    painter->Begin(*target);
    fill(nullptr, {}, room, {0, 0, 0, 1});
    fill(shown.get(), (room - size) * 0.5f, (room + size) * 0.5f, {});
    painter->Finish();
}

void Video::OnUpdate() {
    if (playing && IsPrepared()) {
        time += World::Current().clock.delta * speed;
        if (time >= GetDuration()) {
            playing = loops;
            time = loops ? std::fmod(time, GetDuration()) : GetDuration();
            onEnded();
        }
    }
    if (coming.valid()) {
        if (!IsReady(coming)) return;
        std::future<Frame> ready = std::exchange(coming, {});
        try {
            Take(ready.get());
        } catch (...) {
            playing = preparing = false;
            LogFailure(*this);
        }
    }
    if (!IsPrepared()) return;
    if (std::exchange(preparing, false)) onPrepared();
    const int due = std::min(static_cast<int>(time * frameRate), frameCount - 1);
    if (IsPrepared() && due != shownNumber) Want(due);
}

DESCRIBE(Video, Component, FIELDS(url, loops, playsOnEnable, speed, target, fit, onPrepared, onEnded),
         OPERATIONS(Prepare, Play, Pause, Stop))

}
