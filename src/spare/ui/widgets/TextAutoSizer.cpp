/*
 * Fits a label's font size to its width. Refresh puts the bounds around the label's size and calls
 * AutoSize, which divides the rectangle's width by that of the text at size 1. While enabled,
 * AutoSize also runs at each layout change.
 */
#include "core/Namespaces.h"
#include "engine/text/Utf8.h"
#include "engine/ui/graphic/Label.h"

namespace RedoDoror {

namespace {

// Gives the label beside it the size of letters at which its text fills the width.
class TextAutoSizer : public Component {
    OBJECT(TextAutoSizer)

    bool autoSize = true;
    int minSize = 10, maxSize = 40;  // around the size that the label has at first

    void OnEnable() override {
        text = Get<Label>();
        if (!text) return;
        Refresh();
        text->onLayoutChanged.Add(Bind(this, &TextAutoSizer::AutoSize));
    }
    void OnDisable() override {
        if (text) text->onLayoutChanged.Remove(Bind(this, &TextAutoSizer::AutoSize));
    }
    void OnFieldsWritten() override { Refresh(); }

    void Refresh() {
        constexpr int LARGEST = 300;
        if (!text) return;
        const int size = static_cast<int>(text->GetStyle().size);
        // With a size of 60 the defaults become 10 and 60; with 8 they become 8 and 40. Above 300
        // the size itself is the upper limit, because std::clamp needs bounds that are in order.
        minSize = std::clamp(minSize, 0, size);
        maxSize = std::clamp(maxSize, size, std::max(size, LARGEST));
        AutoSize();
    }
    void AutoSize() {
        if (!autoSize || !text) return;
        const float width = GetAdvance();
        // A rectangle 200 wide and an advance of 8.3 give 24.09, hence 24. Text without width
        // yields 0, which the clamp turns into minSize.
        const float fitting = width > 0 ? std::floor(text->GetRectangle().GetSize().x / width) : 0;
        text->SetFontSize(std::clamp(fitting, static_cast<float>(minSize), static_cast<float>(maxSize)));
    }

private:
    // Of the whole text in letters of size 1.
    float GetAdvance() const {
        const Font& font = text->GetStyle().font ? *text->GetStyle().font : Font::Default();
        const std::string& letters = text->GetText();
        float sum = 0;
        // The loop has no step of its own and relies on ReadUtf8 to move `at` past each letter.
        for (size_t at = 0; at < letters.size();) sum += font.GetAdvance(ReadUtf8(letters, at));
        return sum;
    }

    Ref<Label> text;
};
DESCRIBE(TextAutoSizer, Component, FIELDS(autoSize, minSize, maxSize), OPERATIONS(Refresh, AutoSize))

}

}
