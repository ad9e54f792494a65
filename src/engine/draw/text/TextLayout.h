#pragma once

#include <string>
#include <string_view>
#include <vector>

#include "engine/draw/Painter.h"
#include "engine/draw/Picture.h"
#include "engine/draw/text/Font.h"

namespace Engine {

struct TextLook;

enum class HorizontalAlignment { Left, Center, Right, Justified };
enum class VerticalAlignment { Top, Middle, Bottom };
enum class TextOverflow { Overflow, Truncate, Ellipsis };
ENUM_NAMES(HorizontalAlignment, Left, Center, Right, Justified)
ENUM_NAMES(VerticalAlignment, Top, Middle, Bottom)
ENUM_NAMES(TextOverflow, Overflow, Truncate, Ellipsis)

// How a text looks before its tags change it. Sizes are in the units of its box.
struct TextStyle {
    RECORD(TextStyle)

    Ref<Font> font;  // the default one when there is none
    float size = 24;
    Color color;
    bool bold = false;
    bool italic = false;
    bool richText = true;  // reads tags
    bool wrapping = true;
    HorizontalAlignment horizontal = HorizontalAlignment::Left;
    VerticalAlignment vertical = VerticalAlignment::Top;
    TextOverflow overflow = TextOverflow::Overflow;
    float lineSpacing = 1;       // times the font's own
    float characterSpacing = 0;  // added between letters
    // The largest size from bestFitMin to bestFitMax at which all of it fits.
    bool bestFit = false;
    float bestFitMin = 10;
    float bestFitMax = 40;

    Color footColor{1, 1, 1, 1};  // tints the letters more and more towards their base line
    Color outlineColor{0, 0, 0, 1};
    float outlineWidth = 0;
    Color shadowColor{0, 0, 0, 0.5f};
    Vector2 shadowOffset;  // y upwards; none when zero

    bool operator==(const TextStyle&) const = default;
};

// What the tags of all texts name: <sprite name=Coin> a picture, <style=coin> the tags that it stands for.
class TextSheet : public Asset {
    OBJECT(TextSheet)

    Dictionary<std::string, Ref<Picture>> sprites;
    Dictionary<std::string, std::string> styles;  // opening tags, such as "<color=#FFD700><b>"

    // The one that all texts use; none at first.
    static inline Ref<TextSheet> current;
};

// A text set in lines, ready to be drawn again and again.
//
// The tags are <b> <i> <u> <s> <color=red> <color=#rrggbbaa> <alpha=#aa> <size=24> <size=+4> <size=80%> <sprite
// name=..> <style=..> <link=..> <align=..> <pos=..> <space=..> <voffset=..> <line-height=..> <cspace=..> <nobr>
// <noparse> <br>. All but the last two and sprites end with their closing tag. What is no tag shows as it stands.
class TextLayout {
public:
    // Sets the text in a box with its upper left corner at (0, 0) and y growing upwards, so that what shows has
    // negative y.
    void Set(std::string_view text, const TextStyle& style, Vector2 box);

    // The size that a text takes: on lines as long as it wants, or wrapped to a width.
    static Vector2 Measure(std::string_view text, const TextStyle& style, float width = 1e9f);

    // What the lines cover, and the size of letters that was chosen.
    Rect GetBounds() const { return bounds; }
    float GetFontSize() const { return fontSize; }
    int GetLineCount() const { return static_cast<int>(lines.size()); }
    bool IsTruncated() const { return truncated; }

    // Draws it sharp at any scale. The matrix leads from the box to the painter's pixels, the colour tints all of it.
    void Draw(Painter& painter, const Matrix& toPixels, Color tint = {}) const;

    // For input fields: the place of the caret before the letter at a byte of the text, and the byte nearest to a
    // place.
    Rect GetCaret(int byte) const;
    int FindByte(Vector2 place) const;
    // The id of the <link> at a place, empty where there is none.
    std::string FindLink(Vector2 place) const;

    TextLayout();
    ~TextLayout();
    TextLayout(TextLayout&&) noexcept;
    TextLayout& operator=(TextLayout&&) noexcept;

private:
    // A letter, an inline sprite or a gap.
    struct Item {
        char32_t letter = 0;
        int byte = 0;  // where it starts in the text
        int look = 0;
        Ref<Picture> picture;
        float x = 0, width = 0;
    };
    struct Line {
        size_t first = 0, end = 0;  // of the items
        float top = 0, baseline = 0, bottom = 0;
        float left = 0, width = 0;
    };

    void DrawAnew(Painter& painter, const Matrix& toPixels, Color tint) const;
    bool SetAt(float size, std::string_view text, Vector2 box);
    void BreakLines(float width);
    void EndLine(size_t end);
    void PlaceLines(Vector2 box);
    void CutOff(Vector2 box);
    const Font& FontOf(const TextLook& look) const;
    const Line& LineAt(float y) const;
    template <class V>
    void VisitItems(V&& visit) const;

    TextStyle style;
    std::vector<Item> items;
    std::vector<Line> lines;
    std::vector<TextLook> looks;
    std::vector<std::string> links;
    Rect bounds;
    float fontSize = 0;
    int textEnd = 0;
    bool truncated = false;
    bool breaksWords = false;
    // What it came to when it was last drawn. A text at rest is drawn from there.
    struct Drawn {
        Matrix toPixels;
        Color tint;
        int losses = -1;  // of letters, until then
        bool operator==(const Drawn&) const = default;
    };
    struct Shape {
        const Texture* texture;
        std::vector<Corner> corners;
        std::vector<int> triangles;
    };
    mutable Drawn drawn;
    mutable std::vector<Shape> shapes;
    mutable float drawnScale = 0;  // when last drawn: a text that grows or shrinks needn't be sharp in each frame
};

}
