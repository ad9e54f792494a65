/*
 * Makes objects out of bundle assets: a prefab is cloned, a scene is built from its stored scene
 * info, and either is hung below a parent. The functions that take a bundle look the parent up by
 * name and leave contexts alone; those that take just an asset name load from the lobby's bundle
 * and update the new object's context element at once. The asynchronous ones share one coroutine,
 * which gives up when its root is gone. The remaining helpers keep a badge up to date, note on a
 * blackboard who opened a view, and switch the back button by an event.
 */
#include "app/objects/MetaObjectUtils.h"

#include "blackboard/BlackboardUtils.h"
#include "core/bundles/AssetBundleManager.h"
#include "core/events/MessageDispatcher.h"
#include "core/scenes/SceneUtils.h"
#include "core/settings/ApplicationSettings.h"
#include "engine/base/Log.h"
#include "engine/draw/Picture.h"
#include "engine/object/World.h"
#include "ui/context/ContextUtils.h"
#include "ui/context/controls/ContextAnimator.h"

namespace Korvane::MetaObjectUtils {

using MetaStringDefine::LOBBY_BUNDLE_NAME;

namespace {

SceneObject& MakeNamed(const SceneObject& original, SceneObject* parent, const std::string& name) {
    return Clone(original, parent, [&](SceneObject& copy) { copy.name = name; });
}

// Logs a missing asset but still returns null, so callers have to check the result and needn't log
// again.
template <class T>
T* LoadFromLobby(const std::string& assetName) {
    T* const asset = AssetBundleManager::LoadAsset<T>(LOBBY_BUNDLE_NAME(), assetName);
    if (!asset) Log::Error("({}) Not Exist.", assetName);
    return asset;
}

// The strings come by value because the coroutine sleeps between frames, when a caller's own
// strings may be gone.
Task<Ref<SceneObject>> LoadAndMake(std::string bundleName, std::string assetName, Ref<SceneObject> root) {
    // The wait ends when the asset is there or as soon as root is destroyed, whichever comes
    // first.
    const auto operation = AssetBundleManager::LoadAssetAsync<SceneObject>(bundleName, assetName);
    while (root && !operation->IsDone()) co_await NextFrame();
    // Root is tested again, since the loop may have ended because of it; the operation is then
    // perhaps not done, and a copy would have no parent.
    const SceneObject* const original = root ? operation->GetAsset<SceneObject>() : nullptr;
    co_return original ? &MakeNamed(*original, root, assetName) : nullptr;
}

// Failure is silent here: without an object onResult isn't called, so nobody should wait for it as
// a sign of completion.
Routine HandOver(Task<Ref<SceneObject>> making, Callback<void(SceneObject&)> onResult) {
    if (const auto made = co_await making) onResult(*made);
}

}

SceneObject* MakePrefab(const std::string& bundleName, const std::string& assetName, SceneObject* root,
                        const std::string& parentName, const std::string& objectName) {
    if (assetName.empty()) return nullptr;
    // Without an objectName the copy is called after its asset, so asset "Badge" gives an object
    // "Badge".
    if (const auto* const original = AssetBundleManager::LoadAsset<SceneObject>(bundleName, assetName))
        return &MakeNamed(*original, SceneManager::FindParent(root, parentName),
                          objectName.empty() ? assetName : objectName);
    Log::Warning("MakePrefab failure. bundleName: {}, assetName: {}", bundleName, assetName);
    return nullptr;
}

SceneObject* MakeScene(const std::string& bundleName, const std::string& assetName, SceneObject* root,
                       const std::string& parentName) {
    if (assetName.empty()) return nullptr;
    const auto* const scene = AssetBundleManager::LoadAsset<SceneInfoObject>(bundleName, assetName);
    return scene ? SceneManager::LoadScene(SceneManager::FindParent(root, parentName), scene->GetSceneInfo()) : nullptr;
}

// Answers by loading the asset as a prefab, so an asset of another kind under that name is no
// match to rely on, and the question isn't a mere look at a list.
bool ExistPrefab(const std::string& bundleName, const std::string& assetName) {
    return !assetName.empty() && AssetBundleManager::LoadAsset<SceneObject>(bundleName, assetName);
}

Picture* MakeSprite(const std::string& bundleName, const std::string& assetName) {
    return AssetBundleManager::LoadAsset<Picture>(bundleName, assetName);
}

SceneObject* MakePrefab(const std::string& assetName, SceneObject* parent) {
    const auto* const original = LoadFromLobby<SceneObject>(assetName);
    if (!original) return nullptr;
    SceneObject& made = Clone(*original, parent);
    // A copy that has an element is added to the nearest one found from its parent, unless it is a
    // root of its own. This comes before the update, so that the element is already in its place
    // when its context is refreshed.
    if (auto* const element = made.Get<ContextElement>()) {
        auto* const above = parent ? parent->GetAbove<ContextElement>() : nullptr;
        if (above && !element->IsRoot()) above->AddContextElement(*element);
        element->UpdateContext(false);
    }
    return &made;
}

SceneObject* MakeScene(const std::string& sceneName, SceneObject* parent) {
    const auto* const scene = LoadFromLobby<SceneInfoObject>(sceneName);
    SceneObject* const made = scene ? SceneManager::LoadScene(parent, scene->GetSceneInfo()) : nullptr;
    // Unlike a prefab's element, that of a scene is only updated here, not added to one above it.
    if (auto* const element = made ? made->Get<ContextElement>() : nullptr) element->UpdateContext(false);
    return made;
}

// Takes the first component whose class is the type or derives from it. Nothing is logged when
// nothing was made. When only the component is missing, the object stays where it was made, so
// null doesn't mean that the scene is unchanged.
Component* Detail::GetAttached(SceneObject* made, const Class& type, const std::string& assetName) {
    if (!made) return nullptr;
    for (const auto& component : made->GetComponents())
        if (component->GetClass().IsA(type)) return component.get();
    Log::Error("({}) Not attached to the ({}).", type.name, assetName);
    return nullptr;
}

Task<Ref<SceneObject>> MakeSceneCoroutine(std::string bundle, std::string asset, Ref<SceneObject> root) {
    return SceneUtils::LoadSceneAsync(std::move(bundle), std::move(asset), root, true);
}

Task<Ref<SceneObject>> MakePrefabCoroutine(std::string bundleName, std::string assetName, Ref<SceneObject> root) {
    // Root's activity counts only at the start; if it is switched off during the load, the object
    // is still made.
    if (!root || !root->IsActive()) co_return nullptr;
    // The names are copied, not moved, since the warning below still needs them. That warning also
    // comes when root was destroyed during the load.
    const auto made = co_await LoadAndMake(bundleName, assetName, root);
    if (!made) Log::Warning("MakePrefabCoroutine failure. bundle:{0}, asset:{1}", bundleName, assetName);
    co_return made;
}

void MakePrefabAsync(const std::string& bundleName, const std::string& assetName, SceneObject& root,
                     Callback<void(SceneObject&)> onResult) {
    if (!assetName.empty()) HandOver(LoadAndMake(bundleName, assetName, &root), std::move(onResult)).Start();
}

std::string GetBundleName(bool combineApplicationType, const std::string& bundleName) {
    return ApplicationSettings::MakeApplicationBundleName(bundleName, combineApplicationType);
}

// The search by path runs once and its result is kept. The Ref turns null when the object is
// destroyed, and the next call then searches again.
SceneObject* MainCanvasAreaTransform() {
    static Ref<SceneObject> mainCanvasAreaTransform;
    if (!mainCanvasAreaTransform) mainCanvasAreaTransform = World::Current().Find("Main Canvas/Area");
    return mainCanvasAreaTransform;
}

void UpdateBadge(ContextElement* badgeAreaElement, bool isNewBadge, int count) {
    if (!badgeAreaElement) return;
    const bool isEmpty = badgeAreaElement->sceneObject->GetChildren().empty();
    // Only an area without children gets a badge, so repeated calls reuse the first one.
    if (isEmpty) MakePrefab(LOBBY_BUNDLE_NAME(), "Badge", badgeAreaElement->sceneObject);
    // A full update only when a badge was just made: its elements must be known before Find can
    // look for them.
    badgeAreaElement->UpdateContext(isEmpty);
    ContextElement* const found = badgeAreaElement->Find("Badge", false);
    auto* const badge = found ? found->Cast<ContextAnimator>() : nullptr;
    if (!badge) return;
    badge->isPreserve = true;
    // The property is named first, because SetIntProperty writes to the one that is set.
    badge->propertyName = "value";
    badge->SetIntProperty(isNewBadge ? 1 : count);
    // A new badge reads "N" whatever the count; otherwise 99 reads "99" and 100 reads "99+".
    ContextUtils::SetText(badge->Find("Text", false), isNewBadge ? "N" : count > 99 ? "99+" : std::to_string(count));
}

// Finds what SetCalleeCaller stored, provided that both use the same callerName.
SceneObject* GetCaller(const SceneObject& callee, std::string_view callerName) {
    const Blackboard* const board = Blackboard::Of(callee);
    return board ? board->GetValue<Ref<SceneObject>>(callerName).Get() : nullptr;
}

void SetCalleeCaller(SceneObject& target, SceneObject* caller, std::string_view callerName) {
    BlackboardUtils::SetOrCreateValue(Blackboard::Of(target), callerName, caller);
}

void EnableBackButton(bool isEnable) {
    MessageDispatcher::Dispatch("OnMetaUIEvent", {isEnable ? "OnEnableBackButton" : "OnDisableBackButton"});
}

}
