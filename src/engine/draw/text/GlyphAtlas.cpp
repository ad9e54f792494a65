/*
 * Packs bitmaps in rows, left to right and downwards, onto pages of one size, and remembers by key
 * where each one lies. Callers ask Find first, since Add takes new room even for a key it knows.
 * Glyphs point at the pages, so Trim drops both together.
 */
#include "engine/draw/text/GlyphAtlas.h"

namespace Engine {

const Font::Glyph* GlyphAtlas::Find(uint64_t key) const {
    const auto found = glyphs.find(key);
    return found == glyphs.end() ? nullptr : &found->second;
}

const Font::Glyph& GlyphAtlas::Add(uint64_t key, const uint8_t* coverage, int width, int height, int pitch,
                                   Vector2 place) {
    Font::Glyph& glyph = glyphs[key];
    // The entry stays without a texture, so Find still knows the key.
    if (width <= 0 || height <= 0 || width + 2 > SIDE || height + 2 > SIDE) return glyph;
    // A pixel of nothing on each side keeps neighbours apart when they are drawn scaled.
    if (x + width + 2 > SIDE) {
        x = 0;
        y += rowHeight;
        rowHeight = 0;
    }
    // On an empty atlas y is at least SIDE, so the first letter comes through here and makes the
    // first page.
    if (y + height + 2 > SIDE) {
        pages.push_back(std::make_unique<Texture>(SIDE, SIDE));
        x = y = rowHeight = 0;
    }
    Texture& page = *pages.back();
    static std::vector<Pixel> pixels;
    pixels.clear();
    for (int row = 0; row < height; ++row, coverage += pitch)
        for (int column = 0; column < width; ++column) pixels.push_back(coverage[column] * Pixel{0x01010101});
    page.Complete({x + 1, y + 1, x + 1 + width, y + 1 + height}, pixels);

    const auto fraction = [](int pixels) { return static_cast<float>(pixels) / SIDE; };
    glyph.texture = &page;
    glyph.uv = {fraction(x), fraction(y), fraction(width + 2), fraction(height + 2)};
    glyph.place = {place.x - 1, place.y - 1, static_cast<float>(width + 2), static_cast<float>(height + 2)};
    x += width + 2;
    rowHeight = std::max(rowHeight, height + 2);
    return glyph;
}

bool GlyphAtlas::Trim() {
    if (pages.size() <= MOST_PAGES) return false;
    glyphs.clear();
    pages.clear();
    x = y = SIDE;
    return true;
}

}
