/*
 * Plays the daily wheel, whose result is already in the state, and runs the lobby button that
 * opens it. RaisePrizes writes the prizes on the wheel, first the lower ones if they were raised.
 * A click on spin puts the event and the jackpot flag in the blackboard and sends "OnSpin"; Turn
 * then stops the wheel at the server's index and shows the sum with its parts. The lobby button
 * keeps its event tag and its count of spins up to date.
 */
#include "core/text/StringTableUtils.h"
#include "lobby/bonus/DailySpinEvent.h"
#include "slot/engine/sound/GSManager.h"
#include "state/Lists.h"
#include "state/PassiveEventManager.h"
#include "state/rules/NumberUtils.h"
#include "state/shop/Purchases.h"
#include "views/PopupView.h"
#include "views/effects/ChaseTypeLong.h"
#include "views/effects/CoinShower.h"
#include "views/effects/LabelledWheel.h"
#include "wire/enums/Event.h"
#include "wire/messages/Bonus.h"

namespace Korvane {

using BlackboardQueryUtils::ItemAt;
using StringTableUtils::GetGlobalText;

// A wheel of coins whose result the server has decided. Its graph tells it the prizes, and on "OnSpin" what was won.
class DailyWheelPopup : public PopupView {
    OBJECT(DailyWheelPopup)

    // Where the server has raised them, the player sees from what.
    Routine RaisePrizes(List<int64_t> before, List<int64_t> coins, std::string textKey) {
        // The numerator is in hundredths, so 100 means that nothing was raised and 150 is one and
        // a half times.
        if (const int64_t event = GetEventNumerator(); event > 100) {
            SetGlobalText("Intro", "DAILY_BONUS_EVENT_INFO", NumberUtils::GetMultiplierFromNumerator(event));
            // The coins passed in become the old prizes and whatever came as `before` is dropped;
            // the raised ones are worked out from them.
            before = std::exchange(coins, {});
            for (const int64_t each : before) coins.push_back(NumberUtils::GetMultiplierNumeratorValue(each, event));
        }
        if (!before.empty()) {
            // The player can't start the wheel while it still shows the old prizes.
            Find("Button Spin").SetBool(false);
            SetPrizes(before, textKey);
            co_await Seconds(1.5f);
            GSManager::Play("UI_Coin_Add");
            Find("Button Spin").SetBool(true);
        }
        SetPrizes(coins, textKey);
    }

    Routine Turn(int64_t forWheel, int64_t forReturn, int64_t forFriends) {
        co_await Find("Wheel").Get<LabelledWheel>()->Turn(Read<int>("/dailyBonusResult/wheelBonus/rewardIndex"));
        // The click handler wrote the flag before "OnSpin". The result waits until the jackpot's
        // popup is done.
        if (Read<bool>("isJackpot")) co_await ShowPopup("Popup Wheel Jackpot Scene", {{"credit", forWheel}});
        SetActive("Intro", false);
        SetActive("Jackpot", false);
        SetActive("Result", true);
        GSManager::Play("UI_Coin_Booster_Result");
        SetGlobalText("Result/Text Total", "COMMA_STYLE_COIN", forWheel + forReturn + forFriends);
        // The parts show only if something came on top of the wheel: 500, 0 and 20 give a total of
        // 520 and two lines, while 500 alone gives just the total.
        SetActive("Result/Text Parts", forReturn + forFriends > 0);
        std::string parts = GetGlobalText("DAILY_BONUS_PART_WHEEL", {forWheel});
        if (forReturn > 0) parts += '\n' + GetGlobalText("DAILY_BONUS_PART_RETURN", {forReturn});
        if (forFriends > 0) parts += '\n' + GetGlobalText("DAILY_BONUS_PART_FRIENDS", {forFriends});
        SetText("Result/Text Parts", parts);
    }

protected:
    void SetUp() override {
        OnClick("Button Spin", [this] {
            SetActive("Button Spin", false);
            // Both values have to be written before "OnSpin" goes out, since Turn reads the flag.
            Write("event", GetEventNumerator());
            using enum ClientModels::DailyBonusWheelRewardType;
            Write("isJackpot", Read<ClientModels::DailyBonusWheelRewardType>("/dailyBonusResult/wheelBonus/rewardType",
                                                                             CREDIT) == JACKPOT);
            Root().Send({"OnSpin"});
        });
        OnClick("Result/Button Collect", [this] {
            CoinShower::Start(*Find("Result/Text Total").GetObject());
            Close();
        });
        // Only the first jackpot of the list is shown, and without one its sign is switched off.
        Blackboard* const jackpot = ItemAt(Read<BlackboardList>("/dailyBonusResult/jackpotList", {}), 0);
        SetActive("Jackpot", jackpot);
        if (jackpot) ChaseTypeLong::ShowJackpot(Find("Jackpot/Text"), jackpot, NumberUtils::GetGlobalDenominator());
    }
    void OnBack() override {
        // Back goes through the button that is showing, so the same steps run as on a click. While
        // the wheel turns neither shows, and back does nothing.
        if (Find("Button Spin").IsActive()) Find("Button Spin").Click();
        else if (Find("Result").IsActive()) Find("Result/Button Collect").Click();
    }

private:
    // By which the server has multiplied the wheel, whatever event runs by now.
    int64_t GetEventNumerator() const {
        // Rounded, because a product such as 100 * 1.15 comes out just below 115 and a plain cast
        // would make it 114.
        return static_cast<int64_t>(std::round(100 * Read<double>("/dailyBonusResult/multiplier", 1)));
    }

    // Clockwise from the top. The jackpot stands there without coins.
    void SetPrizes(List<int64_t> coins, std::string textKey) {
        std::vector<std::string> labels;
        // An entry of 0 coins is labelled as the jackpot instead of with a number.
        for (const int64_t each : coins) labels.push_back(GetGlobalText(each > 0 ? textKey : "WHEEL_JACKPOT", {each}));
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
        FollowChanges(&DailySpinButton::Show);
        Show();
    }

private:
    void Show() {
        ShowDailySpinEvent(*sceneObject);
        ShowCount();
    }
    void ShowCount() {
        using enum ClientModels::MetaJackpotType;
        // Both kinds of spin share the badge: 2 of one and 1 of the other show 3, and it goes away
        // at 0.
        const int count = BlackboardQueryUtils::GetDailySpinCount(DAILY_BONUS) +
                          BlackboardQueryUtils::GetDailySpinCount(DAILY_MEGA_WHEEL);
        SetActive("Badge", count > 0);
        SetNumber("Badge/Text", count);
    }
};
DESCRIBE(DailySpinButton, View)

}
