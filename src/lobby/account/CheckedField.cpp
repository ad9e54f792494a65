#include "lobby/account/CheckedField.h"

#include "core/text/StringUtility.h"
#include "engine/ui/control/InputField.h"

namespace Korvane {

namespace {

// Some keyboards leave them around what they complete.
std::string TrimZeroWidthSpaces(std::string_view text) {
    constexpr std::string_view SPACE = "\u200B";
    while (text.starts_with(SPACE)) text.remove_prefix(SPACE.size());
    while (text.ends_with(SPACE)) text.remove_suffix(SPACE.size());
    return std::string(text);
}

}

// A link in the mail brings the code too.
void CheckedField::SetUp() {
    if (form == Form::Code)
        OnMetaEvent("OnFillEmailVerificationCode",
                    [this](const EventData& event) { Fill(event.value.To<std::string>()); });
}

void CheckedField::Fill(const std::string& text) {
    Find("Frame").SetText(text);
    OnInputChanged(text);
}

void CheckedField::Guard(const Element& guarded) {
    button = guarded;
    Find("Frame").OnChange(Act<std::string>(&CheckedField::OnInputChanged));
    Find("Frame").Get<Engine::InputField>()->onSubmit.listeners.Add(Act<std::string>([this] {
        if (button.GetBool()) button.Click();
    }));
    OnInputChanged("");
}

void CheckedField::OnInputChanged(std::string typed) {
    constexpr size_t CODE_LENGTH = 5;
    input = form == Form::Email ? TrimZeroWidthSpaces(typed) : std::move(typed);
    const bool isValid = form == Form::Email ? RegexUtilities::IsValidEmail(input)
                                             : input.size() == CODE_LENGTH && RegexUtilities::IsValidCode(input);
    button.SetBool(isValid);
    SetActive("Check", isValid);
    for (const Element& warning : {Find("Cross"), Optional("Text Warning")})
        warning.SetActive(!isValid && !input.empty());
}

DESCRIBE(CheckedField, View, FIELDS(form))

}
