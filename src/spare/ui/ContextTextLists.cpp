/*
 * Lets a context treat a group of labels as one text, with the same code for both kinds of label.
 */
#include "ui/context/controls/ContextTexts.h"

namespace RedoDoror {

namespace {

// Writes one text to several labels.
template <class Text>
class TextList : public ContextCompositor, public IContextText {
public:
    void SetText(const std::string& text) override {
        for (const Ref<Text>& label : labels) label->SetText(text);
    }
    // The first label speaks for all; without labels the text is empty.
    std::string GetText() const override { return labels.empty() ? "" : labels[0]->GetText(); }

    std::vector<Ref<Text>> labels;
};

// In the world.
class ContextRichTextList : public TextList<SceneText> {
    OBJECT(ContextRichTextList)
};
// The inherited member is labels, but content knows it by the name given here.
DESCRIBE(ContextRichTextList, ContextCompositor, Engine::Fields{Detail::FieldOf<Self, &Self::labels>("richTextList")})

// On canvases.
class SetContextRichTextList : public TextList<Label> {
    OBJECT(SetContextRichTextList)
};
DESCRIBE(SetContextRichTextList, ContextCompositor,
         Engine::Fields{Detail::FieldOf<Self, &Self::labels>("richTextUIList")})

}

}
