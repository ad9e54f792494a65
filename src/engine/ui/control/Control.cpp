/*
 * Works out the state of a control from a few flags and gives its target the look for it. Pointer,
 * selection and group events each set a flag and call UpdateState, which passes only a real change
 * on to ShowState. The groups' answer is kept in groupsAllow, so OnGroupsChanged must run whenever
 * a group above changes.
 */
#include "engine/ui/control/Control.h"

#include "engine/motion/animator/Animator.h"
#include "engine/object/World.h"
#include "engine/ui/canvas/CanvasGroup.h"
#include "engine/ui/pointer/InputRouter.h"

namespace Engine {

void Control::SetInteractable(bool value) {
    interactable = value;
    UpdateState();
}

ControlState Control::GetState() const {
    // The groups are asked for the look only when they forbid input: one that stopped with its
    // look kept leaves the control looking as before, though it no longer reacts.
    if (!interactable || (!groupsAllow && !CanvasGroup::GetRules(sceneObject).looksInteractable))
        return ControlState::Disabled;
    // The order ranks the states. A press that slides off the control falls back to Selected or
    // Normal, and is Pressed again when the pointer returns.
    if (isPressed && isOver) return ControlState::Pressed;
    if (isSelected) return ControlState::Selected;
    return isOver ? ControlState::Highlighted : ControlState::Normal;
}

void Control::OnEnable() {
    groupsAllow = CanvasGroup::AllowsInput(*sceneObject);
    // Shown even when the state equals the last one, as ClearState resets the tint but leaves
    // shown as it was.
    ShowState(shown = GetState(), true);
}

void Control::OnDisable() {
    if (isSelected) InputRouter::Select(nullptr);
    ClearState();
}

void Control::OnGroupsChanged() {
    groupsAllow = CanvasGroup::AllowsInput(*sceneObject);
    UpdateState();
}

void Control::OnPress(PointerEvent&) {
    isPressed = true;
    UpdateState();
}

void Control::OnRelease(PointerEvent&) {
    isPressed = false;
    UpdateState();
}

void Control::OnEnter(PointerEvent&) {
    isOver = true;
    UpdateState();
}

void Control::OnExit(PointerEvent&) {
    isOver = false;
    UpdateState();
}

void Control::OnSelect() {
    isSelected = true;
    UpdateState();
}

void Control::OnDeselect() {
    isSelected = false;
    UpdateState();
}

void Control::UpdateState() {
    const ControlState state = GetState();
    // While inactive, shown keeps its old value too; OnEnable brings it up to date.
    if (state == shown || !IsActive()) return;
    ShowState(shown = state, false);
}

void Control::ClearState() {
    isPressed = isOver = isSelected = false;
    fade.Stop();
    if (Graphic* graphic = GetTarget(); graphic && look == ControlLook::Color) graphic->tint = normal.color;
}

const StateLook& Control::LookOf(ControlState state) const {
    switch (state) {
    case ControlState::Normal: break;
    case ControlState::Highlighted: return highlighted;
    case ControlState::Pressed: return pressed;
    case ControlState::Selected: return selected;
    case ControlState::Disabled: return disabled;
    }
    return normal;
}

void Control::ShowState(ControlState state, bool instant) {
    Graphic* graphic = GetTarget();
    switch (look) {
    case ControlLook::Nothing: break;
    case ControlLook::Color:
        // A fade still under way would go on writing its own tint over the new one.
        fade.Stop();
        if (!graphic) break;
        if (instant || fadeSeconds <= 0) graphic->tint = LookOf(state).color;
        else fade = FadeTo(LookOf(state).color);
        break;
    case ControlLook::Picture:
        if (Image* image = graphic ? graphic->Cast<Image>() : nullptr) image->standIn = LookOf(state).picture;
        break;
    case ControlLook::Animation:
        if (Animator* animator = Get<Animator>()) animator->SetTrigger(TypeOf<ControlState>().Text(&state));
        break;
    }
}

Routine Control::FadeTo(Color color) {
    // Needs a target at the start, which ShowState has checked. The loop asks again after each
    // frame, as the graphic may go away during the fade.
    const Ref<Graphic> graphic = GetTarget();
    const Color from = graphic->tint;
    // In real time, as menus over a halted game fade too.
    for (float passed = 0; passed < fadeSeconds && graphic; passed += World::Current().clock.realDelta) {
        graphic->tint = Lerp(from, color, passed / fadeSeconds);
        co_await NextFrame();
    }
    // The loop ends short of the full color: with 0.1 seconds and frames of 0.04 it writes 0, 0.4
    // and 0.8 of the way, then stops.
    if (graphic) graphic->tint = color;
}

DESCRIBE_RECORD(StateLook, FIELDS(color, picture))
DESCRIBE(Control, UiComponent,
         FIELDS(target, look, fadeSeconds, normal, highlighted, pressed, selected, disabled, interactable),
         OPERATIONS(SetInteractable))

}
