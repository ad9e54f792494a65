/*
 * Turns the states of a button into a springing scale, a cover and an event about whether it can
 * be used. ShowState picks the target scale, and ScaleButton either sets it at once or starts the
 * Scale routine, which steps towards it frame by frame. A listener component passes the event on
 * to objects below the button.
 */
#include "ui/spring/PIDButton.h"

#include <limits>

#include "engine/object/World.h"
#include "ui/spring/PIDUtils.h"

namespace RedoDoror {

void PIDButton::OnCreate() {
    if (!disableCover) disableCover = sceneObject->Find("Anchor/Cover");
    if (!scaleTarget) scaleTarget = sceneObject;
}

void PIDButton::ShowState(ControlState state, bool instant) {
    const bool isDisabled = state == ControlState::Disabled;
    // A pressed button is still usable, so a press changes the scale and leaves the cover and the
    // listeners alone.
    if (state != ControlState::Pressed) {
        // With onDisable off the cover isn't shown here, but leaving the disabled state still
        // hides it.
        if (disableCover && (!isDisabled || onDisable)) disableCover->SetActive(isDisabled);
        onInteractableChanged(!isDisabled);
    }
    ScaleButton(state == ControlState::Pressed ? scaleFactor : 1, instant);
    Button::ShowState(state, instant);
}

void PIDButton::ClearState() {
    Button::ClearState();
    ScaleButton(1, true);
}

void PIDButton::ScaleButton(float toFactor, bool instant) {
    // The old routine must end first, or two would write the same scale. Its velocity stays, so a
    // reversal in mid-movement carries on smoothly.
    scaling.Stop();
    toScale = {toFactor, toFactor, 1};
    if (!instant && IsActive()) scaling = Scale();
    else if (scaleTarget) scaleTarget->transform.scale = toScale;
}

Routine PIDButton::Scale() {
    // Near 0.8 the values count as equal when they differ by less than about 8e-7. The tiny second
    // limit lets two zeros count as equal, as nothing is less than zero apart.
    const auto isThere = [](float a, float b) {
        return std::abs(a - b) <
               std::max(1e-6f * std::max(std::abs(a), std::abs(b)), 8 * std::numeric_limits<float>::denorm_min());
    };
    // Comparing x is enough to end the loop, since x and y share one target factor.
    while (scaleTarget && !isThere(scaleTarget->transform.scale.x, toScale.x)) {
        Vector3& scale = scaleTarget->transform.scale;
        scale = scale + PIDUtils::CalcDisplacement(scale, toScale, scaleVelocity, Vector3(), frequency, damping,
                                                   World::Current().clock.delta);
        co_await NextFrame();
    }
}

void PressableButton::Press() {
    if (IsInteractable()) onPress();
}

void PressableButton::OnPress(PointerEvent& event) {
    PIDButton::OnPress(event);
    Press();
}

DESCRIBE(PIDButton, Button,
         FIELDS(onDisable, scaleFactor, frequency, damping, scaleTarget, disableCover, onInteractableChanged),
         OPERATIONS(ScaleButton))
DESCRIBE(PressableButton, PIDButton, FIELDS(onPress), OPERATIONS(Press))

namespace {

// Lets other objects follow whether the button above them can be pressed.
class PIDButtonInteractableListener : public Component {
    OBJECT(PIDButtonInteractableListener)

    SceneEvent<bool> onInteractableChanged;

    void OnFirstFrame() override {
        auto* const button = sceneObject->GetAbove<PIDButton>();
        if (!button) return;
        // Passes on the present state once, as states shown before this listener was added have
        // not reached it.
        onInteractableChanged(button->IsInteractable());
        button->onInteractableChanged.listeners.Add(Bind(this, &PIDButtonInteractableListener::OnInteractableChanged));
    }
    void OnInteractableChanged(bool interactable) { onInteractableChanged(interactable); }
};
DESCRIBE(PIDButtonInteractableListener, Component, FIELDS(onInteractableChanged), OPERATIONS(OnInteractableChanged))

}

}
