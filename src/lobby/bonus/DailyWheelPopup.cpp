#include "engine/object/World.h"
#include "slot/engine/sound/GSManager.h"
#include "state/StateValue.h"
#include "state/shop/Purchases.h"
#include "views/PopupView.h"
#include "views/effects/CoinShower.h"

namespace Korvane {

// A wheel of coins whose result the server has decided. Its graph tells it the prizes, and on "OnSpin" where to stop.
class DailyWheelPopup : public PopupView {
    OBJECT(DailyWheelPopup)

    Ref<SceneObject> wheel;
    Ref<SceneObject> segment;  // inactive, at the top of the wheel
    float seconds = 4.5f;

    // Clockwise from the top.
    void SetPrizes(List<int64_t> coins, std::string textKey) {
        InitProperty();
        prizeCount = static_cast<int>(coins.size());
        for (int i = 0; i < prizeCount; ++i) {
            SceneObject& made = Clone(*segment, wheel);
            made.transform.rotation = Quaternion::Angles({0, 0, -GetAngle(i)});
            made.SetActive(true);
            Element::Of(&made).Find("Text").SetGlobalText(textKey, coins[i]);
        }
    }
    // Whether the player has a spin.
    void Offer(int spinCount) {
        SetActive("Button Spin", spinCount > 0);
        SetActive("Text Tomorrow", spinCount < 1);
    }

    Routine Turn(int index, int64_t wheelCoins, int64_t totalCoins) {
        const float whole = 5 * 360 + GetAngle(index);
        int segmentsPassed = 0;
        for (float passed = 0; passed < seconds;) {
            passed = std::min(seconds, passed + World::Current().clock.delta);
            const float angle = whole * (1 - std::pow(1 - passed / seconds, 3.0f));
            wheel->transform.rotation = Quaternion::Angles({0, 0, angle});
            const int reached = static_cast<int>(angle / GetAngle(1) + 0.5f);
            if (std::exchange(segmentsPassed, reached) != reached) GSManager::Play("UI_Button");
            co_await NextFrame();
        }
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
            SetActive("Button Close", false);
            CountsCoins.Set(false);
            Root().Send({"OnSpin"});
        });
        OnClick("Result/Button Collect", [this] {
            CoinShower::Start(*Find("Result/Text Total").GetObject());
            Close();
        });
    }
    void OnClose() override {
        CountsCoins.Set(true);
        EventSender::SendGlobalEvent("OnCreditEvent", {"UpdateNaviCredit"});
    }
    void OnBack() override {
        if (Find("Result").IsActive()) Find("Result/Button Collect").Click();
        else PopupView::OnBack();
    }

private:
    // The top bar would tell the prize before the wheel does.
    static constexpr BlackboardQueryUtils::StateValue<bool> CountsCoins{"/isPossibleUpdateNavi"};

    float GetAngle(int index) const {
        return 360.0f * static_cast<float>(index) / static_cast<float>(std::max(prizeCount, 1));
    }

    int prizeCount = 0;
};
DESCRIBE(DailyWheelPopup, PopupView, FIELDS(wheel, segment, seconds), OPERATIONS(SetPrizes, Offer, Turn))

// Opens the wheel of the daily spin, and tells how many spins the player has.
class DailySpinButton : public View {
    OBJECT(DailySpinButton)

protected:
    void SetUp() override {
        OnClick("", &DailySpinButton::Open);
        ShowCount();
    }

private:
    Routine Open() {
        co_await ShowPopup("Daily Spin Scene");
        ShowCount();
    }
    void ShowCount() {
        const int count = BlackboardQueryUtils::GetDailySpinCount(ClientModels::MetaJackpotType::DAILY_BONUS);
        SetActive("Badge", count > 0);
        SetNumber("Badge/Text", count);
    }
};
DESCRIBE(DailySpinButton, View)

}
