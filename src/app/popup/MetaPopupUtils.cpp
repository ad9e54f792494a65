#include "app/popup/MetaPopupUtils.h"

#include "app/screen/VerticalArea.h"
#include "core/bundles/AssetBundleManager.h"
#include "core/scenes/SceneUtils.h"
#include "core/settings/ApplicationSettings.h"
#include "engine/base/Log.h"
#include "state/Switches.h"
#include "ui/popup/PopupManager.h"

namespace Korvane::MetaPopupUtils {

namespace {

constexpr const char* LOADING_SCENE = "Loading Full Scene";

std::string LobbyBundle() { return ApplicationSettings::MakeApplicationBundleName("lobby"); }

// Looked up once, as long as it is there.
SceneObject* Find(Ref<SceneObject>& known, std::string_view path) {
    if (!known) known = World::Current().Find(path);
    return known;
}

SceneObject* FindVerticalArea() {
    const SceneObject* const area = World::Current().Find("Popup Manager/Vertical Area");
    if (auto* const room = area ? area->Get<VerticalRectController>() : nullptr) {
        room->UpdateRect();
        if (!room->AvailableVerticalRect()) return PopupManagerAreaTransform();
    }
    SceneObject* const root = area ? area->Find("Vertical Scale Anchor") : nullptr;
    if (auto* const scaler = root ? root->Get<VerticalAreaController>() : nullptr) scaler->UpdateScale();
    return root;
}

void LogMissing(const std::string& bundleName, const std::string& assetName) {
    Log::Error("Popup loading failure. bundle: {}, asset: {}", bundleName, assetName);
}

}

SceneObject* PopupManagerAreaTransform() {
    static Ref<SceneObject> popupManagerAreaTransform;
    return Find(popupManagerAreaTransform, "Popup Manager/Area");
}

SceneObject* PopupManagerVerticalAreaTransform() {
    static Ref<SceneObject> popupManagerVerticalAreaTransform;
    if (!popupManagerVerticalAreaTransform) popupManagerVerticalAreaTransform = FindVerticalArea();
    return popupManagerVerticalAreaTransform;
}

SceneObject* PopupManagerInteractionTransform() {
    static Ref<SceneObject> popupManagerInteractionTransform;
    return Find(popupManagerInteractionTransform, "Popup Manager/Interaction");
}

Task<Ref<SceneObject>> OpenPopupCoroutine(std::string bundleName, std::string assetName, Ref<SceneObject> root,
                                          bool constraintSceneActivation) {
    const auto popup = co_await SceneUtils::LoadSceneAsync(bundleName, assetName, root, constraintSceneActivation);
    if (!popup) LogMissing(bundleName, assetName);
    co_return popup;
}

Task<Ref<SceneObject>> SimpleOpenPopupCoroutine(std::string assetName) {
    return OpenPopupCoroutine(LobbyBundle(), std::move(assetName), PopupManagerAreaTransform());
}

Task<Ref<SceneObject>> MakeOrientedSceneCoroutine(std::string bundle, std::string sceneName,
                                                  std::string verticalSceneName, std::string abTypeName) {
    return BlackboardQueryUtils::IsEnableVerticalUI(abTypeName)
               ? OpenPopupCoroutine(std::move(bundle), std::move(verticalSceneName),
                                    PopupManagerVerticalAreaTransform())
               : OpenPopupCoroutine(std::move(bundle), std::move(sceneName), PopupManagerAreaTransform());
}

Routine OpenPopupAsync([[maybe_unused]] Component* agent, Task<Ref<SceneObject>> load,
                       Callback<void(SceneObject&)> callback) {
    if (const auto popup = co_await load) callback(*popup);
}

void OpenPopup(SceneObject* popup) {
    if (!popup) return;
    PopupManager::Instance()->Open(*popup);
    popup->SetActive(true);
}

void ClosePopup(SceneObject* popup) {
    if (!popup) return;
    PopupManager::Instance()->Close(*popup);
    Destroy(*popup);
}

SceneObject* LoadPopup(const std::string& assetName, SceneObject* root) {
    const std::string bundle = LobbyBundle();
    const auto* const scene = AssetBundleManager::LoadAsset<SceneInfoObject>(bundle, assetName);
    SceneObject* const popup = scene ? SceneManager::LoadScene(root, scene->GetSceneInfo()) : nullptr;
    if (!popup) LogMissing(bundle, assetName);
    return popup;
}

SceneObject* OpenLoadingPopup() {
    SceneObject* const popup = LoadPopup(LOADING_SCENE, PopupManagerAreaTransform());
    OpenPopup(popup);
    return popup;
}

Task<Ref<SceneObject>> OpenLoadingPopupCoroutine(Ref<SceneObject> parent, bool openManually) {
    if (!parent) parent = PopupManagerAreaTransform();
    const auto popup = co_await OpenPopupCoroutine(LobbyBundle(), LOADING_SCENE, parent);
    if (!openManually) OpenPopup(popup);
    co_return popup;
}

}
