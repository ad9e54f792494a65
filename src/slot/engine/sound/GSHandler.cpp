/*
 * Plays one sound through several sources and passes commands on to all that are registered. Play
 * checks the interval and the playing type, then gets a source from the GSManager, which
 * RegisterSource ties to this handler. Tempo, beat and interval are taken from lastSource alone.
 * OnDestroySource must be called when a source goes, so that no command reaches it afterwards.
 */
#include "slot/engine/sound/GSHandler.h"

#include "engine/base/Random.h"
#include "engine/sound/SoundSource.h"
#include "slot/engine/sound/GSManager.h"

namespace RedoDoror {

template <class... A>
void GSHandler::TellSources(void (GSSource::*operation)(A...), A... arguments) {
    const auto told = sources;  // some leave when they hear it
    for (const auto& source : told)
        if (source) (source->*operation)(arguments...);
}

void GSHandler::SetVolume(float share) { TellSources(&GSSource::SetVolume, std::clamp(share, 0.0f, 1.0f)); }

void GSHandler::SetMuted(bool muted) {
    mute = muted;
    TellSources(&GSSource::SetMuted, muted);
}

float GSHandler::GetTempo() const { return lastSource ? lastSource->GetTempo() : 0; }
// Seconds times beats a minute: 30 seconds at a tempo of 120 are beat 60.
float GSHandler::GetBeat() const { return lastSource ? lastSource->GetTime() * GetTempo() / 60 : 0; }

GSSource* GSHandler::GetSource() {
    const auto& manager = GSManager::Instance();
    // Null without a manager, which Play allows for.
    return manager ? RegisterSource(manager->GetSource()) : nullptr;
}

// Open to sources from other pools too, such as those of CustomSFXController.
GSSource* GSHandler::RegisterSource(GSSource& source) {
    source.Initialize(*this);
    sources.push_back(&source);
    return &source;
}

SoundClip* GSHandler::LoadClip() {
    // Loaded even if a variant is chosen, because it also counts the use that the source gives
    // back later.
    SoundClip* const usual = clip.Load();
    // 0 stands for the usual clip and the rest for variants: with two of them, 1 and 2 lead to
    // variants[0] and variants[1].
    const int choice = variants.empty() ? 0 : Random::Range(0, static_cast<int>(variants.size()) + 1);
    return choice == 0 ? usual : variants[choice - 1].Get();
}

void GSHandler::Play(float after) {
    // With an intervalTime of 0.5, a call 0.3 seconds into the last source is ignored. Once that
    // source is gone, nothing holds the next one back.
    if (lastSource && lastSource->GetTime() < intervalTime) return;
    const auto goesOn = [this](const Ref<GSSource>& source) {
        const auto* const audio = source ? source->Get<SoundSource>() : nullptr;
        // IsFading doesn't tell the direction. Only without a fade-in must it be a fade-out, and
        // such a source doesn't keep a new one from starting.
        const bool fadesOut = source && source->IsFading() && fadeIn.time <= 0;
        return audio && ((audio->IsPlaying() && !fadesOut) || audio->IsPaused());
    };
    if (playingType == GSPlayingType::FirstOnly && std::ranges::any_of(sources, goesOn)) return;
    if (playingType == GSPlayingType::CountLimit && GetUseCount() >= countLimit) return;
    // Stops the old sources before the new one registers, or it would be stopped as well.
    if (playingType == GSPlayingType::LastOnly) Stop();
    lastSource = GetSource();
    if (lastSource) lastSource->Play(after);
}

void GSHandler::Pause() { TellSources(&GSSource::Pause); }
void GSHandler::UnPause() { TellSources(&GSSource::UnPause); }
void GSHandler::Stop() { TellSources(&GSSource::Stop); }
void GSHandler::Clear() { TellSources(&GSSource::ReturnToPool); }

void GSHandler::OnDestroySource(GSSource& source) {
    std::erase(sources, &source);
    // From here on tempo and beat are 0 until the next Play.
    if (lastSource == &source) lastSource = nullptr;
}

REGISTER_TYPE(Owned<GSHandler>)
DESCRIBE_RECORD(GSFadeInOut, FIELDS(easeType, time))
DESCRIBE(GSHandler, Object,
         FIELDS(handlerId, clip, variants, output, loop, volume, intervalTime, delay, playingType, countLimit, fadeIn,
                fadeOut, autoRelease))

}
