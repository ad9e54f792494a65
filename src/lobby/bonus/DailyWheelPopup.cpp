#include "core/text/StringTableUtils.h"
#include "lobby/bonus/DailySpinEvent.h"
#include "slot/engine/sound/GSManager.h"
#include "state/PassiveEventManager.h"
#include "state/shop/Purchases.h"
#include "views/PopupView.h"
#include "views/effects/CoinShower.h"
#include "views/effects/LabelledWheel.h"

namespace Korvane {

// A wheel of coins whose result the server has decided. Its graph tells it the prizes, and on "OnSpin" where to stop.
class DailyWheelPopup : public PopupView {
    OBJECT(DailyWheelPopup)

    // Where the server has raised them, the player sees from what.
    Routine RaisePrizes(List<int64_t> before, List<int64_t> coins, std::string textKey) {
        if (!before.empty()) {
            Find("Button Spin").SetBool(false);
            SetPrizes(before, textKey);
            co_await Seconds(1.5f);
            GSManager::Play("UI_Coin_Add");
            Find("Button Spin").SetBool(true);
        }
        SetPrizes(coins, textKey);
    }

    Routine Turn(int index, int64_t wheelCoins, int64_t totalCoins) {
        co_await Find("Wheel").Get<LabelledWheel>()->Turn(index);
        SetActive("Intro", false);
        SetActive("Result", true);
        SetGlobalText("Result/Text Total", "COMMA_STYLE_COIN", totalCoins);
        SetActive("Result/Text Parts", totalCoins != wheelCoins);
        SetGlobalText("Result/Text Parts", "DAILY_BONUS_PARTS", wheelCoins, totalCoins - wheelCoins);
    }

protected:
    void SetUp() override {
        OnClick("Button Spin", [this] {
            SetActive("Button Spin", false);
            Root().Send({"OnSpin"});
        });
        OnClick("Result/Button Collect", [this] {
            CoinShower::Start(*Find("Result/Text Total").GetObject());
            Close();
        });
    }
    void OnBack() override {
        if (Find("Result").IsActive()) Find("Result/Button Collect").Click();
    }

private:
    // Clockwise from the top.
    void SetPrizes(List<int64_t> coins, std::string textKey) {
        std::vector<std::string> labels;
        for (const int64_t each : coins) labels.push_back(StringTableUtils::GetGlobalText(textKey, {each}));
        Find("Wheel").Get<LabelledWheel>()->SetLabels(labels);
    }
};
DESCRIBE(DailyWheelPopup, PopupView, OPERATIONS(RaisePrizes, Turn))

// Opens the wheel of the daily spin, and tells how many spins the player has.
class DailySpinButton : public View {
    OBJECT(DailySpinButton)

protected:
    void SetUp() override {
        OnClick("", [this] { OpenPopup("Daily Spin Scene"); });
        OnMetaEvent("ChangedPopupCount", &DailySpinButton::ShowCount);  // any popup may have given or taken some
        for (const char* const name :
             {PassiveEventManager::START_PASSIVE_EVENT, PassiveEventManager::REFRESH_PASSIVE_EVENT})
            OnEvent(PassiveEventManager::ON_PASSIVE_EVENT, name, &DailySpinButton::ShowEvent);
        ShowCount();
        ShowEvent();
    }

private:
    void ShowEvent() { ShowDailySpinEvent(*sceneObject); }
    void ShowCount() {
        using enum ClientModels::MetaJackpotType;
        const int count = BlackboardQueryUtils::GetDailySpinCount(DAILY_BONUS) +
                          BlackboardQueryUtils::GetDailySpinCount(DAILY_MEGA_WHEEL);
        SetActive("Badge", count > 0);
        SetNumber("Badge/Text", count);
    }
};
DESCRIBE(DailySpinButton, View)

}
