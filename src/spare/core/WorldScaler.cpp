#include "core/objects/RedoDororSceneObject.h"

namespace RedoDoror {

// Undoes the depth scale of the top of its hierarchy, once.
class WorldScaler : public Component {
    OBJECT(WorldScaler)

    float zScale = 1;

    void OnFirstFrame() override {
        sceneObject->transform.scale.z = zScale / RedoDororSceneObject::GetRoot(*sceneObject).transform.scale.z;
        Destroy(*this);
    }
};

DESCRIBE(WorldScaler, Component, FIELDS(zScale))

}
