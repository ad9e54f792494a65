#include "analytics/AEUtils.h"
#include "copiers/ClientAPI2Blackboard.h"
#include "core/text/StringTableUtils.h"
#include "net/KorvaneClientAPI.h"
#include "shop/vip/VipDealSelect.h"
#include "slot/engine/sound/GSManager.h"
#include "state/UserSync.h"
#include "state/shop/VipDeal.h"
#include "views/rewards/RewardPopups.h"
#include "wire/messages/Bonus.h"
#include "wire/messages/Reward.h"

// The free half of the VIP deal: one of its three cards is the player's.
namespace Korvane {

class VipFreeDealSelectItemController : public VipDealV2SelectItemControllerBase {
    OBJECT(VipFreeDealSelectItemController)

    Routine PlayFreeEffectCoroutine() {
        GetAnimator()->SetTrigger("FreeChange");
        SetGlobalText("Front/Text", "VIP_DEAL_ITEM_FREE");
        GSManager::Play(VipDealV2::Defines::SOUND_FREE_ITEM_DECIDED);
        co_await Seconds(1.5f);
    }

protected:
    std::string GetSelectCellText(Blackboard* deal) const override {
        return StringTableUtils::GetGlobalText("VIP_DEAL_V2_FREE_SELECT_CELL_TEXT_FORMAT",
                                               {VipDealV2::Utils::GetCoins(deal, false).base});
    }
    int64_t GetDealTotalCredit(Blackboard* deal) const override {
        return VipDealV2::Utils::GetCoins(deal, false).total;
    }
};
DESCRIBE(VipFreeDealSelectItemController, VipDealV2SelectItemControllerBase)

class VipFreeDealSelectMainController : public VipDealV2SelectMainControllerBase {
    OBJECT(VipFreeDealSelectMainController)

protected:
    bool IsPayDeal() const override { return false; }
    void SendEnterAE() const override {
        AEUtils::SendAE("client_enter_vip_deal", {{"type", "Lobby"}, {"deal_type", "free"}});
    }

    Routine Finish() override {
        std::erase_if(cards, [](const auto& card) { return !card->dealInfo; });
        const auto free = std::ranges::find_if(
            cards, [](const auto& card) { return BlackboardQueryUtils::ReadValue<bool>(card->dealInfo, "isFree"); });
        if (free != cards.end()) {
            const PopupValues intro{{"title", StringTableUtils::GetGlobalText("POPUP_VIP_DEAL_BONUS_INTRO")}};
            co_await ShowPopup("Popup Bonus Transition Events Scene", intro);
            co_await FreeEffectDirectionCoroutine(static_cast<size_t>(free - cards.begin()));
            co_await (*free)->Get<VipFreeDealSelectItemController>()->PlayFreeEffectCoroutine();
            co_await OpenWinItemPopup((*free)->dealInfo);
        }
        CloseWith(true);
    }

    void OnClose() override {
        if (VipDealV2::Utils::GetInfo()) VipDealV2::Utils::HasLeftFreeDeal.Set(true);
        EventSender::SendGlobalMetaEvent({VipDealV2::Events::ON_LEAVE_VIP_FREE_DEAL});
    }

private:
    static constexpr float FREE_EFFECT_TOTAL_SEC = 4, FREE_EFFECT_FIX_DELAY_SEC = 1;
    static constexpr float FREE_EFFECT_MIN_DELAY = 0.05f, FREE_EFFECT_MAX_DELAY = 0.7f;

    // A light runs over the open cards, ever more slowly, and rests on the free one.
    Routine FreeEffectDirectionCoroutine(size_t freeIndex) {
        size_t position = 0;
        for (float elapsed = 0; elapsed < FREE_EFFECT_TOTAL_SEC || position != freeIndex;
             position = (position + 1) % cards.size()) {
            const float slowed =
                Clamp01((elapsed - FREE_EFFECT_FIX_DELAY_SEC) / (FREE_EFFECT_TOTAL_SEC - FREE_EFFECT_FIX_DELAY_SEC));
            const float step = std::lerp(FREE_EFFECT_MIN_DELAY, FREE_EFFECT_MAX_DELAY, slowed);
            cards[position]->Light(true);
            GSManager::Play("UI_Coin_Booster_Wheel_Loop");
            co_await Seconds(step);
            cards[position]->Light(false);
            elapsed += step;
        }
        cards[freeIndex]->Light(true);
        co_await Seconds(1);
    }

    Routine OpenWinItemPopup(Ref<Blackboard> deal) {
        const PopupValues values{{"dealInfo", deal}};
        co_await ShowPopup("VIP Free Deal Win Popup Scene", values);
        const BlackboardList rewards{Read<Ref<Blackboard>>("redeemResponse/rewardResult", nullptr)};
        if (MetaCommonRewardUtils::IsVisibleRewardList(rewards))
            co_await AnswerOf(MetaCommonRewardUtils::OpenCommonRewardResultPopup(sceneObject, rewards, false));
    }
};
DESCRIBE(VipFreeDealSelectMainController, VipDealV2SelectMainControllerBase)

// Redeems its "dealInfo". Its caller gets the "redeemResponse".
class VipFreeDealWinPopupController : public PopupView {
    OBJECT(VipFreeDealWinPopupController)

protected:
    void SetUp() override {
        ShowVipDealCoins(Find("Win Item"), Read<Ref<Blackboard>>("dealInfo"), false);
        OnClick("Win Item/Button Free", &VipFreeDealWinPopupController::OnRedeemCoroutine);
    }
    void OnBack() override { OnRedeemCoroutine(); }

private:
    Routine OnRedeemCoroutine() {
        if (std::exchange(isRedeeming, true)) co_return;
        const auto sync = [](const ClientModels::VipDealFreebieRedeemResponse& answer) {
            BlackboardQueryUtils::UpdateUserSyncInfo(answer.userSyncInfo, answer.serverTime);
            BlackboardQueryUtils::ApplyUserSyncInfo(true);
        };
        const auto answer = co_await Ask(KorvaneClientAPI::VipDealV2FreebieRedeem,
                                         {.vipDealInfoId = VipDealV2::Utils::GetInfoID()}, {.apply = sync});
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
        co_await Seconds(1.8f);
        Close();
    }
};
DESCRIBE(PopupBonusTransition, PopupView)

}
