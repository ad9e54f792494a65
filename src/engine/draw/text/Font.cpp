/*
 * Turns letters into pictures on textures and measures them for layout. A letter comes from the
 * font itself, else from the emoji, else from a font that fontconfig finds, else it shows as
 * missing. GetGlyph shapes the FreeType outline by its look and keeps the result in the face's
 * atlas. Textures go in BeginFrame or with their face, and the count of losses then grows, so
 * whoever keeps a Glyph has to compare GetLosses before using it again.
 */
#include "engine/draw/text/Font.h"

#include <fontconfig/fontconfig.h>

#include "engine/draw/text/FreeType.h"
#include FT_GLYPH_H
#include FT_OUTLINE_H
#include FT_STROKER_H

#include <filesystem>
#include <map>
#include <stdexcept>

#include "engine/draw/text/Emoji.h"
#include "engine/draw/text/GlyphAtlas.h"
#include "engine/text/Utf8.h"

namespace Engine {

namespace {

int losses = 0;

// Has to stay below 512, as the key in GetGlyph leaves nine bits for the pixels.
constexpr int LARGEST = 400;  // pixels; larger letters are these, scaled
constexpr float EMOJI_WIDTH = 1.2f, EMOJI_ASCENT = 0.92f;
constexpr size_t MOST_EMOJI = 256;

// One picture per letter, whatever the size. A letter that couldn't be painted stays without
// width, so it isn't tried again until the map is cleared.
std::unordered_map<char32_t, Texture> emoji;

Font::Glyph GetEmoji(char32_t letter, int pixels) {
    const auto [found, isNew] = emoji.try_emplace(letter);
    Texture& texture = found->second;
    if (isNew) Emoji::Paint(letter, texture);
    if (texture.GetWidth() == 0) return {};
    const float size = static_cast<float>(pixels), width = size * EMOJI_WIDTH;
    return {&texture,
            {0, 0, 1, 1},
            {0, -size * EMOJI_ASCENT, width, width * texture.GetSize().y / texture.GetSize().x},
            true};
}

// The file of a font on this machine that has the letter; empty where there is none.
std::string FindFontFile(char32_t letter) {
    // Sorted once and kept for good, as the search is slow. The pattern only ranks fonts, so one
    // that can't be scaled may still come up; Face turns it down.
    static FcFontSet* const fonts = [] {
        FcPattern* const wanted = FcNameParse(reinterpret_cast<const FcChar8*>("Noto Sans:color=false:scalable=true"));
        FcConfigSubstitute(nullptr, wanted, FcMatchPattern);
        FcDefaultSubstitute(wanted);
        FcResult result;
        FcFontSet* const sorted = FcFontSort(nullptr, wanted, FcTrue, nullptr, &result);
        FcPatternDestroy(wanted);
        return sorted;
    }();
    for (int i = 0; fonts && i < fonts->nfont; ++i) {
        FcCharSet* letters = nullptr;
        FcChar8* file = nullptr;
        if (FcPatternGetCharSet(fonts->fonts[i], FC_CHARSET, 0, &letters) == FcResultMatch &&
            FcCharSetHasChar(letters, letter) &&
            FcPatternGetString(fonts->fonts[i], FC_FILE, 0, &file) == FcResultMatch)
            return reinterpret_cast<const char*>(file);
    }
    return {};
}

}

struct Font::Face {
    explicit Face(std::string_view data) : file(data) {
        // FreeType makes no copy and reads these bytes as long as the face lives, so it gets the
        // member's, not the caller's.
        Check(FT_New_Memory_Face(GetFreeType(), reinterpret_cast<const FT_Byte*>(file.data()),
                                 static_cast<FT_Long>(file.size()), 0, &face));
    }
    explicit Face(const std::filesystem::path& path) { Check(FT_New_Face(GetFreeType(), path.c_str(), 0, &face)); }
    ~Face() {
        std::erase(all, this);
        ++losses;
        FT_Done_Face(face);
    }

