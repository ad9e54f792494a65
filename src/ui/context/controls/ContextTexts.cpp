#include "ui/context/controls/ContextTexts.h"

#include "engine/object/SceneObject.h"

namespace RedoDoror {

DESCRIBE(ContextText, ContextCompositor, FIELDS(text))
DESCRIBE(ContextRichText, ContextCompositor, FIELDS(richText))
DESCRIBE(ContextSceneRichText, ContextCompositor, FIELDS(sceneRichText))

namespace {

// Lets content, such as an animation, show a number on the text beside it.
class ContextSetter : public Component {
    OBJECT(ContextSetter)

    void SetText(int value) {
        if (auto* const text = Get<IContextText>()) text->SetText(std::to_string(value));
    }
};
DESCRIBE(ContextSetter, Component, OPERATIONS(SetText))

}

}
