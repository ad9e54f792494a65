/*
 * Lets three kinds of text be read and written through one interface, two of them on labels and
 * one in the world. Each class forwards to the object it refers to and keeps no copy, so a reader
 * gets what that object holds now. The references aren't checked and have to be set before use.
 */
#pragma once

#include "engine/draw/text/SceneText.h"
#include "engine/ui/graphic/Label.h"
#include "ui/context/ContextCompositor.h"
#include "ui/context/ContextProperties.h"

namespace RedoDoror {

class ContextText : public ContextCompositor, public IContextText {
    OBJECT(ContextText)

    Ref<Label> text;

    void SetText(const std::string& value) override { text->SetText(value); }
    std::string GetText() const override { return text->GetText(); }
};

class ContextRichText : public ContextCompositor, public IContextText {
    OBJECT(ContextRichText)

    Ref<Label> richText;

    void SetText(const std::string& value) override { richText->SetText(value); }
    std::string GetText() const override { return richText->GetText(); }
};

// A text that stands in the world, not on a canvas.
class ContextSceneRichText : public ContextCompositor, public IContextText {
    OBJECT(ContextSceneRichText)

    Ref<SceneText> sceneRichText;

    void SetText(const std::string& value) override { sceneRichText->SetText(value); }
    std::string GetText() const override { return sceneRichText->GetText(); }
};

}
