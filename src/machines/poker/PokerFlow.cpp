/*
 * Runs a turn of video poker and the gamble that may follow it. PlayRound asks the host for a
 * deal, shows it, waits for a press, then asks for the draw with the held cards and celebrates the
 * wins. The answers lie on the blackboard, from where LoadHands brings cards and wins into the
 * table; so it has to run after an answer and before the table shows it. A change of the hands
 * that comes during a turn waits in nextGroup until the next deal.
 */
#include "app/popup/MetaInterruptionManager.h"
#include "blackboard/ContentBlackboard.h"
#include "core/host/MetaSystem.h"
#include "core/spin/AutoSpinPatience.h"
#include "machines/poker/PokerGamble.h"
#include "slot/engines2/cards/PokerDeal.h"
#include "slot/engines2/cards/PokerHolds.h"
#include "slot/engines2/cards/VideoPoker.h"
#include "slot/machine/Awaiting.h"
#include "slot/machine/MachineEvents.h"
#include "slot/machine/bonus/JackpotPopup.h"
#include "slot/machine/show/MachinePopups.h"

namespace ZaruDovido::Slot::VPK {  // poker

using namespace BlackboardUtils;
using namespace MachineEvents;

namespace {

// A turn of video poker: one press deals, the next one draws. A win can be gambled until the next turn begins.
class PokerFlow : public GameFlow {
    OBJECT(PokerFlow)

    Ref<VideoPoker> table;
    Ref<PokerGamble> gamble;
    Ref<PopupAdmin> popups;
    Ref<JackpotPopup> jackpot;

    // At the end of a turn free deals may end or begin, with another number of hands: those that were drawn stay until
    // the next deal.
    void SetHandsGroup(int group) {
        // The first group is laid at once even if the flow is not ready, since there are no hands
        // to keep.
        if (hasHands && !IsReady()) nextGroup = group;
        else LayHands(group);
    }

    void LayHands(int group) {
        // Comes first, as ShowWaitingMultipliers at the end does nothing while a group waits.
        nextGroup.reset();
        SkipWin();
        table->ReleaseHandsGroup();
        table->InitializeHandsGroup(group);
        hasHands = true;
        ShowWaitingMultipliers();
    }

    // Those that the next deal at this bet will have.
    void ShowWaitingMultipliers() {
        if (!hasHands || nextGroup) return;
        const List<int64_t> waiting = PokerDeal::GetWaitingMultipliers(FindValue<int64_t>("./betPerHand"));
        for (int hand = 0; hand < HandCount(); ++hand) {
            table->HideCurrMultiplier(hand);
            // Hands beyond the end of the list get 1: with {4} and three hands they show 4, 1 and
            // 1.
            table->ShowNextMultiplier(hand, hand < std::ssize(waiting) ? waiting[hand] : 1);
        }
    }

    Routine Gamble() {
        SetOrCreateValue(ContentBlackboard::Get(), "autoSpin", false);
        if (!IsReady()) Channel{SPIN_BUTTON}(SPIN_BUTTON);  // the win still counts up
        while (!IsReady()) co_await NextFrame();
        // Asked after the wait, since a second call may have opened the gamble meanwhile.
        if (IsGambling()) co_return;
        const Korvane::MetaInterruption choosing("Gamble");
        gamble->sceneObject->SetActive(true);
        try {
            co_await gamble->Play([this](Request request) { return AskHost(std::move(request)); });
        } catch (const Cancelled&) {
            // Being cancelled is no failure of the gamble and is passed on; other exceptions are
            // logged and the gamble is closed as usual.
            throw;
        } catch (const std::exception& failure) {
            Log::Error("[Machine] The gamble ends early: {}", failure.what());
        }
        gamble->sceneObject->SetActive(false);
        // The button goes only if the turn has a gamble on the blackboard.
        if (FindVariable(nullptr, "./turn/gamble")) SendContentUIEvent("HideGambleButtonUI");
    }

protected:
    Routine Build() override {
        SetHandsGroup(FindValue<int>("./handsGroupIndex"));
        co_return;
    }

    std::string_view FindObstacle() const override {
        return IsGambling() ? "GAMBLE_IS_OPEN" : GameFlow::FindObstacle();
    }

    Task<bool> PlayRound() override {
        // The old hands have stayed in view until now; the new ones must lie before the table
        // deals.
        if (nextGroup) LayHands(*nextGroup);
        BeginSpin();
        SendContentEvent("Deal");
        table->Reset();
        if (!co_await Deal()) co_return false;

        SendContentEvent("Holding");
        if (IsAutoSpin()) co_await PauseUnlessPressed(this, AutoSpinPatience::PICK);  // to see what it holds
        co_await WaitForPress();
        SendContentEvent("Drawing");
        // From here the choice is fixed: Draw reads the held cards next.
        table->SetClickable(false);
        if (!co_await Draw()) co_return false;
        co_await ShowWins();
        ReportSpin(FindValue<int64_t>("./spin/earnCredit"));
        co_return true;
    }

    Routine Recover() override {
        table->Abandon();
        co_return;
    }

    Routine CloseRound() override {
        SendContentEvent("Ready");
        co_return;
    }

    // The report names the deal, so there is none without one.
    void ReportTurnEnd() override {
        if (FindVariable(nullptr, "./turn/spin/response")) MetaSystem::VideoPokerEndDeal();
    }

private:
    static int HandCount() { return FindValue<int>("./handCount"); }
    bool IsGambling() const { return gamble->sceneObject->IsActive(); }

    static List<int64_t> Multipliers() { return FindValue<List<int64_t>>("./spin/response/multipliers"); }

