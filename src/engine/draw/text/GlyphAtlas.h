#pragma once

#include <memory>
#include <unordered_map>
#include <vector>

#include "engine/draw/Texture.h"
#include "engine/draw/text/Font.h"

namespace Engine {

// Keeps the letters of a font as they were drawn once, many on a texture.
class GlyphAtlas {
public:
    const Font::Glyph* Find(uint64_t key) const;
    // Stores the coverage of each pixel, row by row; place is that of the letter from its pen.
    const Font::Glyph& Add(uint64_t key, const uint8_t* coverage, int width, int height, int pitch, Vector2 place);
    // Starts anew if there are too many. Returns whether it has.
    bool Trim();

private:
    static constexpr int SIDE = 1024;
    static constexpr size_t MOST_PAGES = 8;

    std::unordered_map<uint64_t, Font::Glyph> glyphs;
    std::vector<std::unique_ptr<Texture>> pages;
    int x = SIDE, y = SIDE, rowHeight = 0;  // where there is room on the last page
};

}
