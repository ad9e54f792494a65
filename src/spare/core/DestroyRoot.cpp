#include "core/objects/RedoDororSceneObject.h"

namespace RedoDoror {

// Lets content end the whole hierarchy that it stands in: a popup, an effect.
class DestroyRoot : public Component {
    OBJECT(DestroyRoot)

    void DestroyRootSceneObject() { Destroy(RedoDororSceneObject::GetRoot(*sceneObject)); }
};

DESCRIBE(DestroyRoot, Component, OPERATIONS(DestroyRootSceneObject))

}
