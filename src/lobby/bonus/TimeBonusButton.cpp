#include "app/messages/IAMRouter.h"
#include "core/text/StringTableUtils.h"
#include "lobby/bonus/TimeBonus.h"
#include "state/PassiveEventManager.h"
#include "state/PlayerRecord.h"
#include "state/rules/TimeUtils.h"
#include "views/effects/CoinShower.h"
#include "wire/messages/Event.h"

namespace Korvane {

// Offers the time bonus, or counts down to the next one. Its graph collects it on "OnCollect".
class TimeBonusButton : public View {
    OBJECT(TimeBonusButton)

    void OnEnable() override {
        View::OnEnable();
        Refresh();
    }

    void Refresh() {
        counting.Stop();
        counting = CountDown();
    }
    void ShowCollected() {
        CoinShower::Start(*sceneObject);
        IAMRouter::Instance()->TriggerIAM(IAMRouter::Trigger::COLLECT_TIMED_BONUS);
    }

protected:
    void SetUp() override {
        OnClick("Ready", [this] { Root().Send({"OnCollect"}); });
        OnEvent("OnPassiveEvent", ANY_EVENT_NAME, &TimeBonusButton::Refresh);
        OnEvent("RefreshTier", &TimeBonusButton::Refresh);
    }

private:
    Routine CountDown() {
        using namespace BlackboardQueryUtils;
        const EventRef event = PassiveEventManager::GetActiveEventInfo(ClientModels::EventInfoType::TIME_BONUS);
        StateValue<int>{"/timeBonusEventID"}.Set(event ? event->id : 0);
        const int64_t numerator = PassiveEventManager::GetEventInfoMultiplierNumerator(event);
        const int64_t coins = TimeBonusUtils::GetCoins(GetMyLevel(), GetMyTier(), numerator).value_or(0);
        SetGlobalText("Ready/Text Coins", "COMMA_STYLE_COIN", coins);
        SetGlobalText("Waiting/Text Coins", "TIME_BONUS_NEXT", coins);

        const int64_t last = Read<int64_t>("/lastCollectTimestamp", 0), due = TimeBonusUtils::GetDueTimestamp();
        for (int64_t now; (now = TimeUtils::GetTimeStamp()) < due; co_await RealSeconds(0.5f)) {
            ShowReady(false);
            SetText("Waiting/Gauge/Text", TimeUtils::GetRemainingTimeText(due, "TIME_FORMAT_HHMMSS", 0, "", "", false));
            Find("Waiting/Gauge").SetFloat(Clamp01(static_cast<float>(now - last) / static_cast<float>(due - last)));
        }
        ShowReady(true);
    }
    void ShowReady(bool isReady) {
        SetActive("Ready", isReady);
        SetActive("Waiting", !isReady);
    }

    Routine counting;
};
DESCRIBE(TimeBonusButton, View, OPERATIONS(Refresh, ShowCollected))

}
