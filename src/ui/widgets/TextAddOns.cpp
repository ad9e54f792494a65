/*
 * Small helpers for texts. Two hook into input fields when they are created and change what is
 * entered, one when an edit ends and one letter by letter, while the third looks up the link under
 * a click and opens it.
 */
#include "ui/widgets/TextAddOns.h"

#include "engine/device/Device.h"
#include "engine/text/Trim.h"

namespace RedoDoror {

void InputFieldTrimAddOn::OnCreate() {
    inputField = Get<InputField>();
    if (inputField) inputField->onEndEdit.listeners.Add(Bind(this, &InputFieldTrimAddOn::OnEndEdit));
}

void InputFieldTrimAddOn::OnEndEdit(std::string text) { inputField->SetText(Trim(text)); }

void AddOnHyperLinkRichText::OnCreate() {
    richText = Get<Label>();
    for (Graphic* const graphic : sceneObject->GetAllBelow<Graphic>()) graphic->pointerTarget = true;
}

void AddOnHyperLinkRichText::OnClick(PointerEvent& event) {
    // Without a label, or beside every link, this is empty and the click does nothing.
    const std::string link = richText ? richText->FindLink(event.place) : "";
    if (!link.empty()) Device::Current().OpenUrl(link);
}

DESCRIBE(InputFieldTrimAddOn, Component)
DESCRIBE(AddOnHyperLinkRichText, InputComponent)

namespace {

// Lets nothing into its fields that takes more than 16 bits, such as emoji.
class OnValidateInputField : public Component {
    OBJECT(OnValidateInputField)

    Ref<InputField> inputField, inputFieldRichText;  // either may be missing

    void OnCreate() override {
        for (const auto& field : {inputField, inputFieldRichText})
            if (field) field->validators.push_back(Validate);
    }

private:
    static char32_t Validate(std::string_view /*text*/, size_t /*place*/, char32_t letter) {
        // U+20AC fits into 16 bits and passes unchanged; U+1F600 is above 0xffff and becomes 0.
        return letter > 0xffff ? 0 : letter;
    }
};
DESCRIBE(OnValidateInputField, Component, FIELDS(inputField, inputFieldRichText))

}

}
