#pragma once

#include <ft2build.h>
#include FT_FREETYPE_H

#include <stdexcept>

namespace Engine {

// The library that reads fonts, for the frames' own thread.
inline FT_Library GetFreeType() {
    static const FT_Library library = [] {
        FT_Library made = nullptr;
        if (FT_Init_FreeType(&made) != 0) throw std::runtime_error("no letters can be drawn here");
        return made;
    }();
    return library;
}

}
