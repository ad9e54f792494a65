/*
 * Two popups that each hand over a gift. The first shows the credit stored in "bbbRewardInfo", and
 * on closing destroys that blackboard and announces "FinishedBBB". The second leaves the claim to
 * its graph: the button sends "OnClaim", and the operation ShowClaimed shows the rewards found in
 * "claimResponse" and closes the popup after them.
 */
#include "shop/ShopWords.h"
#include "views/effects/CoinShower.h"
#include "views/rewards/RewardPopups.h"

namespace Korvane::Shopping {

// Comfort for who has lost the coins that he had bought. The login has paid it already.
class PopupBBBRewardController : public PopupView {
    OBJECT(PopupBBBRewardController)

    std::string GetRewardText() const {
        const auto info = Read<Data>("/bbbRewardInfo", nullptr);
        return info ? GetGlobalText("COMMA_STYLE_COIN", {ReadValue<int64_t>(info, "credit")}) : "";
    }

protected:
    void SetUp() override {
        SetText("Text Reward", GetRewardText());
        OnClick("Button Collect", &PopupBBBRewardController::Collect);
    }
    // Back takes the same way as the button, so the coins shower then too.
    void OnBack() override { Collect(); }
    void OnClose() override {
        BlackboardUtils::DestroyBlackboard(MainBlackboard::Get(), "bbbRewardInfo");
        EventSender::SendGlobalEvent({"FinishedBBB"});
    }

private:
    void Collect() {
        CoinShower::Start(*Find("Text Reward").GetObject());
        Close();
    }
};
DESCRIBE(PopupBBBRewardController, PopupView, OPERATIONS(GetRewardText))

// The shop's thanks for a first purchase. Its graph claims them.
class PopupPreWhaleBonusController : public PopupView {
    OBJECT(PopupPreWhaleBonusController)

    Routine ShowClaimed() {
        const auto rewards = Read<BlackboardList>("claimResponse/rewardResultList", {});
        co_await AnswerOf(MetaCommonRewardUtils::OpenCommonRewardResultPopup(sceneObject, rewards, true));
        Close();
    }

protected:
    void SetUp() override {
        OnClick("Button Collect", [this] {
            // Turned off before the event goes out, because OnBack reads this flag: back can't
            // send a second claim while the first is under way.
            Find("Button Collect").SetBool(false);
            Root().Send({"OnClaim"});
        });
    }
    void OnBack() override {
        if (Find("Button Collect").GetBool()) Find("Button Collect").Click();
    }
};
DESCRIBE(PopupPreWhaleBonusController, PopupView, OPERATIONS(ShowClaimed))

}
