#pragma once

#include <array>

#include "engine/draw/Painter.h"

namespace Engine {

// Strips a pixel wide along the slanted outer edges of triangles, fading outwards, which make the edges smooth. They
// are good until the next call.
std::span<const std::array<Corner, 4>> FindOuterEdges(std::span<const Corner> corners, std::span<const int> triangles);

}
