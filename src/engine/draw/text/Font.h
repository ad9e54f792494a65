#pragma once

#include <memory>

#include "engine/content/Asset.h"

namespace Engine {

class Texture;

// Letters, from a TrueType or OpenType file. Those that it lacks are emoji, or come from another font of the machine.
class Font : public Asset {
    OBJECT(Font)

    Font();
    ~Font() override;

    void Load(std::string_view data, Content& content) override;

    // The one for texts that name none. It comes with the system's packages.
    static Font& Default();

    Ref<Font> bold;  // another font for bold letters; without one they are thickened

    // Measures of a font of size 1.
    float GetAscent() const;
    float GetDescent() const;  // below the base line, positive
    float GetLineHeight() const;
    float GetAdvance(char32_t letter) const;
    float GetKerning(char32_t first, char32_t second) const;
    bool Has(char32_t letter) const;

    // How a letter is drawn.
    struct Look {
        int pixels = 16;  // the size
        int quarter = 0;  // how far the pen stands right of a whole pixel, in quarters
        int outline = 0;  // the letter grown by that many quarters of a pixel
        bool bold = false;
        bool italic = false;
    };
    struct Glyph {
        const Texture* texture = nullptr;  // none for what leaves no trace, such as a space
        Rect uv;
        Rect place;  // in pixels from the pen on the base line, y downwards
        bool isColored = false;
    };
    // It can be drawn until letters are lost.
    Glyph GetGlyph(char32_t letter, Look look) const;

    // Lets fonts lose their letters when they have come to be too many.
    static void BeginFrame();
    // Grows whenever letters are lost.
    static int GetLosses();

private:
    bool IsEmoji(char32_t letter) const;
    // Itself where it has the letter, or no font does.
    const Font& GetFallback(char32_t letter) const;

    struct Face;
    std::unique_ptr<Face> face;
};

}
