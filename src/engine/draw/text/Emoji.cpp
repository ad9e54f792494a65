#include "engine/draw/text/Emoji.h"

#include "engine/draw/Texture.h"
#include "engine/draw/text/FreeType.h"
#include "engine/text/Utf8.h"

namespace Engine::Emoji {

namespace {

constexpr char32_t FIRST = 0x2190;  // the font also has digits and signs, which are text

// None on a machine without the font.
FT_Face GetFace() {
    static const FT_Face face = [] {
        FT_Face opened = nullptr;
        if (FT_New_Face(GetFreeType(), "/usr/share/fonts/truetype/noto/NotoColorEmoji.ttf", 0, &opened) == 0)
            FT_Select_Size(opened, 0);
        return opened;
    }();
    return face;
}

}

bool Has(char32_t letter) { return letter >= FIRST && GetFace() && FT_Get_Char_Index(GetFace(), letter) != 0; }

bool IsModifier(char32_t letter) {
    return letter == 0x200D || (letter >= 0xFE00 && letter <= 0xFE0F) || (letter >= 0x1F3FB && letter <= 0x1F3FF);
}

bool Paint(char32_t letter, Texture& to) {
    if (!Has(letter) || FT_Load_Char(GetFace(), letter, FT_LOAD_COLOR) != 0) return false;
    const FT_Bitmap& bitmap = GetFace()->glyph->bitmap;
    if (bitmap.pixel_mode != FT_PIXEL_MODE_BGRA) return false;
    to.Resize(static_cast<int>(bitmap.width), static_cast<int>(bitmap.rows));
    Pixel* out = to.EditPixels().data();
    for (unsigned row = 0; row < bitmap.rows; ++row)
        for (const uint8_t* in = bitmap.buffer + row * bitmap.pitch, *end = in + 4 * bitmap.width; in != end; in += 4)
            *out++ = in[2] | in[1] << 8 | in[0] << 16 | Pixel{in[3]} << 24;
    return true;
}

bool Paint(std::string_view text, Texture& to) {
    size_t at = 0;
    return !text.empty() && Paint(ReadUtf8(text, at), to);
}

}
