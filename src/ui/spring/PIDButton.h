#pragma once

#include "core/Namespaces.h"
#include "engine/ui/control/Button.h"

namespace RedoDoror {

// The app's button: it shrinks like a spring while it is pressed, and is covered while it is disabled.
class PIDButton : public Button {
    OBJECT(PIDButton)

    bool onDisable = true;  // shows the cover
    float scaleFactor = 0.8f;
    float frequency = 10;
    float damping = 1;
    Ref<SceneObject> scaleTarget;   // itself when none is given
    Ref<SceneObject> disableCover;  // "Anchor/Cover" below it when none is given
    SceneEvent<bool> onInteractableChanged;

    void ScaleButton(float toFactor, bool instant);

    void OnCreate() override;

protected:
    void ShowState(ControlState state, bool instant) override;
    void ClearState() override;

private:
    Routine Scale();

    Vector3 toScale{1, 1, 1};
    Vector3 scaleVelocity{1, 1, 1};
    SoleRoutine scaling;
};

// Also tells when it is pressed down, before the click.
class PressableButton : public PIDButton {
    OBJECT(PressableButton)

    SceneEvent<> onPress;

    void Press();

    void OnPress(PointerEvent& event) override;
};

}
