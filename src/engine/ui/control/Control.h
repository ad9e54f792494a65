#pragma once

#include "engine/time/Routine.h"
#include "engine/ui/graphic/Image.h"

namespace Engine {

enum class ControlState { Normal, Highlighted, Pressed, Selected, Disabled };
ENUM_NAMES(ControlState, Normal, Highlighted, Pressed, Selected, Disabled)

// What a control does to its graphic to show a state.
enum class ControlLook {
    Nothing,
    Color,
    Picture,
    Animation,  // sets the trigger with the state's name on the animator that stands before it
};
ENUM_NAMES(ControlLook, Nothing, Color, Picture, Animation)

struct StateLook {
    RECORD(StateLook)

    Color color;           // over the graphic's own
    Ref<Picture> picture;  // none for the image's own
};

// Something that the player presses, drags or types into, and that shows in what state it is.
class Control : public UiComponent {
    OBJECT(Control)

    Ref<Graphic> target;  // shows the states; the graphic beside it when there is none
    ControlLook look = ControlLook::Color;
    float fadeSeconds = 0.1f;
    StateLook normal;
    StateLook highlighted{{0.96f, 0.96f, 0.96f, 1}};
    StateLook pressed{{0.78f, 0.78f, 0.78f, 1}};
    StateLook selected{{0.96f, 0.96f, 0.96f, 1}};
    StateLook disabled{{0.78f, 0.78f, 0.78f, 0.5f}};

    // By itself, whatever the canvas groups above say.
    bool GetInteractable() const { return interactable; }
    void SetInteractable(bool value);
    // Whether it reacts now.
    bool IsInteractable() const { return IsActive() && interactable && groupsAllow; }
    ControlState GetState() const;

    void OnEnable() override;
    void OnDisable() override;
    void OnGroupsChanged() override;
    void OnParentChanged() override { OnGroupsChanged(); }
    void OnFieldsWritten() override { UpdateState(); }
    void OnPress(PointerEvent&) override;
    void OnRelease(PointerEvent&) override;
    void OnEnter(PointerEvent&) override;
    void OnExit(PointerEvent&) override;
    void OnSelect() override;
    void OnDeselect() override;

protected:
    Control() = default;

    // Called on every change of the state, with its look to appear at once or gradually.
    virtual void ShowState(ControlState state, bool instant);
    // Forgets what pointers do to it, and looks normal at once.
    virtual void ClearState();
    Graphic* GetTarget() const { return target ? target.Get() : Get<Graphic>(); }

private:
    void UpdateState();
    const StateLook& LookOf(ControlState state) const;
    Routine FadeTo(Color color);

    bool interactable = true;
    bool groupsAllow = true;
    bool isPressed = false;
    bool isOver = false;
    bool isSelected = false;
    ControlState shown = ControlState::Normal;
    SoleRoutine fade;
};

}
