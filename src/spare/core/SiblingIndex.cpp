#include "core/Namespaces.h"
#include "engine/object/SceneObject.h"

namespace RedoDoror {

// Lets graphs read the place of its scene object among its siblings, from 0.
class SiblingIndex : public Component {
    OBJECT(SiblingIndex)

    int siblingIndex() const { return sceneObject->GetIndex(); }
};

DESCRIBE(SiblingIndex, Component, OPERATIONS(siblingIndex))

}
