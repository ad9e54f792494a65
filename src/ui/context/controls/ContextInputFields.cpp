/*
 * Gives two kinds of input field one interface for text, character limit, content type and
 * listeners. The shared base does the work through GetField(), so a derived class says only which
 * field it holds and what it changes on the way. A change in the field arrives at OnValueChanged
 * of the derived class, which filters or trims the text and then runs the callbacks that
 * AddListener has gathered.
 */
#include "core/settings/ApplicationSettings.h"
#include "engine/base/Log.h"
#include "engine/ui/control/InputField.h"
#include "ui/context/ContextCompositor.h"
#include "ui/context/ContextProperties.h"

namespace RedoDoror {

namespace {

// What the two kinds of input fields share. Content connects OnValueChanged to the event of the field.
class InputFieldElement : public ContextCompositor,
                          public IContextInputField,
                          public IContextText,
                          public IContextListenable<std::string> {
    OBJECT(InputFieldElement)

    int GetCharacterLimit() const override { return GetField()->characterLimit; }
    void SetCharacterLimit(int value) override { GetField()->characterLimit = value; }
    ContentType GetContentType() const override { return GetField()->GetContentType(); }
    void SetContentType(ContentType value) override { GetField()->SetContentType(value); }
    void SetText(const std::string& text) override { GetField()->SetText(text); }
    std::string GetText() const override { return GetField()->GetText(); }
    void AddListener(Callback<void(std::string)> action) override { callBack.Add(std::move(action)); }

protected:
    // The getters and setters above dereference the result without a check, so the field has to be
    // set before they are called.
    virtual const Ref<InputField>& GetField() const = 0;

    Callbacks<std::string> callBack;
};
DESCRIBE(InputFieldElement, ContextCompositor)

class ContextInputField : public InputFieldElement {
    OBJECT(ContextInputField)

    Ref<InputField> inputField;

    void OnValueChanged(std::string text) {
        // Listeners hear nothing of a change while the field reports that it was cancelled.
        if (inputField && !inputField->WasCancelled()) callBack(text);
    }

protected:
    const Ref<InputField>& GetField() const override { return inputField; }
};
DESCRIBE(ContextInputField, InputFieldElement, FIELDS(inputField), OPERATIONS(OnValueChanged))

// Its text may stand between spaces without a width, which are not the player's.
class ContextRichInputField : public InputFieldElement {
    OBJECT(ContextRichInputField)

    static constexpr std::string_view zeroWidthSpace = "\u200B";

    Ref<InputField> tmpInputField;

    void SetText(const std::string& text) override {
        if (ApplicationSettings::LogTest()) Log::Info("{}", ContextName());
        InputFieldElement::SetText(text);
    }
    // Readers get the same trimmed text as listeners do, while the field itself keeps its spaces.
    std::string GetText() const override { return Trim(InputFieldElement::GetText()); }
    void OnValueChanged(std::string text) { callBack(Trim(text)); }

protected:
    const Ref<InputField>& GetField() const override { return tmpInputField; }

private:
    // The space takes several bytes in UTF-8, so each step cuts by its size and not by 1. Spaces
    // in the middle stay, and a text of nothing but such spaces becomes empty. Only the end result
    // is copied, as the cuts just narrow the view.
    static std::string Trim(std::string_view text) {
        while (text.starts_with(zeroWidthSpace)) text.remove_prefix(zeroWidthSpace.size());
        while (text.ends_with(zeroWidthSpace)) text.remove_suffix(zeroWidthSpace.size());
        return std::string(text);
    }
};
DESCRIBE(ContextRichInputField, InputFieldElement, FIELDS(tmpInputField), OPERATIONS(OnValueChanged))

}

}
