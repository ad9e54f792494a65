/*
 * Adds its own show to the common respins: locked cells, a sign, a running sum of multipliers and
 * highlights for rows that lack one symbol. The base class calls in through the overridden
 * methods, and OnHeld brings locks, sum and highlights up to date from held. SetPlaying clears all
 * of that at either end. Pay either collects the credit or, if there is none, hands over to the
 * next bonus.
 */
#include "blackboard/BlackboardUtils.h"
#include "slot/engine/reels/BaseReel.h"
#include "slot/engine/sound/GSManager.h"
#include "slot/engine/sound/LoopedSound.h"
#include "slot/machine/Answers.h"
#include "slot/machine/Awaiting.h"
#include "slot/machine/BonusUtils.h"
#include "slot/machine/MachineFlow.h"
#include "slot/machine/Respins.h"
#include "slot/machine/show/Meter.h"

namespace ZaruDovido::Slot::ABC {  // soldiers

namespace {

// Respins whose symbols are worth multipliers. Their sum pays so many bets in the end, unless another bonus takes over
// all that is held. A row that is full opens another, so the last free cell of one shines, and the sign above burns.
class ABCBonusScatterFeature : public Respins {
    OBJECT(ABCBonusScatterFeature)

    Ref<Meter> totalMultiplier;
    Ref<Animator> sign;  // with "IsOpen" and "Burns"
    Ref<MachinePopup> moreRespins;
    int nextBonusId = 0;

protected:
    Routine PlayAct(Ref<Blackboard> act) override {
        co_await Respins::PlayAct(act);
        if (act->GetValue<int>("openRows") > 0) {
            GSManager::Play("Row Open");
            board->Shake(0.5f);
            co_await PauseUnlessPressed(this, 1);
        }
        if (act->GetValue<int>("spins") > 0)
            co_await flow().popups->Tell("+1", MachineText("ONE_MORE_RESPIN"), {}, moreRespins);
    }

    void OnHeld() override {
        // Lock passes over cells that it knows, so the list grows only if something new was held.
        const size_t before = locked.size();
        for (const Coin& coin : held) Lock(coin.cell);
        const bool isHeard = locked.size() > before;
        // The update stands first so that it runs in any case. Its sound is left out where a lock
        // has just been heard.
        if (UpdateTotalMultiplier() && !isHeard) GSManager::Play("Bonus Multiplier Up");
        if (nextBonusId == 0) UpdateSpotHighlights();
    }

    void SetPlaying(bool isPlaying) override {
        takesOver = *Noted<bool>("isRespin");
        Respins::SetPlaying(isPlaying);
        // Emptying the list here lets the same cells be locked again in the next round.
        for (const Cell cell : std::exchange(locked, {})) board->ReelAt(cell).Play("Relief");
        for (const Cell spot : std::exchange(spotHighlights, {})) board->ReelAt(spot).Play("Relief");
        Burn(false);
        // Sounds only if the sign really moves, so a second call with the same value stays silent.
        if (sign->GetBool("IsOpen") != isPlaying) GSManager::Play("Topboard Gear");
        sign->SetBool("IsOpen", isPlaying);
        shown = 0;
        if (!isPlaying || !takesOver) totalMultiplier->Show(MachineText("MULTIPLIER", {shown}));
    }

    // All of them lie there already. Each reveals its multiplier, or bursts with the one that it has.
    Routine Lay(std::vector<Coin> coins) override {
        for (Coin coin : coins) {
            // Changes a copy: the coin first lies there without its multiplier, and the loop below
            // still finds the real one to reveal.
            if (!takesOver) coin.credit = 0;
            board->Replace(coin.cell, SymbolOf(coin));
            Lock(coin.cell);
        }
        const Patience patience;
        co_await patience.Pause(this, 0.4f);
        for (const Coin& coin : coins) {
            board->Replace(coin.cell, SymbolOf(coin)).Play(takesOver ? "Burst" : "Reveal");
            if (takesOver) GSManager::Play(fmt::format("Transition Explosion {}", coin.cell.column + 1));
            co_await patience.Pause(this, layGap);
        }
        // Moved only now, as both loops above still read the coins.
        held = std::move(coins);
    }

