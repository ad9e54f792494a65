#pragma once

#include "views/PopupView.h"

namespace Korvane {

// The base of the developers' panels: rows of buttons below "Contents".
class DevEditorSettings : public PopupView {
    OBJECT(DevEditorSettings)

    static constexpr size_t WIDTH = 5;

    struct Button {
        std::string name;                 // without one, it is left out
        std::vector<std::string> labels;  // with several, a click goes on to the next
        std::string playerPrefsKey;       // that keeps which one it is at
        std::string clickEvent;           // for the panel's graph
        Callback<void()> onClick;
    };
    using Row = std::array<Button, WIDTH>;

    void ClearPlayerPrefs() const;
    void SendResetEvent() const;

protected:
    virtual std::vector<Row> SetButtons() = 0;
    virtual void UpdateText();
    void SetUp() override;

private:
    void Press(const Button& button, Element element);

    std::vector<std::pair<Button, Element>> buttons;
};

}
