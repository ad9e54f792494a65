#pragma once

#include "engine/app/Input.h"
#include "engine/object/SceneObject.h"

namespace Engine {

// What the mouse or a finger does. Places are on the screen, in pixels from its lower left corner.
struct PointerEvent {
    int pointer = 0;
    Vector2 place;
    Vector2 pressPlace;      // where it went down
    Vector2 delta;           // since its last event
    Vector2 scroll;          // in notches, y upwards
    bool cancelled = false;  // not let go by the player: neither a tap nor a throw

    Ref<SceneObject> target;   // what it is over
    Ref<SceneObject> pressed;  // what took the press
    Ref<SceneObject> dragged;  // what takes the drag
};

// A component that hears what the player does to its scene object.
//
// An event goes to what is on top under the pointer, and from there up to the first object with a component that
// overrides its hook. A drag stays with whom it began, keys go to what is selected.
class InputComponent : public Component {
    OBJECT(InputComponent)

    virtual void OnPress(PointerEvent&) {}
    virtual void OnRelease(PointerEvent&) {}  // to whom the press went, wherever the pointer is now
    virtual void OnClick(PointerEvent&) {}    // pressed and released on the same object, without a drag between

    // To all objects from the one on top upwards: it came onto them or left them.
    virtual void OnEnter(PointerEvent&) {}
    virtual void OnExit(PointerEvent&) {}

    virtual void OnGrab(PointerEvent&) {}  // pressed: a drag may follow
    virtual void OnDragBegin(PointerEvent&) {}
    virtual void OnDrag(PointerEvent&) {}
    virtual void OnDragEnd(PointerEvent&) {}
    virtual void OnDrop(PointerEvent&) {}  // something was dragged here and let go

    virtual void OnScroll(PointerEvent&) {}

    virtual void OnSelect() {}
    virtual void OnDeselect() {}
    virtual void OnSubmit() {}  // Enter, while it is selected
    virtual void OnKey(const InputEvent&) {}
    // The back key. Asks one component after the other, those on top first, until one takes it.
    virtual bool OnBack() { return false; }

    // The events that look for a taker.
    enum Taken : unsigned {
        Press = 1 << 8,
        Click = 1 << 9,
        Drag = 1 << 10,
        Drop = 1 << 11,
        Scroll = 1 << 12,
        Select = 1 << 13,
        Submit = 1 << 14,
        Keys = 1 << 15,
        Back = 1 << 16,
    };
    // A bit for each of them whose hook the class overrides, beside those of the frame.
    template <class T>
    static constexpr unsigned HooksOf() {
        return Component::HooksOf<T>() | Overrides(&T::OnPress, &InputComponent::OnPress) * Press |
               Overrides(&T::OnClick, &InputComponent::OnClick) * Click |
               Overrides(&T::OnDrag, &InputComponent::OnDrag) * Drag |
               Overrides(&T::OnDrop, &InputComponent::OnDrop) * Drop |
               Overrides(&T::OnScroll, &InputComponent::OnScroll) * Scroll |
               Overrides(&T::OnSelect, &InputComponent::OnSelect) * Select |
               Overrides(&T::OnSubmit, &InputComponent::OnSubmit) * Submit |
               Overrides(&T::OnKey, &InputComponent::OnKey) * Keys |
               Overrides(&T::OnBack, &InputComponent::OnBack) * Back;
    }
    bool Takes(unsigned events) const { return IsActive() && GetClass().hooks & events; }
};

}