    // Called from the constructors. When it throws there, the destructor doesn't run, so the face
    // is released here, and only one that passed enters the list.
    void Check(FT_Error error) {
        if (error != 0 || !FT_IS_SCALABLE(face)) {
            if (face) FT_Done_Face(face);
            throw std::runtime_error("no font that can be read");
        }
        unit = 1 / static_cast<float>(face->units_per_EM);
        all.push_back(this);
    }

    static inline std::vector<Face*> all;

    std::string file;
    FT_Face face = nullptr;
    float unit = 0;
    GlyphAtlas atlas;
    std::unordered_map<char32_t, float> advances;
};

Font::Font() = default;
Font::~Font() = default;

void Font::Load(std::string_view data, Content&) { face = std::make_unique<Face>(data); }

// Textures of glyphs handed out before may be gone afterwards, so this belongs between frames, not
// inside one.
void Font::BeginFrame() {
    for (Face* const face : Face::all) losses += face->atlas.Trim();
    if (emoji.size() <= MOST_EMOJI) return;
    emoji.clear();
    ++losses;
}

int Font::GetLosses() { return losses; }

Font& Font::Default() {
    static Font plain, heavy;
    // The heavy face comes first: should it throw, plain.face is still empty and the next call
    // starts over.
    if (!plain.face) {
        const std::filesystem::path folder = "/usr/share/fonts/truetype/lato";
        heavy.face = std::make_unique<Face>(folder / "Lato-Heavy.ttf");
        plain.face = std::make_unique<Face>(folder / "Lato-Medium.ttf");
        plain.bold = &heavy;
    }
    return plain;
}

const Font& Font::GetFallback(char32_t letter) const {
    // A std::map never moves its fonts, so byLetter can point at them. A null there records that
    // no font was found, and the machine is searched once per letter.
    static std::map<std::string, Font> byFile;
    static std::unordered_map<char32_t, const Font*> byLetter;
    if (letter < ' ' || Has(letter)) return *this;
    const auto [found, isNew] = byLetter.try_emplace(letter);
    if (const std::string file = isNew ? FindFontFile(letter) : ""; !file.empty()) {
        Font& font = byFile[file];
        try {
            if (!font.face) font.face = std::make_unique<Face>(std::filesystem::path(file));
            if (font.Has(letter)) found->second = &font;
        } catch (const std::runtime_error&) {  // the letter shows as one that is missing
        }
    }
    return found->second ? *found->second : *this;
}

float Font::GetAscent() const { return static_cast<float>(face->face->ascender) * face->unit; }
float Font::GetDescent() const { return -static_cast<float>(face->face->descender) * face->unit; }
float Font::GetLineHeight() const { return static_cast<float>(face->face->height) * face->unit; }
bool Font::Has(char32_t letter) const { return FT_Get_Char_Index(face->face, letter) != 0; }
bool Font::IsEmoji(char32_t letter) const { return Emoji::Has(letter) && !Has(letter); }

float Font::GetAdvance(char32_t letter) const {
    // A new entry is 0, and modifiers and letters that fail to load keep that. A fallback has the
    // letter itself, so the call goes one font deep. With 2000 units to the em, an advance of 1200
    // becomes 0.6.
    const auto [place, isNew] = face->advances.try_emplace(letter);
    if (!isNew || IsModifier(letter)) return place->second;
    if (IsEmoji(letter)) place->second = EMOJI_WIDTH;
    else if (const Font& other = GetFallback(letter); &other != this) place->second = other.GetAdvance(letter);
    else if (FT_Load_Char(face->face, letter, FT_LOAD_NO_SCALE) == 0)
        place->second = static_cast<float>(face->face->glyph->metrics.horiAdvance) * face->unit;
    return place->second;
}

float Font::GetKerning(char32_t first, char32_t second) const {
    if (!FT_HAS_KERNING(face->face)) return 0;
    FT_Vector kerning{};
    FT_Get_Kerning(face->face, FT_Get_Char_Index(face->face, first), FT_Get_Char_Index(face->face, second),
                   FT_KERNING_UNSCALED, &kerning);
    return static_cast<float>(kerning.x) * face->unit;
}

Font::Glyph Font::GetGlyph(char32_t letter, Look look) const {
    if (IsModifier(letter)) return {};
    if (IsEmoji(letter)) return look.outline > 0 ? Glyph() : GetEmoji(letter, look.pixels);
    if (const Font& other = letter > 0x7F ? GetFallback(letter) : *this; &other != this)
        return other.GetGlyph(letter, look);
    // At 800 pixels the scale is 2: the letter is drawn at 400 with half the outline, then its
    // place is doubled.
    if (look.pixels > LARGEST) {
        const float scale = static_cast<float>(look.pixels) / LARGEST;
        look.outline = static_cast<int>(static_cast<float>(look.outline) / scale);
        look.pixels = LARGEST;
        Glyph glyph = GetGlyph(letter, look);
        glyph.place = {glyph.place.x * scale, glyph.place.y * scale, glyph.place.width * scale,
                       glyph.place.height * scale};
        return glyph;
    }
    look.pixels = std::max(look.pixels, 1);
    look.outline = std::clamp(look.outline, 0, 255);
    // The letter takes bits 0 to 20, the pixels nine more, the quarter two, the outline eight,
    // bold and italic one each. The limits above keep pixels and outline in their bits; the
    // quarter has to arrive as 0 to 3.
    const uint64_t key = uint64_t{letter} | uint64_t(look.pixels) << 21 | uint64_t(look.quarter) << 30 |
                         uint64_t(look.outline) << 32 | uint64_t{look.bold} << 40 | uint64_t{look.italic} << 41;
    if (const Glyph* known = face->atlas.Find(key)) return *known;

    // Stores an empty glyph, so that Find answers the next time and the letter isn't tried again.
    const auto none = [&] { return face->atlas.Add(key, nullptr, 0, 0, 0, {}); };
    // Hinted in height alone: lines stay crisp, and letters as wide and as far apart as they were designed.
    if (FT_Set_Pixel_Sizes(face->face, 0, look.pixels) != 0 ||
        FT_Load_Char(face->face, letter, FT_LOAD_TARGET_LIGHT | FT_LOAD_NO_BITMAP) != 0)
        return none();
    FT_GlyphSlot slot = face->face->glyph;
    if (slot->format != FT_GLYPH_FORMAT_OUTLINE) return none();
    // Outlines count in 64ths of a pixel, so at 24 pixels this is 64, one whole pixel.
    if (look.bold) FT_Outline_Embolden(&slot->outline, look.pixels * 64 / 24);
    if (look.italic) {
        // In 16.16 fixed point 0x3800 is 0.21875: a point 16 pixels up moves 3.5 to the right.
        const FT_Matrix slant{0x10000, 0x3800, 0, 0x10000};
        FT_Outline_Transform(&slot->outline, &slant);
    }
    FT_Outline_Translate(&slot->outline, look.quarter * 16, 0);

    FT_Glyph glyph = nullptr;
    if (FT_Get_Glyph(slot, &glyph) != 0) return none();
    if (look.outline > 0) {
        FT_Stroker stroker = nullptr;
        FT_Stroker_New(GetFreeType(), &stroker);
        FT_Stroker_Set(stroker, look.outline * 16, FT_STROKER_LINECAP_ROUND, FT_STROKER_LINEJOIN_ROUND, 0);
        // Keeps the outer border alone, which fills as the whole letter, grown. This call and
        // FT_Glyph_To_Bitmap free the glyph they replace, so one FT_Done_Glyph at the end is
        // enough.
        FT_Glyph_StrokeBorder(&glyph, stroker, false, true);
        FT_Stroker_Done(stroker);
    }
    Glyph made;
    if (FT_Glyph_To_Bitmap(&glyph, FT_RENDER_MODE_NORMAL, nullptr, true) == 0) {
        const auto* const bitmap = reinterpret_cast<FT_BitmapGlyph>(glyph);
        made = face->atlas.Add(key, bitmap->bitmap.buffer, static_cast<int>(bitmap->bitmap.width),
                               static_cast<int>(bitmap->bitmap.rows), bitmap->bitmap.pitch,
                               {static_cast<float>(bitmap->left), static_cast<float>(-bitmap->top)});
    }
    FT_Done_Glyph(glyph);
    return made;
}

DESCRIBE(Font, Asset, FIELDS(bold))

}
