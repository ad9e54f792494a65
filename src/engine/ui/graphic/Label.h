#pragma once

#include "engine/draw/text/TextLayout.h"
#include "engine/ui/graphic/Graphic.h"

namespace Engine {

// A text in a rectangle, plain or with tags, see TextLayout. Its colour is the graphic's, not that of its style.
class Label : public Graphic {
    OBJECT(Label)

    const std::string& GetText() const { return text; }
    virtual void SetText(std::string text);
    const TextStyle& GetStyle() const { return style; }
    void SetStyle(const TextStyle& style);
    void SetFontSize(float size);  // the largest, for one that shrinks to fit

    // The lines as they show, set anew if need be.
    const TextLayout& GetLines();
    // The upper left of the rectangle, where the lines have their (0, 0).
    Vector2 GetLinesOrigin() const;
    // The link at a place on the screen, empty where there is none.
    std::string FindLink(Vector2 screen);

    void Draw(const View& view, const Matrix& toWorld, Color shade) override;
    Lengths GetLengths(Axis axis) const override;

    void OnFieldsWritten() override;
    void OnResize() override;

protected:
    // What shows in place of the text: shortened, or hidden as a password.
    virtual const std::string& GetShownText() const { return text; }
    void Change();

private:
    std::string text;
    TextStyle style;

    // As they were at the last change: a clip writes fields without saying which, and mostly only the colour.
    std::string knownText;
    TextStyle knownStyle;
    TextLayout lines;
    Color linesColor;
    bool changed = true;
    mutable float preferredWidth = -1;       // below 0 when not measured
    mutable Vector2 preferredHeight{-1, 0};  // of which width, and how high
};

}
