#pragma once

#include "engine/object/Component.h"
#include "engine/sound/SoundClip.h"
#include "engine/sound/SoundMixer.h"

namespace Engine {

// Plays sounds. It falls silent when it is disabled.
class SoundSource : public Component {
    OBJECT(SoundSource)

    void OnEnable() override;
    void OnDisable() override;

    // What the next Play takes.
    Ref<SoundClip> clip;
    Ref<SoundGroup> group;
    bool playOnEnable = false;

    float GetVolume() const { return volume; }
    void SetVolume(float value);
    float GetPitch() const { return pitch; }
    void SetPitch(float value);
    bool IsLooping() const { return loop; }
    void SetLooping(bool value);
    bool IsMuted() const { return mute; }
    void SetMuted(bool value);

    // From the beginning, or from where SetTime was told. Ends the play before.
    void Play() { PlayAt(0); }
    void PlayAfter(float seconds);
    // By the sample clock, SoundOutput::GetTime.
    void PlayAt(double time);
    // Beside what else it plays. Only Stop ends it before its time.
    void PlayOnce(const SoundClip& once, float share = 1);
    void Stop();
    void Pause();
    void Resume();

    // Sounds, or is about to at its time; not while paused.
    bool IsPlaying() const;
    bool IsPaused() const;
    // How far the play is, in seconds; where it ended, once it has.
    float GetTime() const;
    void SetTime(float seconds);

private:
    std::shared_ptr<Voice> Start(const SoundClip& played, int64_t start, double place, float share);
    void Update();

    float volume = 1;
    float pitch = 1;
    bool loop = false;
    bool mute = false;
    float nextPlace = 0;
    std::shared_ptr<Voice> voice;
    struct Once {
        std::shared_ptr<Voice> voice;
        float share;
    };
    std::vector<Once> others;
};

}
