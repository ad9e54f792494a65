/*
 * Lets the player collect the VIP coins when they are due, and until then offers an advertisement
 * for another helping or counts down. OnUpdateVariables works out the button's state afresh from
 * the blackboard; enabling, changes of state, timers that run out and finished requests come back
 * to it. Both ways of collecting end in OnCollectTimeBonus, which celebrates a success and may
 * start ShowLoungeBenefit. While that animation runs, raising keeps OnUpdateVariables from drawing
 * over it, so the routine must release it and redraw at its end.
 */
#include "app/ads/AdsUtils.h"
#include "app/messages/IAMRouter.h"
#include "app/requests/BonusRequests.h"
#include "core/text/TextsFrom.h"
#include "events/Trigger.h"
#include "net/KorvaneClientAPI.h"
#include "shop/iam/FollowUps.h"
#include "slot/engine/sound/GSManager.h"
#include "state/metagames/VipLounge.h"
#include "state/rules/AccountUtils.h"
#include "state/rules/TierUtils.h"
#include "state/shop/Shops.h"
#include "views/View.h"
#include "views/effects/MetaIncreaseNumber.h"
#include "views/timers/RemainingTimerController.h"
#include "views/timers/SimpleReserveTimer.h"
#include "wire/enums/Notice.h"
#include "wire/messages/Bonus.h"
#include "wire/messages/Common.h"

namespace Korvane {

// The coins that a player with an account may collect after each wait, and once more in between, for an advertisement
// where there are any.
class VipBonusButtonController : public View {
    OBJECT(VipBonusButtonController)

    StringTableType tableType = StringTableType::Global;

    void OnEnable() override {
        View::OnEnable();
        // Before SetUp there is no timer, and SetUp does the first update itself. Later on, the
        // state may have changed while the button was disabled.
        if (timer) OnUpdateVariables();
    }

    // Chooses one of three faces: ready to collect, an advertisement in place of the button, or a
    // countdown. Readiness goes first, so an advertisement isn't offered while the coins can be
    // had without one.
    void OnUpdateVariables() {
        if (raising.IsRunning()) return;
        const StringTableUtils::TextsFrom texts(tableType);
        const bool isReady = BlackboardQueryUtils::IsReadyShopVipBonus();
        const bool offersAd = !isReady && MayCollectAgain();
        const int64_t due = BlackboardQueryUtils::GetNextShopVipBonusTimestamp();
        SetActive("VIP Collect Button", !offersAd);
        SetActive("Bonus AD Button", offersAd);
        Find("VIP Collect Button").SetBool(isReady);
        SetGlobalText("VIP Collect Button/Text 1",
                      AccountUtils::HasAccount() ? "BUTTON_SHOP_COLLECT" : "BUTTON_SHOP_JOIN");
        // Stopped ahead of the returns below, or an old countdown would go on writing over the
        // amount.
        timer->StopTimer();
        if (isReady) return SetGlobalText(VALUE_TEXT, "TEXT_SHOP_BONUS", GetVIPCoin());

        const auto update = Act<>(&VipBonusButtonController::OnUpdateVariables);
        // The countdown's text belongs to the button that is hidden now, so only a callback is set
        // for the due time. Both ways of waiting lead back to this method.
        if (offersAd) return sceneObject->GetOrAdd<SimpleReserveTimer>()->SetReserveCallback(due, update);
        timer->Init({.textElement = Ref<ContextElement>(Find(VALUE_TEXT)),
                     .timeFormatKey = "TIME_FORMAT_HHMMSS_TOTALHOUR",
                     .outputFormatKey = "SHOP_VIP_BONUS_OUTPUT_FORMAT",
                     .expireText = "Ended",
                     .callback = update});
        timer->StartTimer(due);
    }

    // The lounge's benefit flies to the coins, which then roll up by it.
    void SendGlobalVIPLoungeRewardEvent() const {
        EventSender::SendGlobalEvent({"OnVIPLoungeReward", 0, Ref(sceneObject)});
    }
    // Rolls from the coins without the lounge's share to the full amount, in the format of the
    // ready state, so the number continues the one that ShowLoungeBenefit has put there.
    void UpdateVIPLoungeRewardCredit() const {
        Get<MetaIncreaseNumber>()->Reset(Find(VALUE_TEXT),
                                         {.formatText = "TEXT_SHOP_BONUS",
                                          .from = TierUtils::GetVipCoinsWithoutLounge(TierUtils::GetMeTier()),
                                          .to = GetVIPCoin(),
                                          .seconds = 0.2f,
                                          .tableType = tableType});
    }

protected:
    void SetUp() override {
        // Set before anything can call OnUpdateVariables, which uses it unchecked.
        timer = sceneObject->GetOrAdd<RemainingTimerController>();
        Write("loungeBenefit", std::string("SHOP_BONUS"));
        OnClick("VIP Collect Button", &VipBonusButtonController::OnCollect);
        OnClick("Bonus AD Button", &VipBonusButtonController::CollectAgain);
        OnEvent("OnCalleeCallback", &VipBonusButtonController::OnUpdateVariables);
        FollowChanges(&VipBonusButtonController::OnUpdateVariables);
        OnUpdateVariables();
    }

private:
    using Error = ClientModels::Error;
    using MessageTrigger = IAMRouter::Trigger;
    static constexpr const char* VALUE_TEXT = "VIP Collect Button/Text 2";

