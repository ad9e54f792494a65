/*
 * Plays the free half of the VIP deal up to its prize. When the last card is turned, the free deal
 * is revealed and offered in the win popup, which redeems it and writes the answer into its
 * caller's blackboard. The main screen then reads the answer from there to show the rewards. It
 * closes with true to send the player on, and without an answer when redeeming failed.
 */
#include "analytics/AEUtils.h"
#include "copiers/ClientAPI2Blackboard.h"
#include "core/text/StringTableUtils.h"
#include "net/KorvaneClientAPI.h"
#include "shop/vip/VipDealSelect.h"
#include "slot/engine/sound/GSManager.h"
#include "state/UserSync.h"
#include "views/rewards/RewardPopups.h"
#include "wire/messages/Bonus.h"
#include "wire/messages/Reward.h"

// The free half of the VIP deal: one of its three cards is the player's.
namespace Korvane {

class VipFreeDealSelectItemController : public VipDealV2SelectItemControllerBase {
    OBJECT(VipFreeDealSelectItemController)

protected:
    std::string GetSelectCellText(Blackboard* deal) const override {
        return StringTableUtils::GetGlobalText("VIP_DEAL_V2_FREE_SELECT_CELL_TEXT_FORMAT",
                                               {VipDealV2::Utils::GetCoins(deal, VipDealKind::FREE).base});
    }
    // The total picks the heap of coins, while the text on the card tells the base.
    int64_t GetDealTotalCredit(Blackboard* deal) const override {
        return VipDealV2::Utils::GetCoins(deal, VipDealKind::FREE).total;
    }
};
DESCRIBE(VipFreeDealSelectItemController, VipDealV2SelectItemControllerBase)

class VipFreeDealSelectMainController : public VipDealV2SelectMainControllerBase {
    OBJECT(VipFreeDealSelectMainController)

protected:
    VipDealKind GetKind() const override { return VipDealKind::FREE; }
    void SendEnterAE() const override {
        AEUtils::SendAE("client_enter_vip_deal", {{"type", "Lobby"}, {"deal_type", "free"}});
    }

    Routine Finish() override {
        const Ref deal = co_await RevealFreeDeal();
        // If no card was free there is nothing to redeem, and the screen still closes with true.
        if (deal && !co_await OpenWinItemPopup(deal)) co_return Close();  // the player is being told why
        CloseWith(true);
    }

    void OnClose() override {
        // Set before the event goes out, so that its listeners already find the flag.
        if (VipDealV2::Utils::GetInfo()) VipDealV2::Utils::HasLeftFreeDeal.Set(true);
        EventSender::SendGlobalMetaEvent({VipDealV2::Events::ON_LEAVE_VIP_FREE_DEAL});
    }

private:
    // Whether it was redeemed.
    Task<bool> OpenWinItemPopup(Ref<Blackboard> deal) {
        const PopupValues values{{"dealInfo", deal}};
        const Value isRedeemed = co_await ShowPopup("VIP Free Deal Win Popup Scene", values);
        // A popup that closed without an answer counts as not redeemed.
        if (isRedeemed.IsNone() || !isRedeemed.To<bool>()) co_return false;
        // The win popup has put the response here before it closed.
        const BlackboardList rewards{Read<Ref<Blackboard>>("redeemResponse/rewardResult", nullptr)};
        if (MetaCommonRewardUtils::IsVisibleRewardList(rewards))
            co_await AnswerOf(MetaCommonRewardUtils::OpenCommonRewardResultPopup(sceneObject, rewards, false));
        co_return true;
    }
};
DESCRIBE(VipFreeDealSelectMainController, VipDealV2SelectMainControllerBase)

// Redeems its "dealInfo". Its caller gets the "redeemResponse".
class VipFreeDealWinPopupController : public PopupView {
    OBJECT(VipFreeDealWinPopupController)

protected:
    void SetUp() override {
        ShowVipDealCoins(Find("Win Item"), Read<Ref<Blackboard>>("dealInfo"), VipDealKind::FREE);
        OnClick("Win Item/Button Free", &VipFreeDealWinPopupController::OnRedeemCoroutine);
    }
    // Going back redeems too, so the player doesn't lose the prize by leaving this way.
    void OnBack() override { OnRedeemCoroutine(); }

private:
    Routine OnRedeemCoroutine() {
        // The flag is never reset, because the popup closes whether or not the request succeeds. A
        // second tap, or going back during the request, ends here.
        if (std::exchange(isRedeeming, true)) co_return;
        const auto answer = co_await Ask(KorvaneClientAPI::VipDealV2FreebieRedeem,
                                         {.vipDealInfoId = VipDealV2::Utils::GetInfoID(VipDealKind::FREE)},
                                         {.apply = BlackboardQueryUtils::TakeUserSync});
        // The caller is looked up after the wait, as it may be gone by then. The response must be
        // stored before CloseWith, since the caller reads it as soon as it goes on.
        if (SceneObject* const caller = GetCaller(); answer && caller)
            ClientAPI2Blackboard::Serialize(
                BlackboardUtils::GetOrCreateBlackboard(Blackboard::Of(*caller), "redeemResponse"), *answer);
        CloseWith(bool(answer));
    }

    bool isRedeeming = false;
};
DESCRIBE(VipFreeDealWinPopupController, PopupView)

// Its "title" sweeps over the screen.
class PopupBonusTransition : public PopupView {
    OBJECT(PopupBonusTransition)

protected:
    void SetUp() override { Pass(); }

private:
    Routine Pass() {
        SetText("Text", Read<std::string>("title"));
        GSManager::Play(VipDealV2::Defines::SOUND_TRANSITION);
        // RevealFreeDeal waits for the popup that it gives a "title", so this time also holds back
        // the light over the cards.
        co_await Seconds(1.8f);
        Close();
    }
};
DESCRIBE(PopupBonusTransition, PopupView)

}
