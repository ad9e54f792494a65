#pragma once

#include "state/PassiveEventManager.h"
#include "views/Element.h"

namespace Korvane {

// Marks a button that sells a bonus with the sale or the multiplier that is on, if any: its "Sale Tag" or "Multiply
// Tag" counts down, and its faces show their "Text Event" in place of their "Text".
void ShowBonusEvent(const Element& button, const EventRef& event, std::initializer_list<std::string_view> faces);

}
