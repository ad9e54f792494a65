#include "analytics/BICustomEvents.h"
#include "core/text/StringTableUtils.h"
#include "engine/device/Device.h"
#include "engine/files/Preferences.h"
#include "engine/text/Date.h"
#include "state/rules/TimeUtils.h"
#include "views/PopupView.h"

namespace Korvane {

namespace {

constexpr const char *TRIES = "AGE_GATE_TRY", *DECLINE_TIME = "AGE_GATE_DECLINE_TIME";

// Who is too young gets no further than here, and can't just give another age: only a login some hours later lets him
// try again.
class AgeGatePopup : public PopupView {
    OBJECT(AgeGatePopup)

protected:
    void SetUp() override {
        BICustomEvents::SendAgeGate("trigger");
        OnClick("Button Quit", [] { Device::Current().Quit(); });
        Find("Input Field").OnChange(Act<std::string>(&AgeGatePopup::OnTyped));
        OnTyped("");
        OnClick("Button OK", &AgeGatePopup::Judge);
        if (Preferences::Current().GetInt(TRIES) > 0) Decline();
    }
    // His age is only told by a press.
    void OnBack() override {}

private:
    static constexpr int OLDEST = 120;

    int GetLimit() const { return Read<int>("/values/misc/AGE_GATE_THRESHOLD", 0); }

    void OnTyped(const std::string& typed) {
        const bool isNumber = !typed.empty() && typed.find_first_not_of("0123456789") == typed.npos;
        age = isNumber ? std::stoi(typed) : 0;
        Find("Button OK").SetBool(age > 0 && age <= OLDEST);
    }

    void Judge() {
        if (age >= GetLimit()) {
            BICustomEvents::SendAgeGate("agree", age);
            return CloseWith(true);
        }
        BICustomEvents::SendAgeGate("disagree", age);
        Preferences& preferences = Preferences::Current();
        preferences.SetInt(TRIES, preferences.GetInt(TRIES) + 1);
        preferences.SetText(DECLINE_TIME, TimeUtils::GetLocalDateTime().Text("yyyy-MM-dd HH:mm:ss"));
        Decline();
    }

    void Decline() const {
        SetGlobalText("Text", "POPUP_AGE_GATE_TOO_YOUNG", GetLimit());
        for (const char* const asked : {"Input Field", "Button OK"}) SetActive(asked, false);
        SetActive("Button Quit", true);
    }

    int age = 0;
};
DESCRIBE(AgeGatePopup, PopupView)

}

}
