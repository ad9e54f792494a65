#pragma once

#include "core/text/StringTableUtils.h"
#include "views/Element.h"
#include "views/MetaContextElementUtils.h"

// The dropdowns of the club's forms. For a choice that isn't among them they show the first.
namespace Korvane {

inline void OfferChoices(Element dropdown, const List<std::string>& texts, int chosen = 0) {
    MetaContextElementUtils::SetDropdownStringOptions(dropdown, {texts.begin(), texts.end()});
    dropdown.SetInt(std::max(chosen, 0));
}

inline void OfferChoices(Element dropdown, const List<int>& numbers, std::string_view key, int chosen = 0) {
    List<std::string> texts;
    for (const int number : numbers) texts.push_back(StringTableUtils::GetGlobalText(key, {number}));
    OfferChoices(dropdown, texts, chosen);
}

}
