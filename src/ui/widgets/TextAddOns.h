#pragma once

#include "core/Namespaces.h"
#include "engine/ui/control/InputField.h"

namespace RedoDoror {

// Takes the white space at both ends off what the player has typed into the field beside it.
class InputFieldTrimAddOn : public Component {
    OBJECT(InputFieldTrimAddOn)

    void OnCreate() override;

private:
    void OnEndEdit(std::string text);

    Ref<InputField> inputField;
};

// Opens the links in the label beside it when they are clicked.
class AddOnHyperLinkRichText : public InputComponent {
    OBJECT(AddOnHyperLinkRichText)

    void OnCreate() override;
    void OnClick(PointerEvent& event) override;

private:
    Ref<Label> richText;
};

}
