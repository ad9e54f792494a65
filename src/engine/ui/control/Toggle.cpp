/*
 * Switches toggles on and off and keeps a group to one that is on. Clicks and calls go through
 * Turn, which turns the others off, shows the mark and then tells the listeners. The group lists a
 * toggle only while it is enabled.
 */
#include "engine/ui/control/Toggle.h"

namespace Engine {

Toggle* ToggleGroup::GetOn() const {
    for (const Ref<Toggle>& toggle : toggles)
        if (toggle && toggle->IsOn()) return toggle;
    return nullptr;
}

void ToggleGroup::TurnAllOff(bool tell) {
    // Goes through a copy, as a listener may disable a toggle and so change the list.
    for (const Ref<Toggle>& toggle : std::vector(toggles))
        if (toggle) toggle->Turn(false, tell);
}

void Toggle::OnEnable() {
    Control::OnEnable();
    JoinGroup(true);
    ShowMark();
}

void Toggle::OnDisable() {
    JoinGroup(false);
    Control::OnDisable();
}

void Toggle::OnFieldsWritten() {
    Control::OnFieldsWritten();
    ShowMark();
}

void Toggle::SetGroup(ToggleGroup* value) {
    // Has to leave the old group while the field still points to it.
    JoinGroup(false);
    group = value;
    if (IsActive()) JoinGroup(true);
}

void Toggle::JoinGroup(bool joins) {
    if (!group) return;
    std::erase(group->toggles, this);
    if (!joins) return;
    // Where another one is on already, the newcomer gives way.
    if (on && group->GetOn()) Set(false);
    group->toggles.emplace_back(this);
}

void Toggle::Click() {
    if (IsInteractable() && !(on && group && !group->mayBeOff)) Set(!on);
}

void Toggle::Turn(bool value, bool tell) {
    if (on == value) return;
    on = value;
    if (on && group && IsActive())
        for (const Ref<Toggle>& other : std::vector(group->toggles))
            if (other && other != this) other->Turn(false, tell);
    ShowMark();
    if (tell) onChanged(on);
}

void Toggle::ShowMark() {
    if (mark) mark->SetEnabled(on);
}

DESCRIBE(ToggleGroup, UiComponent, FIELDS(mayBeOff), OPERATIONS(TurnAllOff))
DESCRIBE(Toggle, Control, FIELDS(mark, onChanged, on, group), OPERATIONS(Set, SetQuietly))

}
