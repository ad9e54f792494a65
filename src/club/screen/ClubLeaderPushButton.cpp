#include "club/screen/ClubContentsController.h"
#include "state/rules/ClubUtils.h"

namespace Korvane {

// The leader's way to call the members, or how long he has to wait. Both faces report a tap to the screen.
class ClubLeaderPushButton : public View {
    OBJECT(ClubLeaderPushButton)

    std::string from;         // where it stands, for the analytics
    std::string coolTimeKey;  // of a text with the seconds

    void OnEnable() override {
        View::OnEnable();
        if (Screen()) UpdateLeaderPushButton();
    }

protected:
    void SetUp() override {
        for (const char* const face : {"Button Send", "Button Send Cool Time"})
            OnClick(face, [this] {
                EventSender::SendMetaUIEvent(Screen()->sceneObject, {"OnClickLeaderPushOpen", 0, from});
            });
        OnMetaEvent("UpdateLeaderPushButton", &ClubLeaderPushButton::UpdateLeaderPushButton);
        UpdateLeaderPushButton();
    }

private:
    ClubContentsController* Screen() const { return sceneObject->GetAbove<ClubContentsController>(); }

    void UpdateLeaderPushButton() const {
        const bool isAvailable = Screen()->LeaderPushAvailable();
        SetActive("Button Send", isAvailable);
        SetActive("Button Send Cool Time", !isAvailable);
        const float seconds = ClubUtils::GetLeaderPushSendCoolTimeRemaining(Screen()->GetInfo("leaderPushInfo"));
        SetGlobalText("Button Send Cool Time/Text", coolTimeKey, static_cast<int64_t>(seconds));
    }
};
DESCRIBE(ClubLeaderPushButton, View, FIELDS(from, coolTimeKey))

}
