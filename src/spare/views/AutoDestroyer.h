/*
 * Polls the target in OnUpdate, once isInit is set.
 */
#pragma once

#include "core/Namespaces.h"
#include "engine/object/SceneObject.h"

namespace Korvane {

// Ends its scene object when another one is gone.
class AutoDestroyer : public Component {
    OBJECT(AutoDestroyer)

    Ref<SceneObject> target;
    // Tells a target that is gone from one not given yet, as both leave the reference empty. After
    // ChangeTarget(nullptr) the next update destroys the object.
    bool isInit = false;

    void OnUpdate() override {
        if (isInit && !target) Destroy(*sceneObject);
    }

    static AutoDestroyer& ApplyChaining(SceneObject& owner, SceneObject* chainTarget);
    void ChangeTarget(Ref<SceneObject> chainTarget) { target = chainTarget, isInit = true; }
};

}
