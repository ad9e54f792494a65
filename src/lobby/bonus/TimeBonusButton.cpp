/*
 * Switches the lobby's time bonus between ready and waiting. Refresh works out the coins and texts
 * and starts a countdown to the due time, which calls ShowWaiting along the way and ShowReady at
 * its end. A click when ready goes to the graph or to the lucky spin, and an advertisement can cut
 * the wait short. Both the lucky spin and the advertisement end in Refresh, because what is due
 * may have changed.
 */
#include "app/ads/AdsUtils.h"
#include "app/loading/MetaBundleUtils.h"
#include "app/messages/IAMRouter.h"
#include "app/requests/BonusRequests.h"
#include "core/text/StringTableUtils.h"
#include "device/NativeHelper.h"
#include "lobby/bonus/TimeBonus.h"
#include "net/KorvaneClientAPI.h"
#include "state/PassiveEventManager.h"
#include "state/PlayerRecord.h"
#include "state/metagames/LuckySpin.h"
#include "state/rules/TimeUtils.h"
#include "views/effects/CoinShower.h"
#include "views/timers/Countdown.h"
#include "wire/enums/Event.h"
#include "wire/enums/Inbox.h"
#include "wire/messages/Bonus.h"
#include "wire/messages/Common.h"

namespace Korvane {

// Offers the time bonus, or counts down to the next one. Its graph collects it on "OnCollect". After some in a row, the
// lucky spin takes its place.
class TimeBonusButton : public View {
    OBJECT(TimeBonusButton)

    void OnEnable() override {
        View::OnEnable();
        Refresh();
    }

    void Refresh() {
        using namespace BlackboardQueryUtils;
        const EventRef event = PassiveEventManager::GetActiveEventInfo(ClientModels::EventInfoType::TIME_BONUS);
        StateValue<int>{"/timeBonusEventID"}.Set(IdOf(event));
        const int64_t numerator = PassiveEventManager::GetEventInfoMultiplierNumerator(event);
        // Shows 0 as long as the server hasn't told how the coins are made up.
        const int64_t coins = TimeBonusUtils::GetCoins(GetMyLevel(), GetMyTier(), numerator).value_or(0);
        const bool isLucky = LuckySpin::IsNext();
        SetGlobalText("Ready/Text", isLucky ? "LUCKY_SPIN_TITLE" : "TIME_BONUS_COLLECT");
        SetGlobalText("Ready/Text Coins", isLucky ? "LUCKY_SPIN_OFFER" : "COMMA_STYLE_COIN", coins);
        SetGlobalText("Waiting/Text Coins", isLucky ? "LUCKY_SPIN_NEXT" : "TIME_BONUS_NEXT", coins);
        const bool canRefill = CanRefill();
        SetActive("Waiting/Hourglass", !canRefill);
        SetActive("Waiting/Button Refill", canRefill);
        // Each Refresh starts it anew, so a due time that has moved is taken over here.
        countdown.Start(*this, TimeBonusUtils::GetDueTimestamp(), Bind(this, &TimeBonusButton::ShowWaiting),
                        [this] { ShowReady(true); });
    }
    void ShowCollected() {
        CoinShower::Start(*sceneObject);
        EventSender::SendGlobalEvent({"OnVIPLoungeReward", 0, Ref(sceneObject)});
        using Trigger = IAMRouter::Trigger;
        // At most one of the two is shown. With push on, the first is skipped; with push off it
        // goes first, and the other follows only if it wasn't triggered.
        if (NativeHelper::GetPushNotificationSubscribed() ||
            !IAMRouter::Instance()->TriggerIAM(Trigger::TIMEBONUS_WITH_PUSH_OFF))
            IAMRouter::Instance()->TriggerIAM(Trigger::COLLECT_TIMED_BONUS);
    }

protected:
    void SetUp() override {
        OnClick("Ready", [this] {
            // Asked again at the click, not remembered from the last Refresh.
            if (LuckySpin::IsNext()) OpenLuckySpin();
            else Root().Send({"OnCollect"});
        });
        OnClick("Waiting/Button Refill", &TimeBonusButton::Refill);
        FollowChanges(&TimeBonusButton::Refresh);
    }

private:
    // For an advertisement the wait is over, once a day.
    static AdsUtils::Offer GetAd() {
        return {.placementVariableName = "timebonus",
                .triggerType = ClientModels::InAppMessageTriggerType::INHOUSE_ADS_FOR_TIME_COLLECT,
                .rewardType = "time_bonus",
                .rewardAmount = 1};
    }
    bool CanRefill() const {
        const auto day = [](int64_t moment) { return moment / TimeUtils::ONE_DAY_MS; };
        // Compares whole day numbers, not 24 hours: a claim in the last minute of a day allows
        // another one a minute later. A player who never claimed has 0, which lies before today.
        return day(Read<int64_t>("/me/lastVideoAdsClaimTimestamp", 0)) < day(TimeUtils::GetTimeStamp()) &&
               AdsUtils::IsFree(GetAd());
    }
    Routine Refill() {
        // If the advertisement doesn't pay, nothing is asked of the server and the wait goes on as
        // it was.
        if (!co_await AdsUtils::PayWithAd(this, GetAd())) co_return;
        co_await Ask(KorvaneClientAPI::VideoAdsCliam, {}, {.apply = BonusRequests::RefillTimeBonus});
        Refresh();
    }
    Routine OpenLuckySpin() {
        constexpr const char* BUNDLE = "mgluckyspin";
        {
            // Lives only to the end of this block, so it covers the loading and is gone before the
            // popup opens.
            const MetaPopupUtils::LoadingCover cover;
            if (!co_await MetaBundleUtils::LoadContentBundleCoroutine({.bundles = {BUNDLE}})) co_return;
        }
        co_await ShowPopup(PopupScene(BUNDLE, "Popup Lucky Spin Scene"));
        // Runs once the popup is done, as another bonus may be next by then.
        Refresh();
    }
    void ShowWaiting(int64_t left) {
        const int64_t due = TimeBonusUtils::GetDueTimestamp(), last = Read<int64_t>("/lastCollectTimestamp", 0);
        ShowReady(false);
        SetText("Waiting/Gauge/Text", TimeUtils::GetRemainingTimeText(due, {.textKey = "TIME_FORMAT_HHMMSS"}));
        // The share of the wait that is over: with 15 of 60 minutes left it's 1 - 0.25 = 0.75. The
        // whole is measured from the last collection, so it follows an event that shortens the
        // wait.
        Find("Waiting/Gauge").SetFloat(Clamp01(1 - static_cast<float>(left) / static_cast<float>(due - last)));
    }
    void ShowReady(bool isReady) {
        SetActive("Ready", isReady);
        SetActive("Waiting", !isReady);
    }

    Countdown countdown;
};
DESCRIBE(TimeBonusButton, View, OPERATIONS(Refresh, ShowCollected))

}
