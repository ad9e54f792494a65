/*
 * Turns a request by asset name into a built scene: the bundle's name is completed, the scene's
 * description is loaded from that bundle, and SceneManager builds its objects under the parent. A
 * popup is then handed to openPopup. isRunning is set when a request starts and read by the next
 * one, which a single-threaded component refuses.
 */
#include "core/scenes/SceneUtils.h"

#include "core/bundles/AssetBundleManager.h"
#include "core/settings/ApplicationSettings.h"

namespace RedoDoror {

void SceneUtils::SendSceneEvent(std::string assetName) {
    if (isSingleThread && isRunning) return;
    isRunning = true;
    // Goes on when this object is switched off: the screen may take its place.
    Load(ApplicationSettings::MakeApplicationBundleName(bundleName, combineApplicationType), std::move(assetName), this)
        .Start();
}

Routine SceneUtils::Load(std::string bundleName, std::string assetName, Ref<SceneUtils> self) {
    // Read before the first wait, as self can be gone after it.
    const bool isPopup = self->isPopup;
    const auto screen = co_await LoadSceneAsync(bundleName, assetName, self->GetParent(), false);
    // A load that failed clears the flag in either case, so the screen can be asked for again.
    if (self && (isPopup || !screen)) self->isRunning = false;
    // Also when who asked for it is gone: off the stack it could never be closed.
    if (screen && isPopup) openPopup(*screen);
}

SceneObject* SceneUtils::GetParent() const { return SceneManager::FindParent(parent, parentName); }

Task<Ref<SceneObject>> SceneUtils::LoadSceneAsync(std::string bundleName, std::string assetName,
                                                  Ref<SceneObject> parent, bool constraintSceneActivation) {
    const auto operation = AssetBundleManager::LoadAssetAsync<SceneInfoObject>(bundleName, assetName);
    while (!operation->IsDone()) co_await NextFrame();
    const auto* const asset = operation->GetAsset<SceneInfoObject>();
    // The empty reference makes Load open nothing.
    if (!asset) co_return Ref<SceneObject>();
    const auto load = SceneManager::LoadSceneAsync(parent, asset->GetSceneInfo(), constraintSceneActivation);
    while (!load->IsDone()) co_await NextFrame();
    co_return load->GetScene();
}

DESCRIBE(SceneUtils, Component, FIELDS(bundleName, combineApplicationType, parent, parentName, isPopup, isSingleThread),
         OPERATIONS(SendSceneEvent))

}
