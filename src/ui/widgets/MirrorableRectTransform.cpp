/*
 * Copies the world position and then the size of the target rectangle at each update, while there
 * is one.
 */
#include "ui/widgets/MirrorableRectTransform.h"

namespace RedoDoror {

void MirrorableRectTransform::OnUpdate() {
    if (!targetRect) return;
    sceneObject->SetWorldPosition(targetRect->sceneObject->WorldPosition());
    GetRectangle().SetSize(targetRect->GetSize());
}

DESCRIBE(MirrorableRectTransform, UiComponent, FIELDS(targetRect))

}
