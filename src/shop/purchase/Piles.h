#pragma once

#include "views/Element.h"

namespace Korvane::Shopping {

// Puts a pile of coins or gems into the area: the dearer its product, the larger.
void ShowPile(Element area, bool isGems, double price);

}
