#pragma once

#include "engine/draw/Picture.h"

namespace ZaruDovido::Slot::HOC {  // wildfire

// What a wild looks like once it has burnt down over so many rows: hotter with each multiplier. After the one of the
// symbol itself, its kind has two sprites for each heat: that of a single row, and that of more.
Ref<Picture> FindFlame(int symbol, int rows, int multiplier);

}
