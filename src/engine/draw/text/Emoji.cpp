/*
 * Finds the pictures of emoji in a colour font and copies them into textures. HarfBuzz turns text
 * into glyph numbers and FreeType loads the picture of one. Join packs the glyph of several
 * letters into a single char32_t, which Has and Paint then take like any other letter. When there
 * is no font or no picture, the answer is 0 or false.
 */
#include "engine/draw/text/Emoji.h"

#include <harfbuzz/hb.h>

#include "engine/draw/Texture.h"
#include "engine/draw/text/FreeType.h"
#include "engine/text/Utf8.h"

namespace Engine::Emoji {

namespace {

constexpr char32_t FIRST = 0x2190;           // the font also has digits and signs, which are text
// The last Unicode character is 0x10FFFF, so the two kinds can't meet: glyph 5 becomes 0x110005.
constexpr char32_t FIRST_JOINED = 0x110000;  // from here on a letter is the number of a picture in the font
constexpr const char* FONT_FILE = "/usr/share/fonts/truetype/noto/NotoColorEmoji.ttf";

// None on a machine without the font.
FT_Face GetFace() {
    static const FT_Face face = [] {
        FT_Face opened = nullptr;
        // Pictures in such a font come in fixed sizes, so one has to be selected before a glyph is
        // loaded.
        if (FT_New_Face(GetFreeType(), FONT_FILE, 0, &opened) == 0) FT_Select_Size(opened, 0);
        return opened;
    }();
    return face;
}

// As the font shows the text, after it has joined the letters that make one picture together.
std::vector<unsigned> FindGlyphs(std::string_view text) {
    static hb_font_t* const font = hb_font_create(hb_face_create(hb_blob_create_from_file(FONT_FILE), 0));
    const std::unique_ptr<hb_buffer_t, decltype(&hb_buffer_destroy)> buffer(hb_buffer_create(), hb_buffer_destroy);
    hb_buffer_add_utf8(buffer.get(), text.data(), static_cast<int>(text.size()), 0, -1);
    hb_buffer_guess_segment_properties(buffer.get());
    // Otherwise invisible letters such as variation selectors would leave glyphs of their own, and
    // Join would count more than one.
    hb_buffer_set_flags(buffer.get(), HB_BUFFER_FLAG_REMOVE_DEFAULT_IGNORABLES);
    hb_shape(font, buffer.get(), nullptr, 0);
    unsigned count = 0;
    const hb_glyph_info_t* const infos = hb_buffer_get_glyph_infos(buffer.get(), &count);
    std::vector<unsigned> glyphs;
    // After shaping, codepoint holds the number of the glyph and no longer the letter.
    for (unsigned i = 0; i < count; ++i) glyphs.push_back(infos[i].codepoint);
    return glyphs;
}

bool PaintGlyph(unsigned glyph, Texture& to) {
    if (glyph == 0 || !GetFace() || FT_Load_Glyph(GetFace(), glyph, FT_LOAD_COLOR) != 0) return false;
    const FT_Bitmap& bitmap = GetFace()->glyph->bitmap;
    // The texture is resized only after this, so a glyph without a colour picture leaves it as it
    // was.
    if (bitmap.pixel_mode != FT_PIXEL_MODE_BGRA) return false;
    to.Resize(static_cast<int>(bitmap.width), static_cast<int>(bitmap.rows));
    Pixel* out = to.EditPixels().data();
    // Rows start pitch bytes apart, which can be more than their pixels fill. Blue, green, red and
    // alpha of 1, 2, 3 and 255 become 0xFF010203, with red lowest. Alpha is made a Pixel first, as
    // shifted as an int it would overflow.
    for (unsigned row = 0; row < bitmap.rows; ++row)
        for (const uint8_t* in = bitmap.buffer + row * bitmap.pitch, *end = in + 4 * bitmap.width; in != end; in += 4)
            *out++ = in[2] | in[1] << 8 | in[0] << 16 | Pixel{in[3]} << 24;
    return true;
}

unsigned FindGlyph(char32_t letter) {
    if (letter >= FIRST_JOINED) return letter - FIRST_JOINED;
    return letter >= FIRST && GetFace() ? FT_Get_Char_Index(GetFace(), letter) : 0;
}

}

bool Has(char32_t letter) { return FindGlyph(letter) != 0; }

char32_t Join(std::string_view letters) {
    const std::vector<unsigned> glyphs = FindGlyphs(letters);
    if (!GetFace() || glyphs.size() != 1 || glyphs[0] == 0) return 0;
    size_t next = 0;
    // If the only glyph is the one that the first letter has by itself, nothing was joined and
    // that letter will do.
    const bool isPlain = glyphs[0] == FT_Get_Char_Index(GetFace(), ReadUtf8(letters, next));
    return isPlain ? 0 : FIRST_JOINED + glyphs[0];
}

bool Paint(char32_t letter, Texture& to) { return PaintGlyph(FindGlyph(letter), to); }

bool Paint(std::string_view text, Texture& to) {
    const std::vector<unsigned> glyphs = FindGlyphs(text);
    // Only the first glyph is painted, even if the text makes several.
    return !glyphs.empty() && PaintGlyph(glyphs.front(), to);
}

}
