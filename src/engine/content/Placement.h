#pragma once

#include "engine/content/Content.h"

namespace Engine {

// Turns the short words for the room of a scene object on a canvas into its Rectangle and its LayoutSize, before all
// its other components:
//
//     "anchor": "TopRight", "offset": [-20, -20], "size": [64, 64]
//     "inset": [24, 80, 24, 24]
//     "grow": [1, 0]
void WritePlacementOut(Json& object, Content& content);

}
