/*
 * Shows coins, gems and level progress in the top bar. Watched state values and two credit events
 * set the counters rolling to a new target, while the level part is redrawn as a whole when the
 * level or either experience value changes.
 */
#include "lobby/ingame/BarView.h"
#include "lobby/ingame/counters/CoinCounters.h"
#include "state/PlayerRecord.h"
#include "views/effects/Suspense.h"

namespace Korvane {

using namespace BlackboardQueryUtils;

namespace {

constexpr StateValue<int64_t> EXP_LEFT{"/me/requiredExp"}, EXP_OF_LEVEL{"/me/requiredExpMax"};

// The top bar of the lobby and of a room: the player's coins and gems, which roll up, and his way to the next level.
class NavigationBar : public BarView {
    OBJECT(NavigationBar)

protected:
    void SetUp() override {
        Follow("Coins", GetMyCoin, Untold::GetCoins, 10'000, "UpdateNaviCredit");
        Follow("Gems", GetMyGem, Untold::GetGems, 10, "UpdateNaviGem");
        Watch(GetMyLevel, &NavigationBar::ShowLevel);
        Watch(EXP_LEFT, &NavigationBar::ShowLevel);
        Watch(EXP_OF_LEVEL, &NavigationBar::ShowLevel);
    }

private:
    void Follow(std::string_view name, StateValue<int64_t> owned, int64_t (*untold)(), int64_t unit,
                std::string_view eventName) {
        const Element text = Find(name).Find("Text");
        const auto counter = text.Get<UpdateNaviUserCoins>();
        // What the player hasn't been told of yet is held back: 50,000 owned with 20,000 untold
        // shows 30,000. It doesn't go below zero.
        const auto amount = [=] { return std::max<int64_t>(owned() - untold(), 0); };
        counter->Init(text, unit, amount(), amount(), 0.5f, 1.2f, 0.3f, 2, "TEXT_COMMA_NUMBER",
                      "TEXT_NAVI_SIMPLE_NUMBER");
        const auto roll = [=] { counter->SetTarget(amount(), false); };
        Watch(owned, roll);
        // The untold part can change while the owned amount stays the same, which Watch wouldn't
        // notice.
        OnCreditEvent(eventName, roll);
    }

    void ShowLevel() {
        SetText("Level/Star/Text", std::to_string(GetMyLevel()));
        Find("Level/Gauge").SetFloat(GetCurrentExpRatio());
        const int64_t all = EXP_OF_LEVEL();
        // Rounds down, so 349 of 1,000 shows 34. Without a total it shows 100 instead of dividing
        // by zero.
        SetGlobalText("Level/Text Percent", "TEXT_NAVI_LEVEL_PERCENT", all > 0 ? GetCurrentExp() * 100 / all : 100);
    }
};
DESCRIBE(NavigationBar, BarView)

}

}
