#pragma once

#include "views/PopupView.h"

namespace Korvane {

// The base of the developers' panels: buttons in rows of five below "Contents". All are rows of a table.
class DevEditorSettings : public PopupView {
    OBJECT(DevEditorSettings)

    static constexpr size_t WIDTH = 5;

    struct Button {
        std::string name;                 // without one, its place stays empty
        std::vector<std::string> labels;  // of a switch, one for each state
        Callback<void()> onClick;
        std::function<int()> getState = {};  // of a switch
    };

    // Another login, at the server that is chosen now.
    static void SendResetEvent();

protected:
    virtual std::string GetTitle() const = 0;
    virtual std::vector<Button> SetButtons() = 0;
    void SetUp() override;

    // A debug preference that each click sets to the next of its labels.
    Button Switch(std::string name, const std::string& playerPrefsKey, std::vector<std::string> labels,
                  Callback<void()> then = {});
    void Say(const std::string& text) const { ShowMessage(text).Start(); }
    // For what only a phone, or a store, has.
    void SayUnavailable() const { Say("Unavailable on this device."); }

private:
    void UpdateText() const;

    std::vector<std::pair<Button, Element>> buttons;
};

}
