#pragma once

#include "core/Namespaces.h"
#include "engine/object/Component.h"

namespace RedoDoror {

// Tells which template an object was made from.
class SceneObjectId : public Component {
    OBJECT(SceneObjectId)
    int id = 0;
};

}
