/*
 * Keeps the lines of a text and its measured lengths, and works out either again when it is asked
 * for and out of date. Changes of text or style go through Change, which drops both and calls
 * ChangeLayout; a new size drops the lines. Draw and FindLink go through GetLines, which sets the
 * lines anew first if needed. A class that overrides GetShownText has to call Change when its
 * answer changes, as that text isn't compared here.
 */
#include "engine/ui/graphic/Label.h"

#include "engine/ui/canvas/Canvas.h"

namespace Engine {

void Label::SetText(std::string value) {
    if (text == value) return;
    text = std::move(value);
    Change();
}

void Label::SetStyle(const TextStyle& value) {
    style = value;
    Change();
}

void Label::SetFontSize(float size) {
    if (style.size == size && style.bestFitMax == size) return;
    style.size = style.bestFitMax = size;
    Change();
}

void Label::OnFieldsWritten() {
    if (text != knownText || style != knownStyle) Change();
}

void Label::Change() {
    knownText = text;
    knownStyle = style;
    changed = true;
    preferredWidth = preferredHeight.x = -1;
    ChangeLayout();
}

void Label::OnResize() {
    changed = true;
    // The height that it wants depends on its width.
    if (style.wrapping) ChangeLayout();
}

const TextLayout& Label::GetLines() {
    // Tags set colours of their own, so the label's belongs into the lines; how opaque it is can be left to the
    // drawing.
    const Color opaque{color.r, color.g, color.b, 1};
    if (changed || linesColor != opaque) {
        TextStyle colored = style;
        colored.color = linesColor = opaque;
        lines.Set(GetShownText(), colored, GetRectangle().GetSize());
        changed = false;
    }
    return lines;
}

Vector2 Label::GetLinesOrigin() const {
    const Rect& rect = GetRectangle().GetPlacedRect();
    return {rect.x, rect.Top()};
}

void Label::Draw(const View& view, const Matrix& toWorld, Color shade) {
    if (GetShownText().empty()) return;
    // The lines are set with an alpha of 1, so the label's own comes in here, and fading it needs
    // no new lines.
    shade.a *= color.a;
    const Matrix linesToWorld = toWorld * Matrix{.origin = GetLinesOrigin()};
    const Rect covered = GetLines().GetBounds();
    // Letters, outlines and shadows may reach beyond their lines.
    const float beyond = lines.GetFontSize() + style.outlineWidth + Length(style.shadowOffset);
    const Rect reached{covered.x - beyond, covered.y - beyond, covered.width + 2 * beyond, covered.height + 2 * beyond};
    if (view.Shows(view.Cover(linesToWorld, reached))) lines.Draw(view.painter, view.toPixels * linesToWorld, shade);
}

std::string Label::FindLink(Vector2 screen) {
    const auto place = Canvas::ScreenToLocal(*sceneObject, screen);
    return place ? GetLines().FindLink(*place - GetLinesOrigin()) : "";
}

Lengths Label::GetLengths(Axis axis) const {
    if (axis == Axis::Horizontal) {
        if (preferredWidth < 0) preferredWidth = TextLayout::Measure(GetShownText(), style).x;
        return {0, preferredWidth};
    }
    // Unwrapped text is as high at any width, so one fixed width keeps its measurement until
    // Change. Wrapped text needs the rectangle's width, which a layout run settles before it asks
    // for heights.
    const float width = style.wrapping ? GetRectangle().GetSize().x : 1e9f;
    if (preferredHeight.x != width) preferredHeight = {width, TextLayout::Measure(GetShownText(), style, width).y};
    return {0, preferredHeight.y};
}

DESCRIBE(Label, Graphic, FIELDS(text, style), OPERATIONS(SetText))

}
