/*
 * Sends both the bound operations and the start through SetActiveSceneObject, which does nothing
 * without a target.
 */
#include "core/Namespaces.h"
#include "engine/object/SceneObject.h"

namespace RedoDoror {

// Switches another scene object on and off, as content binds it.
class SceneObjectSetActive : public Component {
    OBJECT(SceneObjectSetActive)

    Ref<SceneObject> target;
    bool awake = false;

    void OnCreate() override {
        // This can only switch on: with awake false, the target keeps the state it has.
        if (awake) ActivateSceneObject();
    }
    void SetActiveSceneObject(bool activate) {
        if (target) target->SetActive(activate);
    }
    void ActivateSceneObject() { SetActiveSceneObject(true); }
    void InActivateSceneObject() { SetActiveSceneObject(false); }
};

DESCRIBE(SceneObjectSetActive, Component, FIELDS(target, awake),
         OPERATIONS(SetActiveSceneObject, ActivateSceneObject, InActivateSceneObject))

}
