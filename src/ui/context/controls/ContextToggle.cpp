#include "ui/context/controls/ContextToggle.h"

#include <algorithm>

namespace RedoDoror {

void ContextToggle::AddListenerOnClick(ContextAction action) {
    callBack.Add(std::move(action));
    const auto handler = Bind(this, &ContextToggle::OnClickContext);
    toggle->onChanged.listeners.Remove(handler);
    toggle->onChanged.listeners.Add(handler);
}

void ContextToggle::OnClickContext(bool isSelect) {
    if (isSelect || detectUnSelect) callBack(*this);
}

void ContextToggleGroup::AddContextElement(ContextElement& element) {
    if (auto* const added = element.Cast<ContextToggle>()) {
        added->toggle->SetGroup(toggleGroup);
        if (std::ranges::find(toggleElements, added, &Ref<ContextToggle>::Get) == toggleElements.end())
            toggleElements.emplace_back(added);
    }
    ContextList::AddContextElement(element);
}

void ContextToggleGroup::RemoveContextElement(ContextElement* element) {
    std::erase_if(toggleElements, [&](const auto& each) { return each.Get() == element; });
    ContextList::RemoveContextElement(element);
}

void ContextToggleGroup::ForgetChildren() {
    toggleElements.clear();
    ContextList::ForgetChildren();
}

int ContextToggleGroup::GetIntProperty() const {
    const auto on = std::ranges::find_if(toggleElements, [](const auto& each) { return each->GetBooleanProperty(); });
    return on == toggleElements.end() ? -1 : static_cast<int>(on - toggleElements.begin());
}

void ContextToggleGroup::AddListenerOnClick(ContextAction action) {
    for (const auto& each : toggleElements) each->AddListenerOnClick(action);
}

void ContextToggleGroup::RemoveAllListener() {
    for (const auto& each : toggleElements) each->RemoveAllListener();
}

DESCRIBE(ContextToggle, ContextCompositor, FIELDS(toggle, detectUnSelect))
DESCRIBE(ContextToggleGroup, ContextList, FIELDS(toggleGroup))

}
