/*
 * Turns the settings of a component into voices for the SoundOutput and passes later changes on to
 * them. One main voice can loop, pause and jump, while the sounds of PlayOnce are kept in a list,
 * each with its share of the volume. Requests go through atomic fields of the voices, and the
 * mixing acts on them at its next block; a stopped voice is therefore only marked here and fades
 * out there.
 */
#include "engine/sound/SoundSource.h"

#include <cmath>

#include "engine/sound/SoundOutput.h"

namespace Engine {

void SoundSource::OnEnable() {
    if (playOnEnable) Play();
}

void SoundSource::OnDisable() { Stop(); }

void SoundSource::SetVolume(float value) {
    volume = value;
    Update();
}

void SoundSource::SetPitch(float value) {
    pitch = value;
    Update();
}

void SoundSource::SetLooping(bool value) {
    loop = value;
    Update();
}

void SoundSource::SetMuted(bool value) {
    mute = value;
    Update();
}

void SoundSource::Update() {
    const float loudness = mute ? 0 : volume;
    if (voice) {
        voice->volume = loudness;
        voice->pitch = pitch;
        voice->loops = loop;
    }
    std::erase_if(others, [](const Once& once) { return once.voice->HasEnded(); });
    for (const Once& once : others) {
        // A volume of 0.5 and a share of 0.4 make 0.2. Looping isn't passed on, so these sounds
        // end by themselves.
        once.voice->volume = loudness * once.share;
        once.voice->pitch = pitch;
    }
}

std::shared_ptr<Voice> SoundSource::Start(const SoundClip& played, int64_t start, double place, float share) {
    // A source that isn't active doesn't even ask the clip for its samples.
    auto samples = IsActive() ? played.GetSamples() : nullptr;
    if (!samples) return nullptr;
    // The gain is fixed for the life of the voice, so another group counts from the next play on.
    auto started = std::make_shared<Voice>(std::move(samples), group ? group->gain : nullptr, start, place);
    started->isFanfare = played.IsFanfare();
    started->volume = mute ? 0 : volume * share;
    started->pitch = pitch;
    return started;
}

// Time 0 has passed on the sample clock, so the voice begins with the next block.
void SoundSource::PlayAfter(float seconds) { PlayAt(seconds > 0 ? SoundOutput::Current().GetTime() + seconds : 0); }

void SoundSource::PlayAt(double time) {
    // The output still owns the old voice, which fades while the new one begins.
    if (voice) voice->isStopped = true;
    // The place set by SetTime serves one play and is then cleared.
    voice = clip ? Start(*clip, std::llround(time * SoundOutput::RATE), std::exchange(nextPlace, 0.0f), 1) : nullptr;
    if (!voice) return;
    voice->loops = loop;
    // With all places taken the voice is dropped, so that IsPlaying doesn't wait for an end that
    // never comes.
    if (!SoundOutput::Current().Play(voice)) voice = nullptr;
}

void SoundSource::PlayOnce(const SoundClip& once, float share) {
    // Drops what has ended, or the list would grow with each sound.
    Update();
    if (auto started = Start(once, 0, 0, share); started && SoundOutput::Current().Play(started))
        others.push_back({std::move(started), share});
}

void SoundSource::Stop() {
    if (voice) voice->isStopped = true;
    for (const Once& once : others) once.voice->isStopped = true;
}

void SoundSource::Pause() {
    if (voice) voice->isPaused = true;
}

void SoundSource::Resume() {
    if (voice) voice->isPaused = false;
}

bool SoundSource::IsPlaying() const { return voice && !voice->isStopped && !voice->HasEnded() && !voice->isPaused; }

bool SoundSource::IsPaused() const { return voice && !voice->isStopped && !voice->HasEnded() && voice->isPaused; }

float SoundSource::GetTime() const { return voice ? static_cast<float>(voice->GetPlace()) : 0; }

void SoundSource::SetTime(float seconds) {
    // A live voice jumps at its next block; without one, the place waits for the next play.
    if (IsPlaying() || IsPaused()) voice->jump = seconds;
    else nextPlace = seconds;
}

DESCRIBE(SoundSource, Component, FIELDS(clip, group, playOnEnable, volume, pitch, loop, mute),
         OPERATIONS(SetVolume, SetPitch, SetLooping, SetMuted, Play, PlayAfter, Stop, Pause, Resume))

}
