/*
 * Wires a button so that a click reports an element to the viewer's owner, once the component has
 * been stored on that element's blackboard under "componentBB" for the receiver.
 */
#include "shop/iam/components/ComponentView.h"

#include "graph/BlackboardHolder.h"

namespace Korvane {

void IAMUtils::Listen(const ComponentViewer& viewer, Element button, Element told, Blackboard* component) {
    if (viewer.isPreview || !told) return;
    BlackboardUtils::SetOrCreateValue(&told.GetObject()->GetOrAdd<BlackboardHolder>()->GetBlackboard(), "componentBB",
                                      Ref(component));
    button.OnClick([owner = viewer.owner, told] {
        EventSender::SendEvent(owner, {"OnClickButton", 0, Ref<ContextElement>(told)});
    });
}

DESCRIBE(ComponentView, View)

}
