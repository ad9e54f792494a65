/*
 * Keeps child elements in the order in which they were added, whatever their names. Repeated scans
 * leave known elements in place and append new ones at the end; a forced update clears the list
 * first, so that it follows the scene objects again.
 */
#include "ui/context/ContextList.h"

#include <fmt/format.h>

#include <algorithm>

namespace RedoDoror {

void ContextList::AddContextElement(ContextElement& element) {
    SetParent(element, this);
    // Compares the elements themselves, not their names, so two rows called "Row" both stay.
    if (std::ranges::find(elementList, &element, &Ref<ContextElement>::Get) == elementList.end())
        elementList.emplace_back(&element);
}

void ContextList::RemoveContextElement(ContextElement* element) {
    if (!element) return;
    SetParent(*element, nullptr);
    // Those behind it move up: index 2 becomes 1.
    std::erase_if(elementList, [&](const auto& each) { return each.Get() == element; });
    element->DestroyElement();
}

ContextElement* ContextList::Find(std::string_view name, bool deepSearch) {
    for (const auto& element : elementList) {
        if (!element) continue;
        // The first of several with the same name wins; the others are reached by index or
        // GetChildren.
        if (element->ContextName() == name) return element;
        if (ContextElement* const found = deepSearch ? element->Find(name, true) : nullptr) return found;
    }
    return nullptr;
}

ContextElement* ContextList::GetChildElement(int index) const {
    return index >= 0 && index < ChildCount() ? elementList[index].Get() : nullptr;
}

std::vector<ContextElement*> ContextList::GetChildren() const {
    std::vector<ContextElement*> children;
    for (const auto& element : elementList)
        if (element) children.push_back(element);
    return children;
}

std::string ContextList::ToString() const {
    std::string text;
    // Names may repeat, so each child has braces of its own: [{"Row":{}},{"Row":{}}] for two empty
    // compositors.
    for (const ContextElement* const child : GetChildren())
        text += fmt::format("{}{{\"{}\":{}}}", text.empty() ? "" : ",", child->ContextName(), child->ToString());
    return "[" + text + "]";
}

DESCRIBE(ContextList, ContextElement, FIELDS(isRoot))

}
