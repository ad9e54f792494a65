/*
 * Shows a returning player how long the absence was and how many coins it brought. SetUp reads
 * both from the blackboard, the collect and back buttons both close the popup, and OnClose clears
 * the stored total.
 */
#include "state/rules/TimeUtils.h"
#include "views/PopupView.h"
#include "views/effects/CoinShower.h"

namespace Korvane {

// What the login has given to a player who was away for some days.
class WelcomeBackPopup : public PopupView {
    OBJECT(WelcomeBackPopup)

protected:
    void SetUp() override {
        const auto away = Read<int64_t>("/welcomeBackRewardInfo/currentLoginTimestamp") -
                          Read<int64_t>("/welcomeBackRewardInfo/prevLoginTimestamp");
        SetGlobalText("Text Info", "WELCOME_BACK_INFO", away / TimeUtils::ONE_DAY_MS);
        SetGlobalText("Text Total", "COMMA_STYLE_COIN", Read<int64_t>("/welcomeBackRewardInfo/totalEarnCredit"));
        OnClick("Button Collect", &PopupView::Close);
    }
    void OnBack() override { Close(); }
    void OnClose() override {
        CoinShower::Start(*Find("Text Total").GetObject());
        // Cleared on closing, after SetUp has read it, so a later read finds 0 and not the same
        // sum.
        BlackboardUtils::SetOrCreateValue<int64_t>(Read<Ref<Blackboard>>("/welcomeBackRewardInfo"), "totalEarnCredit",
                                                   0);
    }
};
DESCRIBE(WelcomeBackPopup, PopupView)

}
