#include "lobby/account/CheckedField.h"

#include "core/text/StringUtility.h"
#include "engine/text/Trim.h"
#include "engine/text/Utf8.h"
#include "engine/ui/control/InputField.h"

namespace Korvane {

void CheckedField::SetUp() {
    if (form != Form::Code) return;
    // A link in the mail brings the code too.
    OnMetaEvent("OnFillEmailVerificationCode", [this](const EventData& event) { Fill(event.value.To<std::string>()); });
    // Blanks, and what nobody sees, would take the places of its letters.
    Find("Frame").Get<InputField>()->validators.push_back([](std::string_view, size_t, char32_t letter) {
        std::string text;
        AppendUtf8(text, letter);
        return TrimCode(text).empty() ? U'\0' : letter;
    });
}

void CheckedField::Fill(const std::string& text) {
    Find("Frame").SetText(text);
    OnInputChanged(text);
}

void CheckedField::Guard(const Element& guarded) {
    button = guarded;
    Find("Frame").OnChange(Act<std::string>(&CheckedField::OnInputChanged));
    Find("Frame").Get<InputField>()->onSubmit.listeners.Add(Act<std::string>([this] {
        if (button.GetBool()) button.Click();
    }));
    OnInputChanged("");
}

void CheckedField::OnInputChanged(const std::string& typed) {
    constexpr size_t CODE_LENGTH = 5;
    input = TrimCode(typed);
    const bool isValid = form == Form::Email ? RegexUtilities::IsValidEmail(input)
                                             : input.size() == CODE_LENGTH && RegexUtilities::IsValidCode(input);
    button.SetBool(isValid);
    SetActive("Check", isValid);
    for (const Element& warning : {Find("Cross"), Optional("Text Warning")})
        warning.SetActive(!isValid && !input.empty());
}

DESCRIBE(CheckedField, View, FIELDS(form))

}
