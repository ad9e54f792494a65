/*
 * Finds the scene objects that popups stand below, loads popup scenes out of bundles beneath them,
 * and opens or closes them through PopupManager. Loading and opening are separate steps: a popup
 * arrives inactive, so its blackboard can be filled before OpenPopup hands it to the manager and
 * activates it. The coroutines load beside the frames, LoadPopup within the call; both log a
 * missing scene and give back null. The roots are kept in static references, which are looked up
 * again when they are empty.
 */
#include "app/popup/MetaPopupUtils.h"

#include "app/objects/MetaObjectUtils.h"
#include "app/screen/VerticalArea.h"
#include "core/bundles/AssetBundleManager.h"
#include "core/scenes/SceneUtils.h"
#include "engine/base/Log.h"
#include "graph/BlackboardHolder.h"
#include "state/Switches.h"
#include "ui/popup/PopupManager.h"

Korvane::PopupScene Korvane::PopupScene::OrVertical(std::string verticalName, const std::string& abTypeName) const {
    if (!BlackboardQueryUtils::IsEnableVerticalUI(abTypeName)) return *this;
    // The bundle stays the same and just the scene name changes, so both layouts have to be in one
    // bundle.
    PopupScene vertical(bundle, std::move(verticalName));
    vertical.isVertical = true;
    return vertical;
}

namespace Korvane::MetaPopupUtils {

using MetaStringDefine::LOBBY_BUNDLE_NAME;

namespace {

constexpr const char* LOADING_SCENE = "Loading Full Scene";

// Looked up once, as long as it is there.
SceneObject* Find(Ref<SceneObject>& known, std::string_view path) {
    // A failed search leaves the reference empty, so the next call searches again instead of
    // remembering the failure.
    if (!known) known = World::Current().Find(path);
    return known;
}

SceneObject* FindVerticalArea() {
    const SceneObject* const area = World::Current().Find("Popup Manager/Vertical Area");
    if (auto* const room = area ? area->Get<VerticalRectController>() : nullptr) {
        room->UpdateRect();
        // Without room for an upright layout the ordinary area takes its place. The caller keeps
        // whatever comes back, so this isn't decided again while that object is there.
        if (!room->AvailableVerticalRect()) return PopupManagerAreaTransform();
    }
    SceneObject* const root = area ? area->Find("Vertical Scale Anchor") : nullptr;
    if (auto* const scaler = root ? root->Get<VerticalAreaController>() : nullptr) scaler->UpdateScale();
    return root;
}

SceneObject* RootOf(const PopupScene& scene) {
    return scene.isVertical ? PopupManagerVerticalAreaTransform() : PopupManagerAreaTransform();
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
    // Not through Find, because this search has a fallback and updates the rectangle and the scale
    // on its way. That happens when the reference is empty, not with each call.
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
    // The strings are parameters by value, so they still exist here after the wait, when the
    // caller's own may be gone.
    if (!popup) LogMissing(bundleName, assetName);
    co_return popup;
}

Task<Ref<SceneObject>> SimpleOpenPopupCoroutine(std::string assetName) {
    return OpenPopupCoroutine(LOBBY_BUNDLE_NAME(), std::move(assetName), PopupManagerAreaTransform());
}

Task<Ref<SceneObject>> MakeOrientedSceneCoroutine(std::string bundle, std::string sceneName,
                                                  std::string verticalSceneName, std::string abTypeName) {
    const PopupScene scene = PopupScene(bundle, sceneName).OrVertical(verticalSceneName, abTypeName);
    // The local scene ends with this function while the task may still run; that works because
    // OpenPopupCoroutine takes its strings by value. The bundle must be named here, since it is
    // LoadPopup that reads an empty one as the lobby's.
    return OpenPopupCoroutine(scene.bundle, scene.name, RootOf(scene));
}

Routine OpenPopupAsync([[maybe_unused]] Component* agent, Task<Ref<SceneObject>> load,
                       Callback<void(SceneObject&)> callback) {
    // After a failed load the callback isn't called at all, so whoever waits for it gets no sign
    // here.
    if (const auto popup = co_await load) callback(*popup);
}

void OpenPopup(SceneObject* popup) {
    // Null is allowed, so the result of a load can be passed on unchecked, as
    // OpenLoadingPopupCoroutine does.
    if (!popup) return;
    PopupManager::Instance()->Open(*popup);
    popup->SetActive(true);
}

SceneObject* OpenPopup(const PopupScene& scene, SceneObject* caller, const PopupValues& values) {
    SceneObject* const popup = LoadPopup(scene);
    if (!popup) return nullptr;
    if (caller) MetaObjectUtils::SetCalleeCaller(*popup, caller);
    // Caller and values are set before the popup is opened and activated. Without values the loop
    // doesn't run, and no BlackboardHolder is added.
    for (const auto& [key, value] : values) popup->GetOrAdd<BlackboardHolder>()->GetBlackboard().SetValue(key, value);
    OpenPopup(popup);
    return popup;
}

void ClosePopup(SceneObject* popup) {
    if (!popup) return;
    // The manager lets go of it first, while the object still exists.
    PopupManager::Instance()->Close(*popup);
    Destroy(*popup);
}

SceneObject* LoadPopup(const PopupScene& scene, SceneObject* root) {
    const std::string& bundle = scene.bundle.empty() ? LOBBY_BUNDLE_NAME() : scene.bundle;
    if (!root) root = RootOf(scene);
    SceneObject* popup = nullptr;
    if (const auto* const asset = AssetBundleManager::LoadAsset<SceneInfoObject>(bundle, scene.name)) {
        SceneInfo info = asset->GetSceneInfo();
        // Switched off before the scene is made, whatever the asset says: otherwise it could run
        // before its blackboard is filled.
        info.activate = false;
        popup = SceneManager::LoadScene(root, info);
    }
    if (!popup) LogMissing(bundle, scene.name);
    return popup;
}

SceneObject* OpenLoadingPopup() { return OpenPopup(LOADING_SCENE, nullptr); }

LoadingCover::~LoadingCover() {
    // Null when the cover couldn't be loaded or is gone already; then there is nothing to dismiss.
    if (auto* const open = popup ? popup->Get<Popup>() : nullptr) open->Dismiss();
}

Task<Ref<SceneObject>> OpenLoadingPopupCoroutine(Ref<SceneObject> parent, bool openManually) {
    if (!parent) parent = PopupManagerAreaTransform();
    const auto popup = co_await OpenPopupCoroutine(LOBBY_BUNDLE_NAME(), LOADING_SCENE, parent);
    // With openManually the cover stays inactive, and the caller has to pass it to OpenPopup.
    if (!openManually) OpenPopup(popup);
    co_return popup;
}

}
