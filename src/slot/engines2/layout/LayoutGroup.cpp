#include "slot/engines2/layout/LayoutGroup.h"

namespace RedoDoror::Layout {

Rectangle& LayoutGroup::rectTransform() const {
    if (!rectangle) rectangle = sceneObject->GetOrAdd<Rectangle>();
    return *rectangle;
}

void LayoutGroup::SetDirty() {
    if (!IsActive()) return;
    dirty = true;
    SetCalled(Moment::LateUpdate, true);
}

DESCRIBE(LayoutGroup, Component, FIELDS(childAlignment, spacing), OPERATIONS(SetDirty))

}
