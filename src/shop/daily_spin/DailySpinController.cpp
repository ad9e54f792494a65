/*
 * Runs the popup of the daily and the mega wheel, which share their code and differ by isMega.
 * SpinOn asks the server for a spin, keeps the answer under "response" on the board, turns the
 * wheel to the index found there, and repeats while the button is on automatic. isBusy keeps a
 * second run from starting. isOutdated remembers changes that arrive during a turn, so that the
 * prizes are renewed before the next spin or after the last.
 */
#include "analytics/ShopEvents.h"
#include "app/messages/IAMRouter.h"
#include "app/requests/BonusRequests.h"
#include "copiers/ClientAPI2Blackboard.h"
#include "net/KorvaneClientAPI.h"
#include "shop/Shop.h"
#include "shop/ShopWords.h"
#include "shop/daily_spin/DailySpinButtonController.h"
#include "slot/engine/sound/GSManager.h"
#include "state/UserSync.h"
#include "state/games/Jackpots.h"
#include "state/shop/Purchases.h"
#include "state/shop/WheelCoins.h"
#include "views/effects/ChaseTypeLong.h"
#include "views/effects/CoinShower.h"
#include "views/effects/LabelledWheel.h"
#include "wire/enums/Event.h"
#include "wire/enums/Lobby.h"
#include "wire/messages/Bonus.h"
#include "wire/messages/Session.h"

namespace Korvane::Shopping {

using ClientModels::MetaJackpotType;

// The daily wheel and the mega wheel, each with the spins that the player has and a way to more.
class DailySpinController : public PopupView {
    OBJECT(DailySpinController)

    void UpdateSpinButton() {
        const int count = GetSpinCount();
        const Data mega = GetMegaProduct();
        SetGlobalText("Text Spins", "DAILY_SPIN_LEFT", count);
        // At most one of these four shows: the wheel picks the pair, and having a spin decides
        // between spinning and buying. With no spins and nothing on sale, all four are hidden.
        SetActive("Button Auto Spin", !isMega && count > 0);
        SetActive("Button Mega Spin", isMega && count > 0);
        SetActive("Button Buy Daily Spin", !isMega && count < 1 && GetShopBB(ShopType::DAILY_BONUS));
        SetActive("Button Buy Mega Wheel Spin", isMega && count < 1 && mega);
        SetGlobalText("Button Buy Mega Wheel Spin/Text", "BUTTON_DAILY_SPIN_BUY_MEGA_SPINS",
                      ReadValue<double>(mega, "price"));
    }

    // The count may have changed while the shop was open, so the buttons are set again after it.
    Routine OpenSpinShopPopupCoroutine() {
        co_await ShowPopup("Popup Daily Bonus Shop Scene");
        UpdateSpinButton();
    }

protected:
    void SetUp() override {
        OnEvent("OnDailySpin", &DailySpinController::SpinOn);
        OnClick("Button Mega Spin", &DailySpinController::SpinOn);
        OnClick("Button Buy Daily Spin", &DailySpinController::OpenSpinShopPopupCoroutine);
        OnClick("Button Buy Mega Wheel Spin", &DailySpinController::BuyMegaSpin);
        OnClick("Button Odds", &DailySpinController::ShowOdds);
        SetActive("Tabs", !Read<List<int64_t>>("/values/dailyMegaWheel/wheelBaseCreditList", {}).empty());
        // While idle, SetBusy(false) acts on the change at once, since it renews whatever is
        // outdated. During a spin just the mark is set, and the next Spin or the end of SpinOn
        // picks it up.
        FollowChanges([this] {
            isOutdated = true;
            if (!isBusy) SetBusy(false);
        });

        // The mega wheel comes first if only that has spins.
        ShowWheel(GetDailySpinCount(MetaJackpotType::DAILY_MEGA_WHEEL) > 0 &&
                  GetDailySpinCount(MetaJackpotType::DAILY_BONUS) <= 0);
        // Comes after ShowWheel, which finds the event and draws the current prizes; RaisePrizes
        // then draws the lower ones over them.
        raising = RaisePrizes();
        Find("Tabs").SetInt(isMega);
        OnClick("Tabs", [this] { ShowWheel(Find("Tabs").GetInt() == 1); });
    }
    void OnClose() override { IAMRouter::Instance()->TriggerIAM(IAMRouter::Trigger::CLOSE_DAILY_SPIN); }

private:
    MetaJackpotType GetKind() const {
        return isMega ? MetaJackpotType::DAILY_MEGA_WHEEL : MetaJackpotType::DAILY_BONUS;
    }
    int GetSpinCount() const { return GetDailySpinCount(GetKind()); }
    // The first product of the first group is the one on sale. UpdateSpinButton hides the buy
    // button when there is none.
    static Data GetMegaProduct() {
        return ItemAt(GetProductList(ItemAt(GetShopProductGroups(ShopType::MEGA_WHEEL), 0)), 0);
    }
    Ref<LabelledWheel> GetWheel() const { return Find(isMega ? "Mega Wheel" : "Wheel").Get<LabelledWheel>(); }

