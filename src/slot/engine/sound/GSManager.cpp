/*
 * Looks up sounds by id on a list of blackboards, finds mixer groups, ease curves and snapshots by
 * name in the same way, and turns volumes from 0 to 1 into decibels for the mixers. Find goes
 * through the current instance and falls back on a handler that does nothing, so callers can act
 * on its result without a test. Once enabled, the manager also runs a routine that keeps unloading
 * clips that have gone unused.
 */
#include "slot/engine/sound/GSManager.h"

#include "core/pools/PooledObject.h"
#include "engine/base/Log.h"
#include "engine/content/Bundle.h"
#include "engine/files/Preferences.h"
#include "slot/engine/sound/views/NDSStopReelSoundView.h"

namespace RedoDoror {

namespace {

constexpr std::string_view MUSIC_VOLUME = "musicVol", SFX_VOLUME = "sfxVol";
constexpr float SILENCE = -80;  // decibels

// The reverse of WriteVolume: -40 decibels give -40 / 80 + 1 = 0.5. A missing mixer or parameter
// counts as 0 decibels and so reads as 1, full volume.
float ReadVolume(const SoundMixer* mixer, std::string_view parameter) {
    return (mixer ? mixer->GetParameter(parameter).value_or(0) : 0) / -SILENCE + 1;
}

// Linear in decibels: 1 writes 0, 0.5 writes -40 and 0 writes -80. Nothing is clamped here, so the
// volume has to lie between 0 and 1 already.
void WriteVolume(SoundMixer* mixer, std::string_view parameter, float volume) {
    if (mixer) mixer->SetParameter(parameter, (1 - volume) * SILENCE);
}

template <class T>
const T* FindIn(const Ref<BlackboardHolder>& holder, std::string_view name) {
    // A missing holder, an unknown name and a variable of another type all end in null, so callers
    // need only one test.
    const Variable* const found = holder ? holder->GetBlackboard().GetVariable(name) : nullptr;
    return found && found->Is<T>() ? &found->Get<T>() : nullptr;
}

template <class T>
T* ReferenceIn(const Ref<BlackboardHolder>& holder, std::string_view name) {
    const Ref<T>* const found = FindIn<Ref<T>>(holder, name);
    return found ? found->Get() : nullptr;
}

// Shared by all failed lookups, which works because it holds no state.
GSNullHandler noHandler;

}

void GSManager::OnCreate() {
    const Preferences& preferences = Preferences::Current();
    // The stored number is itself the volume: 1, also the default, is full loudness and 0 is
    // silence.
    SetMusicVolume(static_cast<float>(preferences.GetInt("MUTE_MUSIC", 1)));
    SetSfxVolume(static_cast<float>(preferences.GetInt("MUTE_SFX", 1)));
    NDSStopReelSoundView::playSound = &GSManager::Play;
}

IGSHandler& GSManager::Find(std::string_view handlerId) {
    const auto& manager = Instance();
    return manager ? manager->GetHandler(handlerId) : noHandler;
}

void GSManager::TransitionTo(std::string_view snapshotName, float seconds) {
    const auto& manager = Instance();
    if (!manager) return;
    if (const SoundSnapshot* const snapshot = manager->GetAudioMixerSnapshot(snapshotName)) snapshot->Reach(seconds);
    else Log::Warning("There is no sound snapshot {}!", snapshotName);
}

// Holders are searched in order, and an entry without a handler in it does not end the search. An
// empty id gets the silent handler without a warning, since it is a valid way to ask for no sound.
IGSHandler& GSManager::GetHandler(std::string_view handlerId) {
    for (const auto& each : handlers)
        if (const auto* const found = FindIn<Owned<GSHandler>>(each, handlerId); found && *found) return **found;
    if (!handlerId.empty()) Log::Warning("Do not found GSHander({0})!", handlerId);
    return noHandler;
}

GSSource& GSManager::GetSource() { return *Ref(pool->GetObject(true)->Get<GSSource>()); }

SoundGroup* GSManager::GetAudioMixerGroup(GSMixerGroup group) const {
    return ReferenceIn<SoundGroup>(mixerGroups, TypeOf<GSMixerGroup>().Text(&group));
}

// Without a curve for the type, progress stays linear: 0.25 of the time gives 0.25 of the way.
Curve GSManager::GetEaseCurve(GSEaseType type) const {
    const Curve* const found = FindIn<Curve>(easeCurves, TypeOf<GSEaseType>().Text(&type));
    return found ? *found : Curve::Line(0, 0, 1, 1);
}

SoundSnapshot* GSManager::GetAudioMixerSnapshot(std::string_view name) const {
    return ReferenceIn<SoundSnapshot>(snapshots, name);
}

float GSManager::GetMusicVolume() const {
    return ReadVolume(metaMusicMixer ? metaMusicMixer : musicMixer, MUSIC_VOLUME);
}
// Both mixers get the same value, so GetMusicVolume may read whichever of them it prefers.
void GSManager::SetMusicVolume(float volume) {
    WriteVolume(musicMixer, MUSIC_VOLUME, volume);
    WriteVolume(metaMusicMixer, MUSIC_VOLUME, volume);
}
float GSManager::GetSfxVolume() const { return ReadVolume(sfxMixer, SFX_VOLUME); }
void GSManager::SetSfxVolume(float volume) { WriteVolume(sfxMixer, SFX_VOLUME, volume); }

void GSManager::ClearUnusedClips(float cachingTime) {
    // Has to come before the loop, which dereferences each holder without a test.
    std::erase(*handlers, nullptr);  // of machines that are closed
    for (const auto& each : handlers)
        for (const auto& [id, variable] : each->GetBlackboard().GetVariables())
            if (variable->Is<Owned<GSHandler>>())
                if (const auto& handler = variable->Get<Owned<GSHandler>>();
                    handler && handler->clip.IsUnUsedPtr(cachingTime))
                    handler->clip.Clear();
}

Routine GSManager::ClearUnusedClipsCoroutine() {
    for (;;) {
        // The wait comes first, so nothing is unloaded right after the start. The same time is
        // both the pause and the age limit: with 60, a clip last used at second 61 is too young at
        // 120 and goes at 180.
        co_await Seconds(clipLifeTime);
        ClearUnusedClips(clipLifeTime);
        ReleaseUnusedAssets();
    }
}

DESCRIBE(GSManager, Component,
         FIELDS(masterMixer, musicMixer, sfxMixer, metaMusicMixer, mixerGroups, snapshots, easeCurves, handlers, pool,
                clipLifeTime))

}