    static int64_t GetVIPCoin() { return TierUtils::GetVipCoins(TierUtils::GetMeTier()); }

    // Built anew for each use, so the check whether an advertisement is on offer and the showing
    // of it describe the same one.
    AdsUtils::Offer GetAd() const {
        return {.placementVariableName = "shopBonus",
                .triggerType = AdsUtils::ChooseTrigger(MessageTrigger::INHOUSE_ADS_FOR_SHOP),
                .rewardType = "vip_bonus",
                .rewardAmount = 1,
                .contextId = GetContextId()};
    }
    bool MayCollectAgain() const {
        // Allows one advertisement for each bonus: with a bonus stamp of 1000, a claim at 400
        // leaves another one open, while a claim at 1500 closes it until the bonus stamp moves
        // past it. Who has never claimed counts as 0.
        return Read<int64_t>("/lastShopBonusVideoAdsClaimTimestamp", 0) < Read<int64_t>("/me/vipDailybonusTimestamp") &&
               AdsUtils::IsFree(GetAd());
    }

    Routine OnCollect() {
        IAMRouter::Instance()->TriggerIAM(MessageTrigger::CLICK_SHOP_BONUS);
        // The same question picks the button's label, so "join" leads to the club's popup and
        // "collect" to the request.
        if (AccountUtils::HasAccount()) co_await Collect();
        else co_await IAMUtils::OpenPopupCoroutine(sceneObject, ClientModels::ActionOpenPopupType::VIP_CLUB);
    }

    Routine Collect() {
        const auto answer =
            co_await Ask(KorvaneClientAPI::VipDailyBonusCollect, {}, {.apply = BonusRequests::CollectVip});
        OnCollectTimeBonus(bool(answer));
    }
    Routine CollectAgain() {
        // The request goes out only after the advertisement has paid for it. Otherwise the button
        // is merely redrawn, without the events that follow a request.
        if (!co_await AdsUtils::PayWithAd(this, GetAd())) co_return OnUpdateVariables();
        const auto answer = co_await Ask(KorvaneClientAPI::VideoAdsVipDailyBonusCollect, {},
                                         {.apply = BonusRequests::CollectVipForVideo});
        BonusRequests::NoteVideoRefusal(answer.error.errorCode);
        OnCollectTimeBonus(bool(answer));
    }

    // Runs after a refusal too: the animation and the sound are kept for a success, but the redraw
    // and the last two events come either way.
    void OnCollectTimeBonus(bool isSuccess) {
        if (isSuccess) {
            GetAnimator()->SetTrigger("Collect");
            GSManager::Play("UI_Button_Collect");
            EventSender::SendGlobalEvent("OnCreditEvent", {"UpdateNaviCredit", 0, true});
            // Has to be started before the update below, which then finds it running and leaves
            // the button to it.
            if (BlackboardQueryUtils::IsVipLoungeActiveBenefit()) raising = ShowLoungeBenefit();
        }
        OnUpdateVariables();
        EventSender::SendGlobalEvent({"RefreshTier"});
        EventSender::SendGlobalEvent({"OnCollectVipBonus"});
    }

    Routine ShowLoungeBenefit() {
        // Sets the button by hand, as OnUpdateVariables is locked out. It looks as if it can't be
        // collected, yet shows the amount without the lounge's share, from which the number will
        // roll.
        SetActive("VIP Collect Button", true);
        SetActive("Bonus AD Button", false);
        Find("VIP Collect Button").SetBool(false);
        SetGlobalText(VALUE_TEXT, "TEXT_SHOP_BONUS", TierUtils::GetVipCoinsWithoutLounge(TierUtils::GetMeTier()));
        // Made before the event is sent, so that an arrival reported at once isn't missed.
        EventTrigger arrived(this, "OnVIPLoungeRewardArrived");
        // If no arrival is reported, the number still rolls after three seconds and the button
        // doesn't stay locked.
        TimerTrigger timeout(3);
        SendGlobalVIPLoungeRewardEvent();
        co_await WaitUntilTrigger(&arrived, &timeout);
        UpdateVIPLoungeRewardCredit();
        // Leaves time for the roll of 0.2 seconds and about one more second to read the result
        // before the countdown or the advertisement takes its place.
        co_await RealSeconds(1.2f);
        raising.Stop();  // so that it counts as over
        OnUpdateVariables();
    }

    Ref<RemainingTimerController> timer;
    // Serves as the animation and as the lock that OnUpdateVariables checks.
    SoleRoutine raising;
};
DESCRIBE(VipBonusButtonController, View, FIELDS(tableType),
         OPERATIONS(OnUpdateVariables, SendGlobalVIPLoungeRewardEvent, UpdateVIPLoungeRewardCredit))

}