    void ShowWheel(bool showsMega) {
        isMega = showsMega;
        SetActive("Wheel", !isMega);
        SetActive("Mega Wheel", isMega);
        SetGlobalText("Text Info", isMega ? "DAILY_SPIN_MEGA_INFO" : "DAILY_SPIN_INFO");
        SetText("Text Won", "");
        Renew();
        SetBusy(false);
    }

    // With what multiplies them now. Never while the wheel turns: it has to stop at what was won.
    void Renew() {
        isOutdated = false;
        // The event has to be found first, because the prizes and the jackpot are both multiplied
        // by its numerator. The jackpot is drawn at once from what is known, and again when
        // FollowJackpot has its answer.
        event = FindEvent({EventInfoType::DAILY_WHEEL_MULTIPLY});
        ShowPrizes();
        ShowJackpot();
        learning = FollowJackpot();
    }

    // From what the server tells now.
    Routine FollowJackpot() {
        if (co_await BonusRequests::LearnJackpot(GetKind())) ShowJackpot();
    }
    void ShowJackpot() const {
        Data jackpot = ItemAt(ReadValue<BlackboardList>(GetMetaJackpotInfo(GetKind()), "value"), 0);
        SetActive("Jackpot", jackpot);
        // Without a jackpot its area stays hidden, and the steps below need its data.
        if (!jackpot) return;
        BlackboardUtils::SetOrCreateValue(jackpot, "progress", int64_t{0});
        ChaseTypeLong::ShowJackpot(Find("Jackpot/Text"), jackpot, PassiveEventManager::GetPromisedNumerator(event));
    }

    // Where the server has raised them, the player first sees from what.
    Routine RaisePrizes() {
        const int64_t inflation = NumberUtils::GetShopInflationNumerator(ShopType::DAILY_BONUS);
        // An inflation no higher than the denominator has raised nothing. Otherwise, with a
        // denominator of 100 and an inflation of 150, a prize of 3000 coins shows as 2000 for a
        // second and a half and then as 3000, before any event's multiplier.
        if (inflation <= GetGlobalDenominator()) co_return;
        ShowPrizes(inflation);
        co_await Seconds(1.5f);
        // A spin that began during the wait has already drawn the raised prizes itself.
        if (isBusy) co_return;
        GSManager::Play("UI_Coin_Add");
        ShowPrizes();
    }

    // The default divides by the denominator itself, which leaves the coins as they are;
    // RaisePrizes passes the inflation to take it out again.
    void ShowPrizes(int64_t withoutInflation = GetGlobalDenominator()) {
        const int64_t numerator = PassiveEventManager::GetPromisedNumerator(event);
        SetActive("Badge Area", bool(event));
        SetText("Badge Area/Text", DescribeBoost(ShopType::DAILY_BONUS, numerator, "SHOP_ITEM_EVENT_PERCENT",
                                                 "TEXT_DAILY_WHEEL_MULTIPLIER"));
        std::vector<std::string> labels;
        // A prize without coins is labelled as the jackpot. The labels keep the order of this
        // list, and Spin turns to an index from the server, so both must count the segments alike.
        for (const int64_t coins : GetWheelCoins(isMega ? MEGA_WHEEL : DAILY_WHEEL, false))
            labels.push_back(
                GetGlobalText(coins > 0 ? "SHOP_WHEEL_COINS" : "WHEEL_JACKPOT",
                              {GetMultiplierNumeratorValue(
                                  NumberUtils::GetDevideNumeratorValue(coins, withoutInflation), numerator)}));
        GetWheel()->SetLabels(labels);
    }

    // Passing false does more than clear the flag: it sets the buttons by the current count and
    // renews an outdated wheel. That is why it is also called when nothing was busy.
    void SetBusy(bool busy) {
        isBusy = busy;
        SetActive("Button Close", !isBusy);
        SetActive("Button Odds", !isBusy && Read<bool>("/values/misc/PROBS_ENABLE", false));
        SetActive("Tab Cover", isBusy);
        Find("Button Mega Spin").SetBool(!isBusy);
        if (isBusy) return;
        UpdateSpinButton();
        if (isOutdated) Renew();
    }

    // Once, or for as long as the button is on automatic. Several wins are summed up at the end.
    Routine SpinOn() {
        if (isBusy) co_return;
        SetBusy(true);
        const auto button = Find("Button Auto Spin").Get<DailySpinButtonController>();
        auto wins = List<int64_t>::Empty();
        auto jackpots = List<bool>::Empty();
        // A spin that the server did not grant returns false and adds no win, which also ends an
        // automatic run.
        while (co_await Spin(button->IsAuto())) {
            wins.push_back(Read<int64_t>("response/earnCredit"));
            jackpots.push_back(HasWonJackpot());
            if (button->IsAuto()) co_await Seconds(0.8f);
            // IsAuto is asked again after the pause, since a press may have ended the run
            // meanwhile. Stopping during the third spin still counts that spin, so three wins go
            // to the total popup; a single tap gives one win and no such popup.
            if (!button->IsAuto() || GetSpinCount() < 1) break;
        }
        // A tap has cleared the button's gate, and this opens it again for the next press. It also
        // puts the button back to its first look when the spins ran out.
        button->ForceStopAuto();
        SetBusy(false);
        if (wins.size() > 1)
            OpenPopup("Popup Contents Total Result Scene",
                      {{"_prizeList", wins}, {"_isJackpotList", jackpots}, {"_isFromDailySpin", true}});
    }

