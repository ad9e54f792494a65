#pragma once

#include "core/singleton/WeakComponentSingleton.h"
#include "engine/motion/curve/Curve.h"
#include "engine/sound/SoundMixer.h"
#include "graph/BlackboardHolder.h"
#include "slot/engine/sound/GSHandler.h"
#include "slot/engine/sound/GSSource.h"

namespace RedoDoror {

class ObjectPool;

// Plays all sounds of the game by their ids, such as "UI_Button_Normal":
//
//     GSManager::Play(winSound);
//     GSManager::Find(music).SetVolume(0.5f);
class GSManager : public WeakComponentSingleton<GSManager> {
    OBJECT(GSManager)

    Ref<SoundMixer> masterMixer, musicMixer, sfxMixer;
    Ref<SoundMixer> metaMusicMixer;        // may be missing
    Ref<BlackboardHolder> mixerGroups;     // by GSMixerGroup
    Ref<BlackboardHolder> snapshots;       // by name
    Ref<BlackboardHolder> easeCurves;      // from 0 to 1, by GSEaseType
    List<Ref<BlackboardHolder>> handlers;  // by id; the first that has one counts
    Ref<ObjectPool> pool;
    float clipLifeTime = 60;  // seconds that a sound stays loaded without being used

    void OnCreate() override;
    void OnEnable() override { ClearUnusedClipsCoroutine(); }

    // These do nothing where there is no manager.
    static IGSHandler& Find(std::string_view handlerId);
    static void Play(const std::string& handlerId) { Find(handlerId).Play(); }
    static void Stop(const std::string& handlerId) { Find(handlerId).Stop(); }
    // Moves the loudness of all groups to that of a snapshot, such as "Content_Popup".
    static void TransitionTo(std::string_view snapshotName, float seconds);

    // One that does nothing when the id is unknown, or empty, which asks for silence.
    IGSHandler& GetHandler(std::string_view handlerId);
    // Out of the pool, for a handler to take.
    GSSource& GetSource();

    SoundGroup* GetAudioMixerGroup(GSMixerGroup group) const;
    Curve GetEaseCurve(GSEaseType type) const;
    SoundSnapshot* GetAudioMixerSnapshot(std::string_view name) const;

    // From 0 to 1.
    float GetMusicVolume() const;
    void SetMusicVolume(float volume);
    float GetSfxVolume() const;
    void SetSfxVolume(float volume);

    // Those that nobody has used for longer than that.
    void ClearUnusedClips(float cachingTime);

private:
    Routine ClearUnusedClipsCoroutine();
};

}
