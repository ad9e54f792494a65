#pragma once

#include "app/objects/MetaStringDefine.h"
#include "core/Namespaces.h"
#include "engine/object/Callback.h"
#include "engine/object/SceneObject.h"

namespace Engine {
class Picture;
}
namespace RedoDoror {
class ContextElement;
}

// Makes the objects and scenes of everything around the games, out of bundles that are loaded. A parent's name is a
// path below the root or, without a root, that of any object.
namespace Korvane::MetaObjectUtils {

// Null for no name, and with a warning for one that the bundle lacks.
SceneObject* MakePrefab(const std::string& bundleName, const std::string& assetName, SceneObject* root,
                        const std::string& parentName = {}, const std::string& objectName = {});
// Null when the bundle lacks it.
SceneObject* MakeScene(const std::string& bundleName, const std::string& assetName, SceneObject* root,
                       const std::string& parentName = {});
bool ExistPrefab(const std::string& bundleName, const std::string& assetName);
Picture* MakeSprite(const std::string& bundleName, const std::string& assetName);

// Out of the lobby's bundle, and known as an element at once. What is missing is an error.
SceneObject* MakePrefab(const std::string& assetName, SceneObject* parent);
SceneObject* MakeScene(const std::string& sceneName, SceneObject* parent);

namespace Detail {
Component* GetAttached(SceneObject* made, const Class& type, const std::string& assetName);
}
// The same, for their component of that class.
template <class T>
T* MakePrefab(const std::string& assetName, SceneObject* parent) {
    return static_cast<T*>(Detail::GetAttached(MakePrefab(assetName, parent), T::StaticClass(), assetName));
}
template <class T>
T* MakeScene(const std::string& sceneName, SceneObject* parent) {
    return static_cast<T*>(Detail::GetAttached(MakeScene(sceneName, parent), T::StaticClass(), sceneName));
}

// Beside the frames; none when they can't be made. The scene stays inactive, the object needs an active root.
Task<Ref<SceneObject>> MakeSceneCoroutine(std::string bundle, std::string asset, Ref<SceneObject> root);
Task<Ref<SceneObject>> MakePrefabCoroutine(std::string bundleName, std::string assetName, Ref<SceneObject> root);
// For who is no routine. Nothing comes of it once the root is gone.
void MakePrefabAsync(const std::string& bundleName, const std::string& assetName, SceneObject& root,
                     Callback<void(SceneObject&)> onResult = {});

std::string GetBundleName(bool combineApplicationType, const std::string& bundleName);
// What the screens stand below.
SceneObject* MainCanvasAreaTransform();

// Shows "N" or a count in an area, which gets its badge when it first needs one. A count of 0 hides it.
void UpdateBadge(ContextElement* badgeAreaElement, bool isNewBadge, int count = 0);

// Who has opened a view, and hears its answer. Nothing for a view without a blackboard.
SceneObject* GetCaller(const SceneObject& callee, std::string_view callerName = "caller");
void SetCalleeCaller(SceneObject& target, SceneObject* caller, std::string_view callerName = "caller");

void EnableBackButton(bool isEnable);

}
