#pragma once

#include "views/View.h"

namespace Korvane {

// An input field with a mark that tells whether what was typed has the right form.
class CheckedField : public View {
    OBJECT(CheckedField)

    enum class Form { Email, Code };
    Form form = Form::Email;

    // From now on that button can be pressed only while the form is right, also by Enter.
    void Guard(const Element& guarded);
    void Fill(const std::string& text);
    const std::string& GetInput() const { return input; }

protected:
    void SetUp() override;

private:
    void OnInputChanged(const std::string& typed);

    Element button;
    std::string input;
};
ENUM_NAMES(CheckedField::Form, Email, Code)

}
