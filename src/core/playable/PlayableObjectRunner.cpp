/*
 * Drives a playable asset: starts it, updates it from a routine at an interval, and stops it, on
 * request or as the component is enabled and disabled. The asset is loaded from its bundle at the
 * first start and kept for later ones.
 */
#include "core/playable/PlayableObjectRunner.h"

#include "core/bundles/AssetBundleManager.h"
#include "core/settings/ApplicationSettings.h"

namespace RedoDoror {

void PlayableObjectRunner::OnEnable() {
    if (autoStart) StartPlayableObject();
}

void PlayableObjectRunner::OnDisable() {
    if (autoStop) StopPlayableObject();
}

void PlayableObjectRunner::StartPlayableObject() {
    if (!playableObject)
        playableObject = AssetBundleManager::LoadAsset<IPlayableObject>(
            ApplicationSettings::MakeApplicationBundleName(bundleName, combineApplicationType), assetName);
    // Ends the old routine and the old run before the new one. The asset therefore gets a stop
    // even before its first start, and has to bear that.
    StopPlayableObject();
    playableObject->StartPlayableObject();
    updating = UpdateAgainAndAgain();
}

void PlayableObjectRunner::StopPlayableObject() {
    updating.Stop();
    if (playableObject) playableObject->StopPlayableObject();
}

Routine PlayableObjectRunner::UpdateAgainAndAgain() {
    for (;;) {
        // Updates once before the first wait, so the asset doesn't idle for an interval after its
        // start.
        playableObject->UpdatePlayableObject();
        co_await Seconds(updateInterval);
    }
}

DESCRIBE(IPlayableObject, Asset)
DESCRIBE(PlayableObjectRunner, Component,
         FIELDS(playableObject, bundleName, assetName, combineApplicationType, updateInterval, autoStart, autoStop),
         OPERATIONS(StartPlayableObject, StopPlayableObject))

}