    // Loads the answer's cards into the table, and what the first so many hands win.
    List<PokerWin> LoadHands(int count) {
        const auto decks = FindValue<BlackboardList>("./spin/response/decks");
        // ShowDeal passes 1 and ShowDraw the number of hands. With 100 a hand, the stake is 100
        // for the dealt cards and 500 for the draw of five hands.
        const PokerDeal::Stake stake{.betCredit = FindValue<int64_t>("./betPerHand") * count,
                                     .baseWager = FindValue<int64_t>("./game/baseWagerPerHand"),
                                     .handCount = count};
        const List<PokerWin> wins =
            PokerDeal::FindWins(stake, Multipliers(), FindValue<List<int64_t>>("./game/payouts"), decks);
        table->UpdateDecks(PokerDeal::ReadCards(decks));
        table->UpdateWin(wins);
        return wins;
    }

    Task<bool> Deal() {
        const SpinButtonRest rest;
        const bool isDealt = co_await Stake([](auto success, auto failure) {
            MetaSystem::VideoPokerDeal(FindValue<int64_t>("./betPerHand"), HandCount(), Value(), success, failure);
        });
        if (isDealt) co_await ShowDeal();
        co_return isDealt;
    }

    Task<bool> Draw() {
        const SpinButtonRest rest;
        // Lives in this coroutine until the answer has come, so the lambda can hold it by
        // reference.
        const List<bool> helds = table->GetHelds();
        const bool isDrawn = co_await AskHost(
            [&](auto success, auto failure) { MetaSystem::VideoPokerDraw(helds, Value(), success, failure); });
        if (isDrawn) co_await ShowDraw();
        co_return isDrawn;
    }

    // The cards of a deal that pays as it is are held for the player. Auto spin chooses them all.
    Routine ShowDeal() {
        const List<PokerWin> wins = LoadHands(1);
        const List<int64_t> multipliers = Multipliers();
        for (int hand = 0; hand < HandCount(); ++hand) {
            table->HideNextMultiplier(hand);
            table->ShowCurrMultiplier(hand, multipliers.at(hand));
        }
        table->Deal();
        while (!table->CanDraw()) co_await NextFrame();
        // Auto spin chooses even without a win; for a player nothing is held then. Both wait until
        // the table can draw.
        if (IsAutoSpin()) table->ToggleCards(ChooseFor(wins), HandCount());
        else if (!wins.empty()) table->ToggleCards(wins[0].hitmap, HandCount());
    }

    static List<bool> ChooseFor(const List<PokerWin>& wins) {
        const List<List<int>> decks = PokerDeal::ReadCards(FindValue<BlackboardList>("./spin/response/decks"));
        std::vector<CardInfo> hand;
        for (const int index : decks.at(0)) hand.push_back(CustomCardData::Instance()->cardAssets->cards.at(index));
        PokerPayTable::Places winning;
        for (size_t place = 0; place < hand.size() && !wins.empty(); ++place) winning[place] = wins[0].hitmap[place];
        // The dealt win pays by its row in the table; without a win the pay is 0 and no row is
        // looked up.
        const int64_t pay = wins.empty() ? 0 : FindValue<List<int64_t>>("./game/payouts").at(wins[0].paytableIndex);
        const PokerPayTable::Places held = ChooseHolds(hand, winning, pay);
        auto chosen = List<bool>::Empty();
        for (size_t place = 0; place < hand.size(); ++place) chosen.push_back(held[place]);
        return chosen;
    }

    Routine ShowDraw() {
        wins = LoadHands(HandCount());
        const auto jackpots = FindValue<BlackboardList>("./spin/response/jackpots");
        table->UpdateJackpot(jackpots);
        // A jackpot goes onto the win of its hand: 800 and a jackpot of 5000 make 5800. This comes
        // before Credit and before ShowWins sends the list, so both have the full amounts. A
        // jackpot whose hand has no win adds nothing here.
        for (const Blackboard* const jackpot : jackpots)
            for (PokerWin& win : wins)
                if (win.owner == jackpot->GetValue<int>("handIndex"))
                    win.earnCredit += jackpot->GetValue<int64_t>("jackpotAwardAmount");
        PokerDeal::Credit(wins);
        table->Draw(FindValue<List<int64_t>>("./spin/response/nextMultipliers"));
        while (!table->IsReady()) co_await NextFrame();
        // Sent only when the table is done with the cards, so listeners do not run ahead of them.
        SendContentEvent("Draw");
    }

    Routine ShowWins() {
        if (wins.empty()) co_return;
        co_await CelebrateJackpots(FindValue<BlackboardList>("./spin/response/jackpots"));
        SendWinEvent("TotalWin", wins);
        if (!FindVariable(nullptr, "./turn/gambleTicket")) SendContentUIEvent("HideGambleButtonUI");
        co_await winShow->CountUp();
    }

    // Of all hands at once.
    Routine CelebrateJackpots(BlackboardList won) {
        int64_t credit = 0;
        // One popup for the sum: 5000 and 3000 show 8000, with the index of the first. Without a
        // jackpot the sum is 0 and won[0] is not touched.
        for (const Blackboard* const each : won) credit += each->GetValue<int64_t>("jackpotAwardAmount");
        if (credit > 0) co_await PresentJackpot(this, popups, jackpot, won[0]->GetValue<int>("jackpotIndex"), credit);
    }

    List<PokerWin> wins;  // of the last draw
    // False until the first LayHands; before that there are no hands to show multipliers on.
    bool hasHands = false;
    // Set only while a group waits for the next deal.
    std::optional<int> nextGroup;
};
DESCRIBE(PokerFlow, GameFlow, FIELDS(table, gamble, popups, jackpot),
         OPERATIONS(SetHandsGroup, ShowWaitingMultipliers, Gamble))

}

}
