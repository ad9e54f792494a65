#pragma once

#include <future>

#include "engine/draw/Texture.h"
#include "engine/object/Component.h"
#include "engine/object/SceneEvent.h"
#include "engine/sound/SoundSource.h"

namespace Engine {

class TexturePainter;

// How a video fills the texture that it is painted into.
enum class VideoFit {
    Stretch,
    Inside,   // all of it shows, with bars beside it
    Outside,  // the texture is full, and cuts what is over
};
ENUM_NAMES(VideoFit, Stretch, Inside, Outside)

// Plays an MP4. Its pictures are decoded beside the frames, each when it is due; its sound when it is prepared.
class Video : public Component {
    OBJECT(Video)

    std::string url;  // a path on this device
    bool loops = false;
    bool playsOnEnable = true;
    float speed = 1;
    Ref<Texture> target;  // painted into as the fit says; none leaves each frame in a texture of its own size
    VideoFit fit = VideoFit::Inside;
    Ref<SoundSource> speaker;  // without one it is silent
    SceneEvent<> onPrepared;   // for each Prepare, once a frame can be seen
    SceneEvent<> onEnded;      // for each turn
    SceneEvent<> onFailed;     // the file is broken

    ~Video() override;

    // Opens it beside the frames. Playing does that too.
    void Prepare();
    void Play();
    void Pause();
    // Back to the start, and to be prepared anew.
    void Stop();
    bool IsPrepared() const { return frameCount > 0; }
    bool IsPlaying() const { return playing; }

    // In seconds; 0 until it is prepared.
    float GetDuration() const { return static_cast<float>(frameCount) / frameRate; }
    float GetTime() const { return time; }
    void SetTime(float seconds) { time = std::max(seconds, 0.0f); }
    float GetFrameRate() const { return frameRate; }
    // Null until it is prepared.
    Texture* GetTexture() const { return target ? target.Get() : shown.get(); }

    void OnEnable() override;
    void OnUpdate() override;
    void OnDisable() override;

private:
    struct Source;
    struct Frame {
        std::shared_ptr<Source> source;
        int number = 0;
        std::unique_ptr<Texture> texture;
    };
    // Opens the source unless it is open, and decodes a frame into the texture, if there is one to be used again.
    static Frame Decode(std::shared_ptr<Source> source, const std::string& url, int number,
                        std::unique_ptr<Texture> texture);
    void StartSound();
    void Close();
    void Want(int number);
    void Take(Frame frame);
    void PaintTarget();

    std::shared_ptr<Source> source;
    std::future<Frame> coming;
    int frameCount = 0;
    float frameRate = 25;
    bool playing = false;
    bool preparing = false;
    float time = 0;
    int shownNumber = -1;
    std::unique_ptr<Texture> shown, spare;
    std::unique_ptr<SoundClip> sound;
    std::unique_ptr<TexturePainter> painter;
};

}
