/*
 * Ties one pooled SoundSource to one handler at a time. Initialize copies the handler's settings
 * to the audio and starts a routine that watches for the end of the sound; Play, Stop and Fade
 * then work on that audio until ReturnToPool cuts the tie. Volumes are shares of the handler's own
 * volume, and a single fade routine at most changes them over time.
 */
#include "slot/engine/sound/GSSource.h"

#include "core/pools/PooledObject.h"
#include "core/settings/ApplicationSettings.h"
#include "engine/base/Log.h"
#include "engine/sound/SoundSource.h"
#include "slot/engine/sound/GSManager.h"

namespace RedoDoror {

void GSSource::OnCreate() { audio = Get<SoundSource>(); }

void GSSource::Initialize(GSHandler& played) {
    handler = &played;
    maxVolume = played.volume;
    audio->clip = played.LoadClip();
    audio->SetLooping(played.loop);
    audio->SetVolume(played.volume);
    audio->SetMuted(played.IsMuted());
    audio->group = GSManager::Instance()->GetAudioMixerGroup(played.output);
    ReleaseWhenDone();
}

// The clip and the handler are told while the handler is still known; clearing it afterwards keeps
// a second call from telling them again.
void GSSource::ReturnToPool() {
    if (handler) {
        handler->clip.UnLoad();
        handler->OnDestroySource(*this);
        handler = nullptr;
        audio->clip = nullptr;
    }
    Ref(Get<PooledObject>())->ReturnToPool();
}

// The first check waits for the end of the frame, so that the caller can still start the sound
// after Initialize. A paused sound counts as in use, and without autoRelease only the loss of the
// handler ends the wait.
Routine GSSource::ReleaseWhenDone() {
    do co_await EndOfFrame();
    while (handler && (!handler->autoRelease || audio->IsPlaying() || audio->IsPaused()));
    ReturnToPool();
}

void GSSource::Play() { Play(handler->delay); }

void GSSource::Play(float delay) {
    LogSound("Play");
    audio->PlayAfter(delay);
    // A fade-out still running from Stop would otherwise go on and silence the new play.
    fade.Stop();
    if (handler->fadeIn.time > 0) fade = Fade(handler->fadeIn, 1);
    else SetVolume(1);
}

void GSSource::Stop() {
    LogSound("Stopped");
    fade.Stop();
    if (handler->fadeOut.time > 0) fade = Fade(handler->fadeOut, 0);
    else audio->Stop();
}

Routine GSSource::Fade(GSFadeInOut how, float to) {
    const Curve curve = GSManager::Instance()->GetEaseCurve(how.easeType);
    const Clock& clock = World::Current().clock;
    const double begin = clock.time;
    const float from = GetVolume();
    for (;;) {
        const auto passed = static_cast<float>(clock.time - begin);
        SetVolume(from + (to - from) * curve(passed / how.time));
        if (passed >= how.time) break;
        co_await NextFrame();
    }
    // A fade to silence is a stop that was put off, so the audio ends only here.
    if (to == 0) audio->Stop();
}

void GSSource::Pause() { audio->Pause(); }
void GSSource::UnPause() { audio->Resume(); }
bool GSSource::IsPlaying() const { return audio->IsPlaying(); }
// With a maxVolume of 0.5, SetVolume(0.5) sets the audio to 0.25, and this gives 0.5 again. The
// test avoids a division by 0.
float GSSource::GetVolume() const { return maxVolume > 0 ? audio->GetVolume() / maxVolume : 0; }
void GSSource::SetVolume(float volume) { audio->SetVolume(maxVolume * volume); }
bool GSSource::IsMuted() const { return audio->IsMuted(); }
void GSSource::SetMuted(bool muted) { audio->SetMuted(muted); }
float GSSource::GetTime() const { return audio->GetTime(); }
void GSSource::SetTime(float seconds) { audio->SetTime(seconds); }
float GSSource::GetTempo() const { return audio->clip ? audio->clip->GetTempo() : 0; }

void GSSource::LogSound(std::string_view what) const {
    if (ApplicationSettings::LogSound()) Log::Info("[Sound] \"{}\" {}", handler->handlerId, what);
}

DESCRIBE(GSSource, Component)

}
