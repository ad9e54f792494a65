#include "club/chat/balloons/LongClickButton.h"

#include "engine/ui/canvas/CanvasGroup.h"

namespace Korvane {

void LongClickButton::OnPress(PointerEvent&) {
    holding.Stop();
    if (CanvasGroup::AllowsInput(*sceneObject)) holding = Hold();
}

Routine LongClickButton::Hold() {
    co_await RealSeconds(requiredHoldTime);
    onLongClick();
}

DESCRIBE(LongClickButton, InputComponent, FIELDS(requiredHoldTime, onLongClick))

}
