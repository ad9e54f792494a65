#pragma once

#include "core/scenes/SceneManager.h"
#include "engine/object/Callback.h"
#include "engine/object/Component.h"

namespace RedoDoror {

// Loads screens from a bundle when content asks for them.
class SceneUtils : public Component {
    OBJECT(SceneUtils)

    std::string bundleName;
    bool combineApplicationType = false;
    Ref<SceneObject> parent;
    std::string parentName;  // below the parent; without one, of any object
    bool isPopup = false;
    bool isSingleThread = false;  // passes over requests while one is under way; a screen that is no popup loads once

    void SendSceneEvent(std::string assetName);

    // The scene that the asset describes; none when there is no such asset.
    static Task<Ref<SceneObject>> LoadSceneAsync(std::string bundleName, std::string assetName, Ref<SceneObject> parent,
                                                 bool constraintSceneActivation);

    // Puts a screen on the stack of popups. The PopupManager sets it.
    inline static Callback<void(SceneObject&)> openPopup;

private:
    SceneObject* GetParent() const;
    static Routine Load(std::string bundleName, std::string assetName, Ref<SceneUtils> self);

    bool isRunning = false;
};

}
