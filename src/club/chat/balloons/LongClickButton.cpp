/*
 * Starts a wait on a press, if the canvas allows input, and calls onLongClick once the press has
 * lasted for requiredHoldTime.
 */
#include "club/chat/balloons/LongClickButton.h"

#include "engine/ui/canvas/CanvasGroup.h"
#include "engine/ui/pointer/Hold.h"

namespace Korvane {

void LongClickButton::OnPress(PointerEvent&) {
    // Ends a wait left from an earlier press, even when the new one isn't allowed.
    holding.Stop();
    if (CanvasGroup::AllowsInput(*sceneObject))
        holding = TellWhenHeld(this, requiredHoldTime, [self = Ref(this)] { self->onLongClick(); });
}

DESCRIBE(LongClickButton, InputComponent, FIELDS(requiredHoldTime, onLongClick))

}
