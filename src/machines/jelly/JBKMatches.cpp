/*
 * Plays the rounds of matches that follow a stop of the reels. When the result arrives, the prizes
 * are written into the reel strips, so the symbols already carry them as they fall into view.
 * After the stop, rounds of finding, paying, lighting a lamp and bursting follow one another until
 * no match is left or the lamps run out. The lollipop holds the running sum, which flies to the
 * win before the server's total is booked. Fall speed, lamps and lollipop are reset before a spin,
 * and the window is restored when the turn ends.
 */
#include "blackboard/ContentBlackboardUtils.h"
#include "machines/common/CascadeWindow.h"
#include "machines/jelly/JBKLollipop.h"
#include "machines/jelly/JBKSymbols.h"
#include "slot/engine/reels/strips/BaseReelStrip.h"
#include "slot/engine/sound/GSManager.h"
#include "slot/engine/symbols/movement/BouncingCascadeMove.h"
#include "slot/machine/Answers.h"
#include "slot/machine/Awaiting.h"
#include "slot/machine/MachineEvents.h"
#include "slot/machine/MachineFlow.h"
#include "slot/machine/bonus/JackpotBonus.h"

namespace ZaruDovido::Slot::JBK {  // jelly

namespace {

// Matches pay into the lollipop and burst, once for each lamp at most. Ways pay on what is left then.
class JBKMatches : public MachineFeature {
    OBJECT(JBKMatches)

    Ref<CascadeWindow> window;
    Owned<ActionTask> findMatches;  // saves "matches"
    Ref<JBKTextUp> lollipop;
    std::vector<Ref<SceneObject>> lamps;  // their lights
    Ref<Picture> star;                    // flies to them
    Ref<JackpotBonus> jackpot;
    Ref<BouncingCascadeMove> fall;  // of all symbols

    Routine OnEnter() override { return BeforeSpin(); }
    Routine BeforeSpin() override {
        fall->maximumVelocity = 8;
        lollipop->InitText();
        for (const auto& lamp : lamps) lamp->SetActive(false);
        co_return;
    }

    // For each reel the server lists the prizes of all that will fall, from the lowest.
    Routine OnResult() override {
        const auto stops = SpinValue<List<int>>("result/reelOutputList");
        const auto prizes = SpinValue<BlackboardList>("prizeColumns");
        for (const auto& reel : window->machine().reels) {
            BaseReelStrip& strip = *reel->strip();
            // Begins one place below the window, as the loop steps up before it writes. With a
            // stop of 10 and three rows this is 13, so the first prizes go to 12, 11 and 10, and
            // later ones to places above the window.
            int place = stops.at(reel->reelIndex) + window->data().row;
            for (const int prize : InnerList(prizes.at(reel->reelIndex))) {
                place = strip.CalcIndex(place - 1);
                // The prize goes on a clone, so that the symbol info the strip held until now,
                // which other places may share, stays without it.
                const Shared<SymbolInfo> symbol = strip.GetSymbol(place)->Clone();
                symbol->customData = {{"prize", prize}};
                strip.ReplaceRange(place, {symbol});
            }
        }
        co_return;
    }

    // One press hurries all of it.
    Routine AfterStop() override {
        const Patience patience;
        hastening = HastenFall();
        size_t matchWinCount = 0;
        // The bound also keeps lamps[matchWinCount] in range. Once the last lamp is used, no
        // further search is made.
        for (; matchWinCount < lamps.size(); ++matchWinCount) {
            const std::vector<Cell> cells = co_await FindMatchedCells();
            if (cells.empty()) break;
            if (matchWinCount == 0) MachineEvents::SendContentEvent("BeginBonus");  // so the spin button tells to skip
            co_await Pay(cells, patience);
            // Not awaited, so the star is on its way while the symbols burst.
            Light(lamps[matchWinCount], patience);
            co_await Burst(cells);
        }
        hastening.Stop();
        // Leaves before "EndBonus", which is sent only if "BeginBonus" was.
        if (matchWinCount == 0) co_return;
        co_await flow().flights->Fly(lollipop->sceneObject, flow().winSpot,
                                     MachineText("SIMPLE_NUM", {lollipop->GetPrize()}), nullptr, patience);
        AddEarnCredit(SpinValue<int64_t>("matchWinCredit"));
        MachineEvents::UpdateTurnCredit(false);
        MachineEvents::SendContentEvent("EndBonus");
    }

    void OnTurnEnd() override {
        // Ends the wait for a press also when the turn is over before AfterStop got that far.
        hastening.Stop();
        window->Restore();
    }

private:
    static void AddEarnCredit(int64_t credit) {
        ContentBlackboardUtils::AddEarnCredit(ContentBlackboard::Spin(), credit);
    }

    Task<std::vector<Cell>> FindMatchedCells() {
        co_await RunTask(window, findMatches);
        const auto groups = Blackboard::Of(*window->sceneObject)->GetValue<List<SymbolWin>>("matches");
        std::vector<Cell> cells;
        for (const SymbolWin& group : groups) {
            // Done for all groups, also those of other symbols, whose cells aren't returned. A
            // group that the task counted as 50 adds -50 here and so comes to nothing.
            AddEarnCredit(-group.earnCredit);  // which the task has counted: the server's total comes at the end
            if (IsMatchSymbol(group.symbolIndex)) cells.insert(cells.end(), group.cells.begin(), group.cells.end());
        }
        co_return cells;
    }

    Routine HastenFall() {
        co_await NextEvent(this, MachineEvents::SPIN_BUTTON, MachineEvents::SPIN_BUTTON);
        // Holds for all later rounds of this turn, until BeforeSpin sets 8 again.
        fall->maximumVelocity = 1000;
    }

    Routine Pay(std::vector<Cell> cells, Patience patience) {
        for (const Cell cell : cells) window->SymbolAt(cell).Play("Hit");
        co_await patience.Pause(this, 0.5f);
        std::vector<Routine> payments;
        for (const Cell cell : cells) {
            const Ref<BaseSymbol> symbol = &window->SymbolAt(cell);
            const int prize = GetPrize(*symbol);
            // Jackpots are numbered from 0, so a prize of -1 is jackpot 0 and -4 is jackpot 3.
            const int64_t credit = prize < 0 ? CreditOfJackpot(-prize - 1) : CreditOfPrize(prize);
            if (prize < 0) {
                symbol->Play("JackpotWin");
                // Later cells wait until the jackpot has been presented, while prizes that have
                // already started fly on.
                co_await jackpot->Present(-prize - 1, credit);
            }
            payments.push_back(lollipop->Collect(symbol->sceneObject, credit, patience));
            co_await patience.Pause(this, 0.08f);
        }
        // The payments overlap, so their end is awaited together. The symbols they start from
        // burst next, and the sum must be complete before it is read.
        co_await AwaitAll(this, payments);
    }

    Routine Light(Ref<SceneObject> lamp, Patience patience) {
        // The star aims at the parent, because the light itself is inactive until the star has
        // arrived.
        co_await lollipop->flights->Fly(lollipop->sceneObject, lamp->GetParent(), {}, star, patience);
        lamp->SetActive(true);
        GSManager::Play("Chime");
    }

    Routine Burst(std::vector<Cell> cells) {
        for (const Cell cell : cells) window->SymbolAt(cell).Play("Explode");
        GSManager::Play("Pop");
        co_await Seconds(0.25f);
        co_await window->Tumble(cells);
    }

    SoleRoutine hastening;
};
DESCRIBE(JBKMatches, MachineFeature, FIELDS(window, findMatches, lollipop, lamps, star, jackpot, fall))

}

}
