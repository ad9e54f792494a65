#pragma once

#include "core/Namespaces.h"
#include "engine/object/Component.h"

namespace RedoDoror {

// Brings what is drawn beside it into the order of the canvas above, when that has changed.
class OverrideSortingLayer : public Component {
    OBJECT(OverrideSortingLayer)

    virtual void UpdateSortingLayer() {}
};

}
