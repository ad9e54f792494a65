#include "core/pools/PooledObject.h"

namespace RedoDoror {

// Stays beside something that moves, and goes back to its pool with it.
class AnchoredPooledObject : public PooledObject {
    OBJECT(AnchoredPooledObject)

    Ref<SceneObject> anchor;
    float distance = 1;  // to the left of the anchor

    void OnCreate() override { SetCalled(Moment::LateUpdate, anchor != nullptr); }
    void OnLateUpdate() override {
        if (!anchor || !anchor->IsActiveInScene()) {
            SetCalled(Moment::LateUpdate, false);
            return ReturnToPool();
        }
        Vector3 position = sceneObject->WorldPosition();
        position.x = anchor->WorldPosition().x - distance;
        sceneObject->SetWorldPosition(position);
    }

    void SetAnchor(Ref<SceneObject> newAnchor) {
        anchor = newAnchor;
        SetCalled(Moment::LateUpdate, true);
    }
};

DESCRIBE(AnchoredPooledObject, PooledObject, FIELDS(anchor, distance), OPERATIONS(SetAnchor))

}
