#pragma once

#include "shop/iam/IAMUtils.h"
#include "views/View.h"

namespace Korvane {

// A component of a layout that has a view of its own.
class ComponentView : public View {
    OBJECT(ComponentView)

    virtual void Init(const IAMUtils::ComponentViewer& viewer, Blackboard* component) = 0;
};

namespace IAMUtils {

// A click on the button tells the viewer's owner of the element, which gets the component. Nothing in a preview.
void Listen(const ComponentViewer& viewer, Element button, Element told, Blackboard* component);

}

}
