#pragma once

#include "views/Element.h"

namespace Korvane {

inline constexpr const char* COLLECTING_BUNDLE = "mgcollecting0";

// The star, the picture and perhaps the number of a piece, in a "Scratcher Item" that this makes.
Element MakePiece(const Element& area, Blackboard* piece, int count = 0);
void ShowChest(const Element& picture, int packId);

}
