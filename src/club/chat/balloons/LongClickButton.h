/*
 * Times a press: OnPress starts the wait kept in holding, and OnRelease stops it, so a shorter
 * press tells nothing.
 */
#pragma once

#include "core/Namespaces.h"
#include "engine/object/SceneEvent.h"
#include "engine/ui/pointer/InputComponent.h"

namespace Korvane {

// Tells once of a press that is held.
class LongClickButton : public InputComponent {
    OBJECT(LongClickButton)

    float requiredHoldTime = 0.25f;
    SceneEvent<> onLongClick;

    void OnPress(PointerEvent&) override;
    void OnRelease(PointerEvent&) override { holding.Stop(); }

private:
    // Shared by both handlers; stopping it is what cancels the wait.
    SoleRoutine holding;
};

}
