/*
 * Turns changes of toggles into clicks and lets a group of toggles act as one choice. A change
 * reaches OnClickContext, which passes the element itself to the callbacks. The group gathers its
 * toggles anew from its children for each call, so indices follow their present order.
 */
#include "ui/context/controls/ContextToggle.h"

#include <algorithm>

namespace RedoDoror {

void ContextToggle::AddListenerOnClick(ContextAction action) {
    callBack.Add(std::move(action));
    const auto handler = Bind(this, &ContextToggle::OnClickContext);
    // Removed first so that it is bound only once; otherwise a second action would make each click
    // run the callbacks twice.
    toggle->onChanged.listeners.Remove(handler);
    toggle->onChanged.listeners.Add(handler);
}

void ContextToggle::OnClickContext(bool isSelect) {
    if (isSelect || detectUnSelect) callBack(*this);
}

void ContextToggleGroup::AddContextElement(ContextElement& element) {
    if (auto* const added = element.Cast<ContextToggle>()) added->toggle->SetGroup(toggleGroup);
    ContextList::AddContextElement(element);
}

std::vector<ContextToggle*> ContextToggleGroup::GetToggles() const {
    std::vector<ContextToggle*> toggles;
    // Children of other kinds are skipped and don't count for the index.
    for (ContextElement* const child : GetChildren())
        if (auto* const toggle = child->Cast<ContextToggle>()) toggles.push_back(toggle);
    return toggles;
}

int ContextToggleGroup::GetIntProperty() const {
    const auto toggles = GetToggles();
    const auto on = std::ranges::find_if(toggles, &ContextToggle::GetBooleanProperty);
    return on == toggles.end() ? -1 : static_cast<int>(on - toggles.begin());
}

void ContextToggleGroup::AddListenerOnClick(ContextAction action) {
    // Reaches only the toggles that are in the group at this moment.
    for (ContextToggle* const each : GetToggles()) each->AddListenerOnClick(action);
}

void ContextToggleGroup::RemoveAllListener() {
    for (ContextToggle* const each : GetToggles()) each->RemoveAllListener();
}

DESCRIBE(ContextToggle, ContextCompositor, FIELDS(toggle, detectUnSelect))
DESCRIBE(ContextToggleGroup, ContextList, FIELDS(toggleGroup))

}
