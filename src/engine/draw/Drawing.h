#pragma once

#include <string_view>

#include "engine/base/Math.h"

namespace Engine {

class Texture;

// Pictures that are kept as SVG. Only content brings them: what comes from the web is PNG or JPEG.
struct Drawing {
    static bool Is(std::string_view data);
    // Paints it into the texture. Throws std::runtime_error when it is broken or doesn't tell its size.
    Drawing(std::string_view text, Texture& to);

    float density = 1;  // pixels for each of its units: small ones get more, to stay sharp in large windows
    Vector4 border;     // as its root tells it: data-border="left bottom right top"
};

}
