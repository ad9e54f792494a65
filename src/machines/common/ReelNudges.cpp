/*
 * Carries out the reel movements that the spin's answer lists under "nudges". Before the stop it
 * marks wild symbols, after the stop it moves the reels and then multiplies, and before the wins
 * it plays a sound if a moved reel has a hit. An entry names a window and a column; zero rows
 * means no move and a multiplier below 2 changes nothing, so it may ask for either or both. Each
 * step reads the list anew, and no state is kept between them.
 */
#include "slot/engine/records/SymbolMask.h"
#include "slot/engine/sound/GSManager.h"
#include "slot/machine/Answers.h"
#include "slot/machine/Awaiting.h"
#include "slot/machine/MachineEvents.h"
#include "slot/machine/MachineFlow.h"
#include "slot/machine/ReelNudge.h"

namespace ZaruDovido::Slot {

namespace {

// Wilds at the edge of a window, or of which only a part shows, move their reel on, before the wins are counted. One
// that fills its reel may multiply them. The server tells which.
class ReelNudges : public MachineFeature {
    OBJECT(ReelNudges)

    // Those that will move land with an effect.
    Routine BeforeStop() override {
        for (const Ref<Blackboard>& nudge : SpinValue<BlackboardList>("nudges")) {
            const SlotData& slot = WindowOf(nudge).data();
            const int column = nudge->GetValue<int>("column");
            // The test for rows sits in the loop condition, so an entry that only multiplies marks
            // no spot.
            for (int row = 0; row < slot.row && nudge->GetValue<int>("rows") != 0; ++row)
                if (SymbolMask::HasWild(*slot.deck->GetOriginalSymbol(column, row)))
                    slot.expectation.expectationSpots.at(column).push_back({column, row});
        }
        co_return;
    }

    Routine AfterStop() override {
        const auto nudges = SpinValue<BlackboardList>("nudges");
        // The moves must end first, so that the multipliers go to the symbols that then stand in
        // the window.
        co_await Move(nudges);
        co_await Multiply(nudges);
    }

    Routine BeforeWins() override {
        const auto nudges = SpinValue<BlackboardList>("nudges");
        // Counts a reel only if it has moved and at least one of its rows is marked as hit.
        const auto wins = [&](const Ref<Blackboard>& nudge) {
            const auto& hits = WindowOf(nudge).data().deck->hitMap.at(nudge->GetValue<int>("column"));
            return nudge->GetValue<int>("rows") != 0 && std::ranges::find(hits, true) != hits.end();
        };
        // This also holds for an empty list, so a spin without nudges ends here.
        if (std::ranges::none_of(nudges, wins)) co_return;
        GSManager::Play("Nudge Win");
        co_await PauseUnlessPressed(this, 0.5f);  // before the win itself is heard
    }

private:
    ReelWindow& WindowOf(const Ref<Blackboard>& nudge) const {
        return *flow().spunReels().at(nudge->GetValue<int>("window"));
    }

    // The list is taken by value, so the coroutine's own frame holds it across the waits.
    Routine Move(BlackboardList nudges) {
        bool isAny = false;
        for (const Ref<Blackboard>& nudge : nudges) {
            const int rows = nudge->GetValue<int>("rows");
            if (rows == 0) continue;
            isAny = true;
            // The sign gives the direction: 2 rows send "ReadyNudgeDown", -1 sends "ReadyNudgeUp".
            const char* const way = rows > 0 ? "ReadyNudgeDown" : "ReadyNudgeUp";
            PlayWilds(nudge, way);
            Tell(way, nudge);
        }
        if (!isAny) co_return;
        GSManager::Play("Nudge Direction");
        co_await PauseUnlessPressed(this, 1);
        GSManager::Play("Nudge");
        std::vector<Routine> moves;
        for (const Ref<Blackboard>& nudge : nudges)
            moves.push_back(
                NudgeReel(&WindowOf(nudge), nudge->GetValue<int>("column"), nudge->GetValue<int>("rows"), 0.35f));
        // All reels move together, and the closing effects wait for the last of them.
        co_await AwaitAll(this, moves);
        for (const Ref<Blackboard>& nudge : nudges) {
            if (nudge->GetValue<int>("rows") == 0) continue;
            PlayWilds(nudge, "Stop Effect");
            Tell("EndNudge", nudge);
        }
    }

    // The column goes with the event, and ReelLights uses such a number to find the light of that
    // reel.
    void Tell(const char* event, const Ref<Blackboard>& nudge) const {
        MachineEvents::SendSlotDetailEvent(event, nudge->GetValue<int>("column"), WindowOf(nudge).machine().slotIndex);
    }

    void PlayWilds(const Ref<Blackboard>& nudge, const std::string& state) const {
        // The visible symbols are looked up on each call, so "Stop Effect" goes to the wilds in
        // view after the move.
        WindowOf(nudge).machine().GetReel(nudge->GetValue<int>("column")).VisitVisible([&](BaseSymbol& symbol) {
            if (SymbolMask::HasWild(*symbol.symbolInfo)) symbol.Play(state);
        });
    }

    Routine Multiply(BlackboardList nudges) {
        bool isAny = false;
        for (const Ref<Blackboard>& nudge : nudges) {
            const int column = nudge->GetValue<int>("column"), multiplier = nudge->GetValue<int>("multiplier");
            if (multiplier < 2) continue;
            isAny = true;
            const ReelWindow& window = WindowOf(nudge);
            // The whole column is multiplied: column 2 in a window of 4 rows gives the spots {2,
            // 0} to {2, 3}.
            for (int row = 0; row < window.data().row; ++row) window.Multiply({column, row}, multiplier).Play("Win");
        }
        if (!isAny) co_return;
        GSManager::Play("Chime");
        co_await PauseUnlessPressed(this, 0.6f);
    }
};
DESCRIBE(ReelNudges, MachineFeature)

}

}
