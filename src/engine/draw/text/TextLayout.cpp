/*
 * Breaks tagged text into lines inside a box, draws it, and finds carets, bytes and links in it.
 * SetAt turns the text into items with widths, BreakLines and EndLine make lines of them, CutOff
 * drops what doesn't fit, and PlaceLines aligns the rest; each step needs the results of the one
 * before. Items hold an x within their line, and lines count downwards from the box's top, while
 * drawing and the places passed in count upwards, hence the minus signs. Draw keeps its shapes for
 * as long as nothing changes.
 */
#include "engine/draw/text/TextLayout.h"

#include "engine/draw/Quads.h"
#include "engine/draw/text/TextTags.h"

namespace Engine {

TextLayout::TextLayout() = default;
TextLayout::~TextLayout() = default;
TextLayout::TextLayout(TextLayout&&) noexcept = default;
TextLayout& TextLayout::operator=(TextLayout&&) noexcept = default;

namespace {

constexpr char32_t ZERO_WIDTH_SPACE = 0x200B, ELLIPSIS = 0x2026;

bool IsSpace(char32_t letter) { return letter == ' ' || letter == '\t' || letter == ZERO_WIDTH_SPACE; }
// Scripts without spaces, which break between any two letters.
bool IsIdeograph(char32_t letter) {
    return letter >= 0x2E80 && letter <= 0xFFDC && !(letter >= 0xD800 && letter < 0xF900);
}

// Slack for rounding, so that a line exactly as wide as its box is neither broken nor cut.
constexpr float NEARLY = 0.01f;
constexpr float CAPITAL_HEIGHT = 0.72f;  // in a font of size 1

}

const Font& TextLayout::FontOf(const TextLook& look) const {
    const Font& plain = style.font ? *style.font : Font::Default();
    return look.bold && plain.bold ? *plain.bold : plain;
}

void TextLayout::Set(std::string_view text, const TextStyle& wanted, Vector2 box) {
    style = wanted;
    if (!style.bestFit) {
        SetAt(style.size, text, box);
        return;
    }
    // The largest whole step that fits; the smallest when none does.
    int low = 0, high = std::max(0, static_cast<int>(style.bestFitMax - style.bestFitMin));
    // Halves the range, taking it that whatever fits also fits when smaller. From 10 to 14 it
    // tries 12, which fits, then 13, which doesn't, and ends at 12. Without the + 1, low could
    // stay where it is and the loop would never end.
    while (low < high) {
        const int middle = (low + high + 1) / 2;
        if (SetAt(style.bestFitMin + static_cast<float>(middle), text, box)) low = middle;
        else high = middle - 1;
    }
    // The last size tried may be one that failed, so the chosen one is laid out again.
    SetAt(style.bestFitMin + static_cast<float>(low), text, box);
}

Vector2 TextLayout::Measure(std::string_view text, const TextStyle& style, float width) {
    TextLayout layout;
    layout.style = style;
    // The box has no height, so any other overflow would cut the text down to its first line.
    layout.style.overflow = TextOverflow::Overflow;
    layout.SetAt(style.size, text, {width, 0});
    // Not the width of its bounds: in the middle of an endless box, floats are too coarse for that.
    return {std::ranges::max(layout.lines, {}, &Line::width).width, layout.bounds.Size().y};
}

// Whether all of it fits into the box.
bool TextLayout::SetAt(float size, std::string_view text, Vector2 box) {
    // Makes the next Draw see a change, so it can't replay shapes of the former layout.
    drawn = {};
    fontSize = size;
    textEnd = static_cast<int>(text.size());
    TaggedText tagged = ReadTags(text,
                                 {.size = size,
                                  .color = style.color,
                                  .bold = style.bold,
                                  .italic = style.italic,
                                  .spacing = style.characterSpacing,
                                  .alignment = style.horizontal},
                                 style.richText);
    looks = std::move(tagged.looks);
    links = std::move(tagged.links);
    items.clear();
    items.reserve(tagged.letters.size());
    for (size_t i = 0; i < tagged.letters.size(); ++i) {
        const TaggedText::Letter& letter = tagged.letters[i];
        const TextLook& look = looks[letter.look];
        Item item{letter.letter, letter.byte, letter.look, letter.picture};
        if (letter.picture) {
            const Vector2 pixels = letter.picture->GetSize();
            // As high as the letters: 64 by 32 pixels at size 20 become 40 wide.
            item.width = pixels.y > 0 ? look.size * pixels.x / pixels.y : 0;
        } else if (letter.letter == 0) {
            item.width = letter.gap;
            if (letter.gapFromLeft) item.x = -1;  // BreakLines knows how far it is
        } else if (letter.letter != '\n' && letter.letter != ZERO_WIDTH_SPACE) {
            const Font& font = FontOf(look);
            item.width = font.GetAdvance(letter.letter) * look.size + look.spacing;
            // Kerning goes into the width of the first letter of a pair, and only within one look,
            // as the next look may have another font.
            if (i + 1 < tagged.letters.size() && tagged.letters[i + 1].look == letter.look)
                item.width += font.GetKerning(letter.letter, tagged.letters[i + 1].letter) * look.size;
        }
        items.push_back(item);
    }
    truncated = false;
    BreakLines(style.wrapping ? box.x : 1e9f);
    const float height = lines.back().bottom;
    float width = 0;
    for (const Line& line : lines) width = std::max(width, line.width);
    // A word broken in two counts as not fitting, so best fit goes on to smaller sizes until words
    // stay whole.
    const bool fits = height <= box.y + NEARLY && width <= box.x + NEARLY && !breaksWords;
    if (style.overflow != TextOverflow::Overflow && !fits) CutOff(box);
    PlaceLines(box);
    return fits;
}

// Fills each line as far as it goes. Chance is the item after the last place to break; when an
// item sticks out, the line ends there and the loop goes back to it. With letters 10 wide and a
// width of 50, the e of "ab cdef" sticks out, so the second line starts again at c.
void TextLayout::BreakLines(float width) {
    lines.clear();
    lines.emplace_back();
    breaksWords = false;
    float x = 0;
    size_t chance = 0;  // where the line can end
    for (size_t i = 0; i < items.size(); ++i) {
        Item& item = items[i];
        // A gap measured from the left, marked by an x of -1, fills up to its mark: for 100 with
        // the pen at 30 it is 70 wide, and 0 once the pen is past it.
        if (item.letter == 0 && !item.picture && item.x < 0) item.width = std::max(0.0f, item.width - x);
        const size_t first = lines.back().first;
        // A line takes at least one item, or a box narrower than a letter would never be done.
        // Spaces and line feeds may hang over the edge, so they don't wrap to a new line.
        if (x + item.width > width + NEARLY && i > first && !IsSpace(item.letter) && item.letter != '\n') {
            const bool insideWord = chance <= first;
            breaksWords |= insideWord;
            const size_t next = insideWord ? i : chance;
            EndLine(next);
            i = next - 1;
            x = 0;
            chance = next;
            continue;
        }
        item.x = x;
        x += item.width;
        const char32_t letter = item.letter;
        if (letter == '\n') {
            EndLine(i + 1);
            x = 0;
            chance = i + 1;
        } else if (!looks[item.look].unbroken && (IsSpace(letter) || letter == '-' || IsIdeograph(letter))) {
            chance = i + 1;
        }
    }
    // EndLine also begins a next line, which is one too many here. One line remains even for an
    // empty text, and lines.back() elsewhere counts on it.
    EndLine(items.size());
    lines.pop_back();
}

// Measures the line that ends there and begins the next one.
void TextLayout::EndLine(size_t end) {
    Line& line = lines.back();
    line.end = end;
    float ascent = 0, descent = 0, fixed = 0;
    const auto grow = [&](const TextLook& look) {
        const Font& font = FontOf(look);
        // What the font wants between lines goes above and below in equal parts.
        const float gap = (font.GetLineHeight() - font.GetAscent() - font.GetDescent()) / 2;
        ascent = std::max(ascent, (font.GetAscent() + gap) * look.size);
        descent = std::max(descent, (font.GetDescent() + gap) * look.size);
        fixed = std::max(fixed, look.lineHeight);
    };
    int look = -1;
    for (size_t i = line.first; i < end; ++i) {
        if (items[i].look != look) grow(looks[look = items[i].look]);
        // Spaces at the end don't widen the line, so they count neither for fitting nor for
        // alignment.
        if (!IsSpace(items[i].letter) && items[i].letter != '\n') line.width = items[i].x + items[i].width;
    }
    // An empty line is as high as the line feed before it, and an empty text as its first look.
    if (look < 0) grow(line.first > 0 ? looks[items[line.first - 1].look] : looks[0]);
    const float height = fixed > 0 ? fixed : (ascent + descent) * style.lineSpacing;
    // More room between lines goes above all but the first one.
    const float added = height - ascent - descent;
    line.baseline = line.top + ascent + (lines.size() > 1 ? added : 0);
    line.bottom = line.baseline + descent;
    // The reference to the line may dangle after this, as the vector can move its lines.
    lines.push_back({.first = end, .top = line.bottom});
}

// Drops the lines that don't fit, and ends the last one that does with an ellipsis if that is wanted.
void TextLayout::CutOff(Vector2 box) {
    // The first line stays even where the box is too low for it.
    size_t fitting = 1;
    while (fitting < lines.size() && lines[fitting].bottom <= box.y + NEARLY) ++fitting;
    Line& last = lines[fitting - 1];
    // A broken word alone also leads here, and then there is nothing to cut.
    if (fitting == lines.size() && last.width <= box.x + NEARLY) return;
    truncated = true;
    lines.resize(fitting);
    const bool dots = style.overflow == TextOverflow::Ellipsis;
    // Its byte is the text's end, so a caret for the dropped part stands before the dots.
    Item ellipsis{ELLIPSIS, textEnd, last.end > last.first ? items[last.end - 1].look : 0};
    const TextLook& look = looks[ellipsis.look];
    ellipsis.width = FontOf(look).GetAdvance(ELLIPSIS) * look.size;
    const float room = box.x - (dots ? ellipsis.width : 0) + NEARLY;
    size_t end = last.end;
    // Spaces go as well, so that the dots touch a word. In a box of 50 with dots of 10, four
    // letters of 10 stay. Where none fits, the dots stand alone.
    while (end > last.first && (items[end - 1].x + items[end - 1].width > room || IsSpace(items[end - 1].letter) ||
                                items[end - 1].letter == '\n'))
        --end;
    items.resize(end);
    last.width = end > last.first ? items.back().x + items.back().width : 0;
    if (dots) {
        ellipsis.x = last.width;
        last.width += ellipsis.width;
        items.push_back(ellipsis);
    }
    last.end = items.size();
}

void TextLayout::PlaceLines(Vector2 box) {
    const float height = lines.back().bottom;
    // A text higher than its box gets a negative top here, unless it hangs from the top: in the
    // middle it sticks out on both sides, at the bottom only above.
    const float top = style.vertical == VerticalAlignment::Top      ? 0
                      : style.vertical == VerticalAlignment::Middle ? (box.y - height) / 2
                                                                    : box.y - height;
    float left = 1e9f, right = -1e9f;
    for (Line& line : lines) {
        line.top += top;
        line.baseline += top;
        line.bottom += top;
        const HorizontalAlignment alignment =
            line.first < line.end ? looks[items[line.first].look].alignment : style.horizontal;
        const float room = box.x - line.width;
        if (alignment == HorizontalAlignment::Center) line.left = room / 2;
        else if (alignment == HorizontalAlignment::Right) line.left = room;
        else if (alignment == HorizontalAlignment::Justified && &line != &lines.back() && room > 0) {
            // The gaps between words take what is left over; a paragraph's last line stays as it is.
            const auto isGap = [&](const Item& item) { return item.letter == ' ' && item.x + item.width < line.width; };
            const auto first = items.begin() + static_cast<ptrdiff_t>(line.first),
                       end = items.begin() + static_cast<ptrdiff_t>(line.end);
            const auto gaps = std::count_if(first, end, isGap);
            if (gaps > 0 && std::prev(end)->letter != '\n') {
                float moved = 0;
                for (auto item = first; item != end; ++item) {
                    // Asked before the item moves, as isGap compares its place with the line's old
                    // width; that width changes only after the loop. With 30 left over and three
                    // gaps, the words after them move by 10, 20 and 30.
                    const bool gap = isGap(*item);
                    item->x += moved;
                    if (gap) moved += room / static_cast<float>(gaps);
                }
                line.width = box.x;
            }
        }
        left = std::min(left, line.left);
        right = std::max(right, line.left + line.width);
    }
    bounds = {left, -top - height, right - left, height};
}

namespace {

// What the matrix makes of letters: their size in pixels, and whether they stand upright, pixel by pixel.
struct Scaled {
    // Pixels count downwards, so for upright letters the y axis has to come out negative. The
    // width may differ from the height by 2 percent.
    explicit Scaled(const Matrix& toPixels)
        : scale(Length(toPixels.y)),
          upright(std::abs(toPixels.x.y) < 1e-4f * scale && std::abs(toPixels.y.x) < 1e-4f * scale &&
                  toPixels.y.y < 0 && std::abs(toPixels.x.x - scale) < 0.02f * scale) {}
    float scale;
    bool upright;
};

// The next of few sizes, for letters that change theirs all the time.
int Stepped(float pixels) {
    // Goes through 12, 15, 18.75 and 23.4, so letters of 20 pixels are drawn at 23 and scaled. A
    // growing text thus fills the atlas with few sizes.
    float size = 12;
    while (size < pixels) size *= 1.25f;
    return static_cast<int>(size);
}

}

template <class V>
void TextLayout::VisitItems(V&& visit) const {
    for (const Line& line : lines)
        for (size_t i = line.first; i < line.end; ++i) visit(line, items[i], looks[items[i].look]);
}

void TextLayout::Draw(Painter& painter, const Matrix& toPixels, Color tint) const {
    struct Keeper final : Painter {
        explicit Keeper(std::vector<Shape>& shapes) : shapes(shapes) {}
        void Draw(const Texture* texture, std::span<const Corner> corners, std::span<const int> triangles,
                  Blend) override {
            shapes.push_back({texture, {corners.begin(), corners.end()}, {triangles.begin(), triangles.end()}});
        }
        Vector2 GetSize() const override { return {}; }
        void PushClip(const Rect&) override {}
        void PopClip() override {}
        std::vector<Shape>& shapes;
    };
    // One that moves would only be kept in vain, and pictures may go without a word.
    const Drawn now{toPixels, tint, Font::GetLosses()};
    // The exchange stands first so that it runs on each call. A changed matrix, tint or count of
    // losses draws directly and forgets the shapes, whose textures may be gone.
    if (std::exchange(drawn, now) != now || std::ranges::any_of(items, [](const Item& item) { return item.picture; })) {
        shapes.clear();
        return DrawAnew(painter, toPixels, tint);
    }
    if (shapes.empty()) {
        // The second call with the same state records the shapes, later ones replay them. By then
        // the scale is at rest, so what is kept has its exact size and not a stepped one.
        Keeper keeper(shapes);
        DrawAnew(keeper, toPixels, tint);
    }
    for (const Shape& shape : shapes) painter.Draw(shape.texture, shape.corners, shape.triangles);
}

void TextLayout::DrawAnew(Painter& painter, const Matrix& toPixels, Color tint) const {
    const Scaled scaled(toPixels);
    if (items.empty() || scaled.scale < 1e-6f || tint.a <= 0) return;
    const bool resting = drawnScale == 0 || std::abs(drawnScale - scaled.scale) < 1e-4f * scaled.scale;
    drawnScale = scaled.scale;
    const bool sharp = scaled.upright && resting;

    Quads quads(painter);
    const auto drawLetter = [&](const Item& item, const TextLook& look, Vector2 pen, float outline, Color color,
                                bool isShade) {
        const Font& font = FontOf(look);
        const float pixels = look.size * scaled.scale;
        // Thickens only when FontOf gave the plain font, so a bold font's letters aren't made
        // bolder still.
        Font::Look drawn{.pixels = resting ? static_cast<int>(std::lround(pixels)) : Stepped(pixels),
                         .outline = static_cast<int>(std::lround(outline * scaled.scale * 4)),
                         .bold = look.bold && &font == &FontOf({}),
                         .italic = look.italic};
        // An emoji keeps its colours, and casts no shadow.
        const auto colorsOf = [&](const Font::Glyph& glyph) -> std::array<Color, 4> {
            const Color plain = glyph.isColored ? Color{1, 1, 1, isShade ? 0 : color.a} : color;
            if (glyph.isColored || isShade) return {plain, plain, plain, plain};
            const float capital = CAPITAL_HEIGHT * static_cast<float>(drawn.pixels);
            // The foot colour holds at the base line and fades out at capital height, 72 pixels up
            // for letters of 100. Glyph places count downwards, so Top() is the lower edge.
            const auto colorAt = [&](float y) { return color * Lerp(style.footColor, Color(), -y / capital); };
            const Color head = colorAt(glyph.place.y), foot = colorAt(glyph.place.Top());
            return {head, head, foot, foot};
        };
        if (sharp) {
            const Vector2 at = toPixels.Point(pen);
            // Rounds to the nearest quarter: 10.3 becomes 10.25, which is pixel 10 and quarter 1.
            // 10.9 becomes 11 and quarter 0. The base line goes to a whole pixel, which keeps it
            // crisp.
            const float x = std::floor(at.x * 4 + 0.5f) / 4, left = std::floor(x), y = std::round(at.y);
            drawn.quarter = static_cast<int>((x - left) * 4);
            const Font::Glyph glyph = font.GetGlyph(item.letter, drawn);
            const Rect place{left + glyph.place.x, y + glyph.place.y, glyph.place.width, glyph.place.height};
            if (glyph.texture)
                quads.Add(glyph.texture,
                          {Vector2{place.x, place.y},
                           {place.Right(), place.y},
                           {place.Right(), place.Top()},
                           {place.x, place.Top()}},
                          glyph.uv, colorsOf(glyph));
            return;
        }
        const Font::Glyph glyph = font.GetGlyph(item.letter, drawn);
        // Leads from the glyph's pixels back to the layout's units: a letter of size 20 drawn at
        // 40 pixels gives 0.5.
        const float unit = look.size / static_cast<float>(std::max(1, drawn.pixels));
        if (glyph.texture)
            quads.Add(glyph.texture, toPixels,
                      {pen.x + glyph.place.x * unit, pen.y - glyph.place.Top() * unit, glyph.place.width * unit,
                       glyph.place.height * unit},
                      glyph.uv, colorsOf(glyph));
    };
    const auto drawLetters = [&](Vector2 offset, float outline, const Color* color) {
        VisitItems([&](const Line& line, const Item& item, const TextLook& look) {
            const Vector2 pen{line.left + item.x + offset.x, -line.baseline + look.raised + offset.y};
            // Pictures are drawn in the last pass alone, so they have neither shadow nor outline.
            if (item.picture && !color)
                quads.Add(item.picture->texture, toPixels, {pen.x, pen.y - look.size * 0.18f, item.width, look.size},
                          item.picture->GetUV(), Color{1, 1, 1, look.color.a * tint.a});
            if (item.letter <= ' ') return;
            Color own = look.color;
            if (color) own = {color->r, color->g, color->b, color->a * look.color.a};
            drawLetter(item, look, pen, outline, own * tint, color != nullptr);
        });
    };
    // From back to front. The shadow is grown like the outline, so it matches the whole shape.
    if (style.shadowOffset != Vector2()) drawLetters(style.shadowOffset, style.outlineWidth, &style.shadowColor);
    if (style.outlineWidth > 0) drawLetters({}, style.outlineWidth, &style.outlineColor);
    drawLetters({}, 0, nullptr);
    VisitItems([&](const Line& line, const Item& item, const TextLook& look) {
        const auto stroke = [&](float height) {
            quads.Add(nullptr, toPixels,
                      {line.left + item.x, -line.baseline + height * look.size, item.width, look.size * 0.06f}, {},
                      look.color * tint);
        };
        if (look.underlined) stroke(-0.12f);
        if (look.struck) stroke(0.25f);
    });
}

const TextLayout::Line& TextLayout::LineAt(float y) const {
    // Places above the text give the first line, and those below it the last.
    const auto found = std::find_if(lines.begin(), lines.end(), [&](const Line& line) { return -y < line.bottom; });
    return found == lines.end() ? lines.back() : *found;
}

Rect TextLayout::GetCaret(int byte) const {
    if (lines.empty()) return {};
    for (const Line& line : lines) {
        const bool last = &line == &lines.back();
        // The byte where the next line begins belongs to that line. In "ab\ncd", 2 stands after b
        // and 3 before c. The last line takes all that is left, even bytes past the end.
        const int end = last ? textEnd + 1 : line.end < items.size() ? items[line.end].byte : textEnd;
        if (byte >= end && !last) continue;
        float x = 0;
        for (size_t i = line.first; i < line.end && items[i].byte < byte; ++i) x = items[i].x + items[i].width;
        return {line.left + x, -line.bottom, 0, line.bottom - line.top};
    }
    return {};
}

int TextLayout::FindByte(Vector2 place) const {
    if (lines.empty()) return 0;
    const Line& line = LineAt(place.y);
    // The left half of a letter gives its own byte, the right half the next one's. A line feed
    // ends the search, so a place far right stays on its line.
    for (size_t i = line.first; i < line.end; ++i)
        if (place.x < line.left + items[i].x + items[i].width / 2 || items[i].letter == '\n') return items[i].byte;
    return line.end < items.size() ? items[line.end].byte : textEnd;
}

std::string TextLayout::FindLink(Vector2 place) const {
    std::string found;
    VisitItems([&](const Line& line, const Item& item, const TextLook& look) {
        const Rect box{line.left + item.x, -line.bottom, item.width, line.bottom - line.top};
        // Each item counts with the full height of its line, and a negative link means none.
        if (look.link >= 0 && box.Contains(place)) found = links[look.link];
    });
    return found;
}

DESCRIBE_RECORD(TextStyle, FIELDS(font, size, color, bold, italic, richText, wrapping, horizontal, vertical, overflow,
                                  lineSpacing, characterSpacing, bestFit, bestFitMin, bestFitMax, footColor,
                                  outlineColor, outlineWidth, shadowColor, shadowOffset))

}
