/*
 * Keeps child elements in an ordered map under the names they had when they were added. The scan
 * in ContextElement fills it, and searches, access by index and the log text read from it. Entries
 * can be empty, so whoever walks the map has to check each one.
 */
#include "ui/context/ContextCompositor.h"

#include <fmt/format.h>

#include "core/settings/ApplicationSettings.h"
#include "engine/base/Log.h"

namespace RedoDoror {

void ContextCompositor::AddContextElement(ContextElement& element) {
    SetParent(element, this);
    Ref<ContextElement>& place = elementDic[element.ContextName()];
    // Later scans add the same element again, which is no reason to warn.
    if (place && place != &element && ApplicationSettings::LogSystem())
        Log::Warning("[Context] Could not be added {} element in {} because already added", element.ContextName(),
                     ContextName());
    place = &element;
}

void ContextCompositor::RemoveContextElement(ContextElement* element) {
    if (!element) return;
    SetParent(*element, nullptr);
    // The name belongs to the scene object, so it is needed before that is destroyed.
    elementDic.Remove(element->ContextName());
    element->DestroyElement();
}

ContextElement* ContextCompositor::Find(std::string_view name, bool deepSearch) {
    if (!deepSearch) {
        const auto* const found = elementDic.Find(name);
        return found ? found->Get() : nullptr;
    }
    // With children A and X, and another X below A, the search for X returns the one below A.
    for (const auto& [key, element] : elementDic) {
        if (!element) continue;
        if (key == name) return element;
        if (ContextElement* const found = element->Find(name, true)) return found;
    }
    return nullptr;
}

// The index counts empty entries too, as ChildCount does, so null can come back for a valid one.
// GetChildren leaves them out.
ContextElement* ContextCompositor::GetChildElement(int index) const {
    return index >= 0 && index < ChildCount() ? (elementDic.begin() + index)->second.Get() : nullptr;
}

std::vector<ContextElement*> ContextCompositor::GetChildren() const {
    std::vector<ContextElement*> children;
    for (const auto& [key, element] : elementDic)
        if (element) children.push_back(element);
    return children;
}

std::string ContextCompositor::ToString() const {
    std::string text;
    for (const ContextElement* const child : GetChildren())
        text += fmt::format("{}\"{}\":{}", text.empty() ? "" : ",", child->ContextName(), child->ToString());
    return "{" + text + "}";
}

DESCRIBE(ContextCompositor, ContextElement, FIELDS(isRoot, isLeaf))

}
