#pragma once

#include <memory>

#include "engine/content/Asset.h"

namespace Engine {

class Texture;

// Letters, from a TrueType or OpenType file.
class Font : public Asset {
    OBJECT(Font)

    Font();
    ~Font() override;

    void Load(std::string_view data, Content& content) override;

    // The one that texts have when they name none.
    static Font& Default();

    // Measures of a font of size 1.
    float GetAscent() const;
    float GetDescent() const;  // below the base line, positive
    float GetLineHeight() const;
    float GetAdvance(char32_t letter, char32_t next = 0) const;

    enum Style : uint8_t { Plain = 0, Bold = 1, Italic = 2 };

    // A letter as it is drawn at a size in pixels.
    struct Glyph {
        const Texture* texture = nullptr;  // none for a space
        Rect uv;
        Rect place;  // in pixels from the pen on the base line, y downwards
    };
    // The part of a pixel that the pen stands right of a whole one, in quarters, is drawn into the letter.
    const Glyph& GetGlyph(char32_t letter, int pixels, Style style, int quarter);

private:
    struct Face;
    std::unique_ptr<Face> face;
};

}