    Routine Pay() override {
        const auto credit = BonusValue<int64_t>("earnCredit");
        if (credit == 0) {
            Blackboard* const next = nextBonusId > 0 ? BonusUtils::GetNextUnusedBonusResponse(nextBonusId) : nullptr;
            if (!next) co_return;
            // Marked before it plays, so that a search for the next unused bonus doesn't find it
            // again.
            BlackboardUtils::SetOrCreateValue(next, "used", true);
            co_return co_await flow().PlayBonus(next);
        }
        co_await PauseUnlessPressed(this, 0.4f);
        for (const Coin& coin : held) board->SymbolAt(coin.cell).Play("Win");
        totalMultiplier->Win();
        GSManager::Play("Bonus Credit Board");
        co_await PauseUnlessPressed(this, 1.2f);
        co_await flow().Collect(totalMultiplier->sceneObject, credit);
        co_await flow().TellTotal();
    }

private:
    void Lock(Cell cell) {
        if (std::ranges::count(locked, cell) > 0) return;
        locked.push_back(cell);
        board->ReelAt(cell).Play("Locked");
        GSManager::Play("Symbol Lock");
    }

    void Burn(bool burns) {
        sign->SetBool("Burns", burns);
        // The sound lives as long as the optional holds it. The test for an empty one keeps a fire
        // that burns already from starting anew with each update.
        if (!burns) fire.reset();
        else if (!fire) fire.emplace("Topboard Fire");
    }

    // Whether it has changed.
    bool UpdateTotalMultiplier() {
        int64_t total = 0;
        for (const Coin& coin : held) total += coin.credit;
        // Stores the new sum and compares it with the old in one step. Multipliers of 2, 3 and 5
        // give 10, and the next call with the same coins returns false and leaves the meter alone.
        if (std::exchange(shown, total) == total) return false;
        totalMultiplier->Update(MachineText("MULTIPLIER", {total}));
        return true;
    }

    void UpdateSpotHighlights() {
        std::vector<Cell> missing;
        // Runs only while FirstRow() is above 0, and passes over the rows before it. With 5
        // columns, a row with four held cells adds its fifth to missing, while a row with two free
        // cells or none adds nothing.
        for (int row = FirstRow(); FirstRow() > 0 && row < board->data().row; ++row) {
            std::vector<Cell> free;
            for (int column = 0; column < board->data().column; ++column)
                if (std::ranges::count(held, Cell{column, row}, &Coin::cell) == 0) free.push_back({column, row});
            if (free.size() == 1) missing.push_back(free[0]);
        }
        // A spot that has just been locked must keep its locked look, so only those that are
        // neither missing nor locked are relieved.
        for (const Cell spot : spotHighlights)
            if (std::ranges::count(missing, spot) + std::ranges::count(locked, spot) == 0)
                board->ReelAt(spot).Play("Relief");
        bool isNew = false;
        // Only spots that didn't shine before start to, so the others aren't interrupted and the
        // sound comes once for all new ones.
        for (const Cell spot : missing)
            if (std::ranges::count(spotHighlights, spot) == 0) {
                board->ReelAt(spot).Play("Suspense");
                isNew = true;
            }
        if (isNew) GSManager::Play("Topboard Bouncing");
        // Replaced last, since both loops above compare the old spots with the new.
        spotHighlights = std::move(missing);
        Burn(!spotHighlights.empty());
    }

    std::vector<Cell> locked, spotHighlights;
    bool takesOver = false;  // what another bonus has held
    std::optional<LoopedSound> fire;
    int64_t shown = 0;
};
DESCRIBE(ABCBonusScatterFeature, Respins, FIELDS(totalMultiplier, sign, moreRespins, nextBonusId))

}

}
