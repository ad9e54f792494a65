/*
 * Provides the popups that the season pass page opens for claimed rewards, a new level, an unlock
 * or restart, and an offer on the way to a restart. Each reads its values from its board in SetUp,
 * so the opener has to put them there first. Their answers steer the page: true asks for a
 * purchase, while a plain close does not. The reward popup draws two strips, one for the free
 * rewards and one for either the paid or the offered ones.
 */
#include "meta/season_pass/SeasonPass.h"
#include "meta/season_pass/SeasonPassStep.h"
#include "slot/engine/sound/GSManager.h"
#include "state/rewards/RewardAmounts.h"
#include "views/PopupView.h"
#include "views/list/RecyclingList.h"

namespace Korvane {

using namespace BlackboardQueryUtils;

// A reward in the strips of the popup. Those that buying the pass would bring are locked.
class PopupVivoDizuV2RewardCellController : public View {
    OBJECT(PopupVivoDizuV2RewardCellController)

    void Show(Blackboard* reward, bool isLocked) {
        ShowSeasonPassReward(Find("Cell Item"), reward, true);
        SetActive("Locked", isLocked);
    }
};
DESCRIBE(PopupVivoDizuV2RewardCellController, View)

// What was claimed, and what buying the pass would add, as SeasonPassRewards have it: true when the player wants that.
// Or else the level that the free points have brought.
class PopupVivoDizuV2RewardController : public PopupView {
    OBJECT(PopupVivoDizuV2RewardController)

protected:
    void SetUp() override {
        const SeasonPass& pass = SeasonPass::Of(Read<MetaGameType>("metaGameType"));
        const bool isLevelUp = Read<bool>("isLevelUp", false);
        // Lists that were not given count as empty, which is how a level-up arrives.
        const auto free = Read<BlackboardList>("free", {}), paid = Read<BlackboardList>("paid", {}),
                   offered = Read<BlackboardList>("offered", {});
        // Claimed paid rewards take precedence. With none paid and three offered, the lower strip
        // shows those three locked; with two paid and three offered, it shows the two and leaves
        // the offer out.
        const bool isOffer = paid.empty() && !offered.empty();
        if (isLevelUp) SetGlobalText("Title Area/Text", "EPIC_PASS_LEVEL_UP_TITLE_TEXT", pass.GetInfo().now.number);
        else SetGlobalText("Title Area/Text", "POPUP_EPIC_PASS_ALWAYS_REWARD_TEXT");
        SetGlobalText("Button Collect/Text", isLevelUp ? "POPUP_EPIC_PASS_ALWAYS_LEVEL_UP_CLOSE_BUTTON"
                                                       : "POPUP_EPIC_PASS_ALWAYS_REWARD_COLLECT_BUTTON");
        SetGlobalText("Vivo Dizu Contents Area/Text Sub Title",
                      isOffer ? "POPUP_EPIC_PASS_ALWAYS_REWARD_PAID_UNLOCK_TEXT"
                              : "POPUP_EPIC_PASS_ALWAYS_REWARD_PAID_REWARDS_TEXT");
        // Fills the space when the lower strip has nothing to show, as at a level-up.
        SetActive("Icon Reward Area", paid.empty() && !isOffer);
        ShowStrip("Free Pass Contents Area", free, false);
        ShowStrip("Vivo Dizu Contents Area", isOffer ? offered : paid, isOffer);
        // An offer alone is not enough: the pass must still be unpaid and have a product to buy.
        SetActive("Button Unlock",
                  isOffer && !pass.GetInfo().isPaid && ReadValue<Ref<Blackboard>>(pass.getBoard(), "vivoDizuProduct"));
        Find("Icon Reward Area")
            .SetWebImage(ReadValue<std::string>(pass.getBoard(),
                                                IsCommonMetaGame(pass.game) ? "iconBigImageUrl" : "bigIconImageUrl"));
        SetGlobalText("Button Unlock/Text", "POPUP_EPIC_PASS_ALWAYS_REWARD_PURCHASE_BUTTON",
                      ReadValue<double>(pass.getBoard(), "vivoDizuProduct/price"));
        OnClick("Button Collect", &PopupVivoDizuV2RewardController::Close);
        // This answer is what makes SeasonPassPage::ShowRewards go on to the purchase.
        OnClick("Button Unlock", [this] { CloseWith(true); });
        GSManager::Play(isLevelUp ? "VivoDizuAlways_LevelUpPopup" : "Get_VivoDizu_Reward");
    }
    void OnBack() override { Close(); }
    // What went to the inbox shows there.
    void OnClose() override { EventSender::SendGlobalMetaEvent({"OnCollectCommonRewards"}); }

private:
    // Those that are alike become one.
    void ShowStrip(const char* areaName, const BlackboardList& rewards, bool areLocked) const {
        SetActive(areaName, !rewards.empty());
        if (rewards.empty()) return;
        // Merging can leave fewer entries than rewards, so the list below takes its size from this
        // result.
        const auto shown = MetaCommonRewardUtils::CreateSimpleRewardResultOrInfoList(&Board(), areaName, rewards,
                                                                                     RewardCheckScene::EPIC_PASS_V2);
        const Ref list = Find(areaName).Find("Scroll Rect").Get<RecyclingList>();
        list->SetItems<PopupVivoDizuV2RewardCellController>(
            shown.size(), [shown, areLocked](PopupVivoDizuV2RewardCellController& cell, int index) {
                cell.Show(shown[index], areLocked);
            });
        const Element left = Find(areaName).Find("Arrow L"), right = Find(areaName).Find("Arrow R");
        // An arrow shows while more than one unit is left to scroll on its side; the margin of 1
        // keeps a tiny remainder from showing it.
        const auto showArrows = [=] {
            left.SetActive(list->GetScrolled() > 1);
            right.SetActive(list->GetRemaining() > 1);
        };
        // Makes a click handler for each direction. The first visible row is read at the click,
        // not now: if that is row 3, the right arrow goes to 4 and the left one to 2.
        const auto scroll = [=](int by) {
            return [=] { list->SmoothScrollTo(list->GetVisibleRows().front().index + by, 0.25f); };
        };
        left.OnClick(scroll(-1));
        right.OnClick(scroll(1));
        list->onScrolled.listeners.Add(showArrows);
        // Called once by hand, so the arrows are right before the first scroll.
        showArrows();
    }
};
DESCRIBE(PopupVivoDizuV2RewardController, PopupView)

// The pass was bought, or begins anew.
class PopupVivoDizuV2UnlockController : public PopupView {
    OBJECT(PopupVivoDizuV2UnlockController)

protected:
    void SetUp() override {
        // Without the flag the popup tells of a restart.
        const bool isUnlock = Read<bool>("isUnlock", false);
        SetActive("Icon Unlock", isUnlock);
        SetActive("Icon Restart", !isUnlock);
        SetGlobalText("Text Info",
                      isUnlock ? "EPIC_PASS_PURCHASE_RESULT_DESC_TEXT" : "EPIC_PASS_RESET_RESULT_DESC_TEXT");
        OnClick("Button Collect", &PopupVivoDizuV2UnlockController::Close);
        GSManager::Play(isUnlock ? "VivoDizuAlways_Unlock" : "Restart_VivoDizu");
    }
    void OnBack() override { Close(); }
};
DESCRIBE(PopupVivoDizuV2UnlockController, PopupView)

// On the way to a restart: true to buy what it offers, false to go on without, if that is offered too.
class SeasonPassOfferPopup : public PopupView {
    OBJECT(SeasonPassOfferPopup)

protected:
    void SetUp() override {
        SetText("Button Buy/Text", Read<std::string>("buyText"));
        // The text is optional: the lost-reward popup in SeasonPassPage::Restart passes none, and
        // the scene's text is then left as it is.
        if (const auto text = Read<std::string>("text", ""); !text.empty()) SetText("Text", text);
        OnClick("Button Buy", [this] { CloseWith(true); });
        // Present in some scenes only. Its false differs from no answer at all: Restart goes on
        // after false, but stops when the popup was closed without a choice.
        if (const Element giveUp = Optional("Button Give Up")) giveUp.OnClick(Act<>([this] { CloseWith(false); }));
    }
};
DESCRIBE(SeasonPassOfferPopup, PopupView)

}
