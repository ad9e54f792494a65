#pragma once

#include "core/Namespaces.h"
#include "engine/object/Component.h"

namespace Engine {
class SoundSource;
}

namespace RedoDoror {

class GSHandler;
struct GSFadeInOut;

// Plays the sound of one handler after another. Its scene object belongs to a pool, and has a SoundSource.
class GSSource : public Component {
    OBJECT(GSSource)

    Ref<GSHandler> handler;  // none in the pool

    void OnCreate() override;

    void Initialize(GSHandler& played);
    void ReturnToPool();

    void Play();
    void Play(float delay);
    void Stop();
    void Pause();
    void UnPause();

    bool IsPlaying() const;
    bool IsFading() const { return fade.IsRunning(); }
    // From 0 to 1, of the loudness that the handler gives it.
    float GetVolume() const;
    void SetVolume(float volume);
    bool IsMuted() const;
    void SetMuted(bool muted);
    // The place in the sound, in seconds.
    float GetTime() const;
    void SetTime(float seconds);
    // Of the sound, in beats a minute.
    float GetTempo() const;

private:
    Routine Fade(GSFadeInOut how, float to);
    Routine ReleaseWhenDone();
    void LogSound(std::string_view what) const;

    Ref<SoundSource> audio;
    float maxVolume = 1;
    SoleRoutine fade;
};

}
