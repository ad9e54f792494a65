#pragma once

#include <span>

#include "ui/context/ContextElement.h"

namespace RedoDoror {

enum class ContextSearchingType {
    ChildrenSearch,
    ChildrenDeepSearch,  // all below the element
    FullNameSearch,      // by a path, see ContextElement::FindWithFullName
    SelfContext,         // the element itself, whatever the name
};
ENUM_NAMES(ContextSearchingType, ChildrenSearch, ChildrenDeepSearch, FullNameSearch, SelfContext)

// For any element, or none: what an element can't do is left out.
namespace ContextUtils {

ContextElement* FindElement(ContextElement* parentElement, std::string_view elementName,
                            ContextSearchingType searchingType);

void SetText(ContextElement* element, const std::string& text);
// The text of that key as it is stored.
void SetGlobalText(ContextElement* element, std::string_view key);
// The text of that key with the arguments in it.
void SetGlobalText(ContextElement* element, std::string_view key, std::span<const Value> args);
void SetContentText(ContextElement* element, std::string_view key, std::span<const Value> args);

}

}