    // Returns false when no spin was granted, and true once the wheel has stopped and the win is
    // shown.
    Task<bool> Spin(bool isAuto) {
        const Suspense suspense;
        SetText("Text Won", "");
        // Renew also finds the event whose id goes with the request below, so the prizes on the
        // wheel and the terms asked for belong together.
        if (isOutdated) Renew();
        else ShowPrizes();  // which may still be raised
        // A late answer about the jackpot would otherwise redraw it during the turn. FollowJackpot
        // starts anew once the win is shown.
        learning.Stop();
        Find("Jackpot/Text").Get<ChaseTypeLong>()->Stand();
        if (!(isMega ? co_await AskForMegaSpin() : co_await AskForSpin(isAuto))) {
            isOutdated = true;  // what it has shown is over
            co_return false;
        }
        SetGlobalText("Text Spins", "DAILY_SPIN_LEFT", GetSpinCount());

        const auto wheel = GetWheel();
        wheel->seconds = isAuto ? 2 : 4.5f;
        // The two wheels' answers name the index differently. The turn is awaited, so the win
        // appears after the wheel has stopped.
        co_await wheel->Turn(Read<int>(isMega ? "response/wheelBonus/wheelIndex" : "response/wheelBonus/rewardIndex"));
        const auto won = Read<int64_t>("response/earnCredit");
        SetGlobalText("Text Won", "COMMA_STYLE_COIN", won);
        Find("Text Won").Get<Animator>()->SetTrigger("Bump");
        if (HasWonJackpot()) {
            SetNumber("Jackpot/Text", won);  // it has grown until the server heard of the spin
            co_await ShowPopup("Popup Wheel Jackpot Scene", {{"credit", won}});
        }
        CoinShower::Start(*Find("Text Won").GetObject());
        // Waits until the turn and the jackpot popup are over, so that what it applies does not
        // give the win away early.
        ApplyUserSyncInfo(true);
        learning = FollowJackpot();
        co_return true;
    }
    // Each wheel has its own enum of reward types, and a missing type counts as credit. It reads
    // the latest response, so it has to be called before the next spin replaces that.
    bool HasWonJackpot() const {
        using namespace ClientModels;
        constexpr const char* TYPE = "response/wheelBonus/rewardType";
        return isMega ? Read<DailyMegaWheelRewardType>(TYPE, DailyMegaWheelRewardType::CREDIT) ==
                            DailyMegaWheelRewardType::JACKPOT
                      : Read<DailyBonusWheelRewardType>(TYPE, DailyBonusWheelRewardType::CREDIT) ==
                            DailyBonusWheelRewardType::JACKPOT;
    }

    Task<bool> AskForSpin(bool isAuto) {
        const auto answer =
            co_await Ask(KorvaneClientAPI::DailySpin, {.dailyWheelEventId = IdOf(event), .isAutoSpin = isAuto},
                         {.showsLoading = false, .apply = BonusRequests::CountSpin});
        if (!answer) co_return false;
        // Spin, SpinOn and HasWonJackpot read the answer from here. Without an answer the previous
        // response stays on the board, so the caller must stop at false.
        BiEventUtils::SendDailySpin(ClientAPI2Blackboard::ReplaceChild(&Board(), "response", *answer));
        co_return true;
    }
    Task<bool> AskForMegaSpin() {
        const auto answer = co_await Ask(KorvaneClientAPI::DailyMegaSpin, {.dailyWheelEventId = IdOf(event)},
                                         {.showsLoading = false, .apply = BonusRequests::CountMegaSpin});
        if (answer) ClientAPI2Blackboard::ReplaceChild(&Board(), "response", *answer);
        co_return bool(answer);
    }

    // The result of the purchase is not needed: the buttons follow the count, whether it has
    // changed or not.
    Routine BuyMegaSpin() {
        const ShopUtils::Order order{GetMegaProduct(), sceneObject, {.dailyWheelEventId = IdOf(event)}};
        co_await ShopUtils::Buy(order);
        UpdateSpinButton();
    }

    void ShowOdds() {
        OpenPopup("Popup Loot Box Info Scene",
                  {{"probType", isMega ? ProbType::DAILY_MEGA_WHEEL : ProbType::PURCHASED_DAILY_SPIN_WHEEL},
                   {"passiveEventID", IdOf(event)}});
    }

    bool isMega = false, isBusy = false;
    bool isOutdated = false;  // something has changed while the wheel turned
    EventRef event;           // which multiplies what is shown
    // Spin stops learning itself, while raising gives up on its own when it finds isBusy set.
    SoleRoutine learning, raising;
};
DESCRIBE(DailySpinController, PopupView, OPERATIONS(UpdateSpinButton, OpenSpinShopPopupCoroutine))

}
