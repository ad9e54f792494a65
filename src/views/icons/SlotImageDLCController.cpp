/*
 * Loads a bundle with its dependencies over several frames and then puts the tile from it into the
 * icon's area. SetSlotImage names the target and drops the earlier tile; OnEnable starts the
 * loading, at once if the object is active or else when it becomes so. The stored routine keeps
 * two loads from running together.
 */
#include "views/icons/SlotImageDLCController.h"

#include "app/objects/MetaObjectUtils.h"
#include "core/bundles/AssetBundleManager.h"
#include "state/Features.h"

namespace Korvane {

void SlotImageDLCController::SetSlotImage(const std::string& targetBundleName, const std::string& targetAssetName,
                                          bool useDefaultIcon) {
    bundleName = targetBundleName;
    assetName = targetAssetName;
    useBackground = useDefaultIcon;
    Destroy(std::exchange(iconObject, nullptr));
    // Stops the load of the former target, which would otherwise put its tile here and keep
    // OnEnable from starting the new one.
    loading.Stop();
    if (IsActive()) OnEnable();
}

void SlotImageDLCController::OnEnable() {
    if (!iconObject && !bundleName.empty() && !loading.IsRunning()) loading = Load();
}

void SlotImageDLCController::Show(bool isLoading, bool background, bool icon) const {
    if (loadingObject) loadingObject->SetActive(isLoading);
    if (backgroundObject) backgroundObject->SetActive(background);
    iconArea->SetActive(icon);
}

Routine SlotImageDLCController::Load() {
    Show(true, useBackground, false);
    AssetBundleManager::AddDLC(bundleName);
    const auto own = AssetBundleManager::LoadAssetBundle(bundleName);
    // Each early return leaves no icon behind, which is what lets the next OnEnable try again.
    if (!own) co_return;
    auto operations = AssetBundleManager::LoadDependencies(bundleName);
    // The bundle itself joins its dependencies, since the tile can be made only when all of them
    // are done without an error.
    operations.push_back(own);
    for (const auto& operation : operations) {
        while (!operation->IsDone()) co_await NextFrame();
        if (!operation->GetError().empty()) co_return;
    }
    BlackboardQueryUtils::AddUsingMetaBundle(bundleName);
    iconObject = MetaObjectUtils::MakePrefab(bundleName, assetName, iconArea);
    // If the bundle lacks the tile, the background stands in for it, provided that it was asked
    // for.
    Show(false, !iconObject && useBackground, iconObject);
}

DESCRIBE(SlotImageDLCController, Component, FIELDS(loadingObject, backgroundObject, iconArea),
         OPERATIONS(SetSlotImage, ActiveException))

}
