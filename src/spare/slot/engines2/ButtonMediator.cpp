/*
 * Adds scene events and a change of scale to the states of a button. ShowState raises the events
 * and picks the scale to go to, and ScaleTo either sets it at once or starts Spring, which moves
 * it frame by frame until the tween calls it complete.
 */
#include "engine/ui/control/Button.h"
#include "slot/engines2/tweens/TimeControl.h"
#include "slot/engines2/tweens/TweenStrategy.h"

namespace RedoDoror {

// A button that gives way when it is pressed, and has an event for each of its states.
class ButtonMediator : public Button {
    OBJECT(ButtonMediator)

    Ref<SceneObject> scaleTarget;
    Ref<TweenStrategy> tween;  // a spring; any other snaps
    Vector3 baseScale{1, 1, 1};
    Vector3 pressedScale{0.95f, 0.95f, 1};
    TimeControl timeControl = TimeControl::DeltaTime;
    SceneEvent<> onReset, onNormal, onHighlighted, onPressed;
    SceneEvent<bool> onEnabled, onDisabled;

protected:
    void ClearState() override {
        Button::ClearState();
        onReset();
        ScaleTo(baseScale, true);
    }

    void ShowState(ControlState state, bool instant) override {
        Button::ShowState(state, instant);
        // On an inactive object neither the events nor the scale follow the state. ClearState has
        // no such test and resets both.
        if (!sceneObject->IsActiveInScene()) return;
        if (state == ControlState::Normal) onNormal();
        if (state == ControlState::Highlighted) onHighlighted();
        if (state == ControlState::Pressed) onPressed();
        // Both are raised for every state, with opposite values, so a listener to either one hears
        // true as well as false.
        onEnabled(state != ControlState::Disabled);
        onDisabled(state == ControlState::Disabled);
        ScaleTo(state == ControlState::Pressed ? pressedScale : baseScale, instant);
    }

private:
    void ScaleTo(Vector3 scale, bool instant) {
        if (!scaleTarget) return;
        // The routine that is running must end first, or it would go on writing the scale against
        // the new one.
        runHandle.Stop();
        if (instant || !tween) scaleTarget->transform.scale = scale;
        else runHandle = Spring(scale);
    }

    Routine Spring(Vector3 to) {
        // The scale is read anew in each frame, so a spring that replaces another starts from
        // wherever that one had got to.
        while (!tween->IsCompleteTween(scaleTarget->transform.scale, to, velocity, {})) {
            Vector3& scale = scaleTarget->transform.scale;
            scale = tween->UpdateTween(scale, to, velocity, {}, GetDeltaTime(timeControl));
            co_await NextFrame();
        }
    }

    Vector3 velocity;  // lasts from one change to the next
    SoleRoutine runHandle;
};
DESCRIBE(ButtonMediator, Button,
         FIELDS(scaleTarget, tween, baseScale, pressedScale, timeControl, onReset, onNormal, onHighlighted, onPressed,
                onEnabled, onDisabled))

}
