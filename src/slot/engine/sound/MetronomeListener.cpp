/*
 * Passes the beats of a Metronome on to the scene event of its own object. It subscribes when
 * enabled and unsubscribes when disabled, so a disabled object gets no beats. The metronome comes
 * from a bundle unless one is set.
 */
#include "core/bundles/AssetBundleManager.h"
#include "core/settings/ApplicationSettings.h"
#include "engine/object/SceneEvent.h"
#include "slot/engine/sound/Metronome.h"

namespace RedoDoror {

// Lets things move in time with the music.
class MetronomeListener : public Component {
    OBJECT(MetronomeListener)

    std::string bundleName, assetName;
    bool combineApplicationType = false;
    Ref<Metronome> metronome;   // taken from the bundle when there is none
    SceneEvent<int> onTrigger;  // with the BeatType

    void OnEnable() override {
        // Loaded on the first enabling only, as the reference is kept; if that finds nothing, the
        // next enabling tries again.
        if (!metronome) metronome = AssetBundleManager::LoadAsset<Metronome>(GetBundleName(), assetName);
        if (metronome) metronome->onTrigger.Add(Bind(this, &MetronomeListener::OnTrigger));
    }
    void OnDisable() override {
        if (metronome) metronome->onTrigger.Remove(Bind(this, &MetronomeListener::OnTrigger));
    }
    void OnTrigger(int beatType) { onTrigger(beatType); }

    std::string GetBundleName() const {
        return ApplicationSettings::MakeApplicationBundleName(bundleName, combineApplicationType);
    }
};

DESCRIBE(MetronomeListener, Component, FIELDS(bundleName, assetName, combineApplicationType, metronome, onTrigger))

}
