/*
 * Finds elements and sets their texts without making the caller check for null. What FindElement
 * returns, even null, can go straight into the setters, which do nothing unless the element offers
 * IContextText. Nothing here calls UpdateContext, so the tree has to be up to date before a
 * search.
 */
#include "ui/context/ContextUtils.h"

#include "core/text/StringTableUtils.h"
#include "ui/context/ContextProperties.h"

namespace RedoDoror::ContextUtils {

namespace {

IContextText* AsText(ContextElement* element) { return element ? element->Cast<IContextText>() : nullptr; }

}

ContextElement* FindElement(ContextElement* parentElement, std::string_view elementName,
                            ContextSearchingType searchingType) {
    if (!parentElement) return nullptr;
    // Only the search by full name splits at '/'; the other two compare the name as a whole.
    switch (searchingType) {
    case ContextSearchingType::ChildrenSearch: return parentElement->Find(elementName, false);
    case ContextSearchingType::ChildrenDeepSearch: return parentElement->Find(elementName, true);
    case ContextSearchingType::FullNameSearch: return parentElement->FindWithFullName(elementName);
    case ContextSearchingType::SelfContext: return parentElement;
    }
    return nullptr;
}

void SetText(ContextElement* element, const std::string& text) {
    if (IContextText* const shown = AsText(element)) shown->SetText(text);
}

void SetGlobalText(ContextElement* element, std::string_view key) {
    // The string table is asked only when there is something to show the text.
    if (IContextText* const shown = AsText(element)) shown->SetText(StringTableUtils::GetGlobalText(key));
}

void SetGlobalText(ContextElement* element, std::string_view key, std::span<const Value> args) {
    if (IContextText* const shown = AsText(element)) shown->SetText(StringTableUtils::GetGlobalText(key, args));
}

void SetContentText(ContextElement* element, std::string_view key, std::span<const Value> args) {
    if (IContextText* const shown = AsText(element))
        shown->SetText(StringTableUtils::GetString(StringTableType::Content, key, args));
}

}
