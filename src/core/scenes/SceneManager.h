#pragma once

#include <memory>

#include "core/scenes/SceneInfoObject.h"
#include "engine/object/Ref.h"
#include "engine/time/Routine.h"

namespace RedoDoror {

// A scene that is being built.
class SceneLoad {
public:
    bool IsDone() const { return isDone; }
    // Its root, inactive until all of it is there. Null before, and when it can't be built.
    SceneObject* GetScene() const { return scene; }

private:
    friend class SceneBuilding;
    Ref<SceneObject> scene;
    bool isDone = false;
};

// Builds scenes of templates, whose bundles must be loaded.
//
// An object comes under the one of its parentName, a path below the root that is given; where there is none, under that
// root. Without a root, any active object can be the parent.
namespace SceneManager {

// What a path of names leads to: from the root, or from any active object without one. The root itself without a path.
SceneObject* FindParent(SceneObject* root, const std::string& parentName);

// At once. Null when its template is missing.
SceneObject* LoadScene(SceneObject* root, const SceneInfo& sceneInfo);

// Loads the templates beside the frames, then makes an object a frame. What has no parent is left out. At the end the
// scene becomes active, unless that is left to the caller.
std::shared_ptr<const SceneLoad> LoadSceneAsync(SceneObject* root, SceneInfo sceneInfo,
                                                bool constraintSceneActivation = false);

// Asks the loads under way to give up. None does: a scene that was begun is always built to its end.
inline void Abort() {}

}

}
