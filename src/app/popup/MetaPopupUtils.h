#pragma once

#include "core/Namespaces.h"
#include "engine/object/Callback.h"
#include "engine/object/SceneObject.h"
#include "engine/time/Routine.h"
#include "state/Screens.h"
#include "wire/enums/Play.h"

namespace Korvane {

// Which popup: a name alone is one of the lobby's.
struct PopupScene {
    PopupScene(const char* name) : name(name) {}
    PopupScene(std::string name) : name(std::move(name)) {}
    PopupScene(std::string bundle, std::string name) : bundle(std::move(bundle)), name(std::move(name)) {}
    // With another layout for a device that is held upright, where the server allows that for this kind of popup.
    PopupScene OrVertical(std::string verticalName, const std::string& abTypeName = {}) const;

    std::string bundle, name;
    bool isVertical = false;
};
// What its blackboard is to hold: {{"coin", coin}, {"gift", Ref(gift)}}.
using PopupValues = std::vector<std::pair<std::string, Value>>;

}

// How everything around the games opens its popups, which are scenes out of the bundles. Most do it in one step:
//
//     MetaPopupUtils::OpenPopup("Gift Scene", sceneObject, {{"coin", coin}});
//
// A large one is loaded beside the frames, then filled, then opened:
//
//     const auto popup = co_await MetaPopupUtils::SimpleOpenPopupCoroutine("Gift Scene");
//     if (!popup) co_return;
//     BlackboardUtils::SetOrCreateValue(Blackboard::Of(*popup), "coin", coin);
//     MetaPopupUtils::OpenPopup(popup);
namespace Korvane::MetaPopupUtils {

// What popups stand below: all of them, those for a device that is held upright, and what covers the whole screen.
SceneObject* PopupManagerAreaTransform();
SceneObject* PopupManagerVerticalAreaTransform();
SceneObject* PopupManagerInteractionTransform();

// Whether popups are laid out for a device that is held upright.
inline bool IsActiveVerticalMode() {
    return BlackboardQueryUtils::GetOrientation() == ClientModels::Orientation::PORTRAIT;
}

// Loads a popup, which stays inactive unless told otherwise. None when the bundle doesn't have it.
Task<Ref<SceneObject>> OpenPopupCoroutine(std::string bundleName, std::string assetName, Ref<SceneObject> root,
                                          bool constraintSceneActivation = true);
// The same with one of the lobby's popups, below the root of them all.
Task<Ref<SceneObject>> SimpleOpenPopupCoroutine(std::string assetName);
// One of two scenes, the second where that kind of popup has a layout for a device that is held upright.
Task<Ref<SceneObject>> MakeOrientedSceneCoroutine(std::string bundle, std::string sceneName,
                                                  std::string verticalSceneName, std::string abTypeName = {});
// For who is no routine: waits on the agent for any of these, and hands over what it has loaded.
Routine OpenPopupAsync(Component* agent, Task<Ref<SceneObject>> load, Callback<void(SceneObject&)> callback);

// Puts a popup on top of the others and shows it.
void OpenPopup(SceneObject* popup);
// Makes it, fills it, names its caller and opens it, all at once. Null, with an error, when there is no such popup.
SceneObject* OpenPopup(const PopupScene& scene, SceneObject* caller, const PopupValues& values = {});
// Destroys it, wherever it stands among them.
void ClosePopup(SceneObject* popup);

// At once, but inactive and not open yet. Without a root, below the one for its kind.
SceneObject* LoadPopup(const PopupScene& scene, SceneObject* root = nullptr);

// Covers the whole screen while something loads.
SceneObject* OpenLoadingPopup();
// The same for as long as it lives: in a routine, however that ends.
class LoadingCover {
public:
    LoadingCover() = default;
    LoadingCover(const LoadingCover&) = delete;
    ~LoadingCover();

private:
    const Ref<SceneObject> popup = OpenLoadingPopup();
};
// Without a parent, below the root of all popups.
Task<Ref<SceneObject>> OpenLoadingPopupCoroutine(Ref<SceneObject> parent = nullptr, bool openManually = false);

}
