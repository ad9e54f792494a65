/*
 * Plays a middle reel that bounces before it comes to rest on its wild, and the respins that
 * follow. BeforeStop notes the final stop of the reel, AfterStop bounces the reel there and
 * forgets it, and PlayBonus plays the respins one by one with the same hooks. The noted flag
 * "wildRespin" tells the hooks which kind of spin they are in, so it has to be set before a respin
 * and cleared after the last.
 */
#include "engine/base/Random.h"
#include "slot/engine/records/SymbolMask.h"
#include "slot/engine/reels/BaseReel.h"
#include "slot/engine/sound/GSManager.h"
#include "slot/engine/sound/SoundScene.h"
#include "slot/machine/Answers.h"
#include "slot/machine/Awaiting.h"
#include "slot/machine/BonusUtils.h"
#include "slot/machine/MachineEvents.h"
#include "slot/machine/MachineFlow.h"
#include "slot/machine/ReelNudge.h"
#include "slot/machine/symbols/TableSymbolBehaviour.h"

namespace ZaruDovido::Slot::MRS {  // showtime

using MachineEvents::SendSlotDetailEvent;

namespace {

// A wild of the middle reel has a look and a sound of its own.
class MRSWildSymbolBehaviour : public TableSymbolBehaviour {
    OBJECT(MRSWildSymbolBehaviour)

protected:
    bool IsInMiddle() const { return symbol().column == 1; }
    void OnEntry() override { Enter(IsInMiddle() ? "Middle" : "Entry"); }
    void OnStopEffect() override { Enter(IsInMiddle() ? "Middle Stop" : "Stop Effect"); }
};
DESCRIBE(MRSWildSymbolBehaviour, TableSymbolBehaviour)

// A wild in the middle sends its reel bouncing to another place, once or more. In the base spin the reel may stop
// beside it first, and bounce onto it.
class MRSWildRespinController : public MachineFeature {
    OBJECT(MRSWildRespinController)

    float moveSpeed = 16;  // in symbols a second
    int bounceCountBaseSpin = 1, bounceCountReSpin = 3;

    Routine BeforeStop() override {
        // A target left from an earlier spin would set off a bounce in this one.
        target.reset();
        const auto stops = SpinValue<List<int>>("result/reelOutputList");
        if (*Noted<bool>("wildRespin")) {
            target = stops.at(MIDDLE);
        } else if (Blackboard* const bonus = BonusUtils::GetNextUnusedBonusResponse(bonusId)) {
            const auto shown = BlackboardUtils::FindVariable<List<int>>(bonus, "reelOutputListForClient");
            // Without other stops to show, the reel lands in its place directly. The target stays
            // empty, and AfterStop does nothing.
            if (!shown || shown->empty()) co_return;
            // The reels stop at these places first, while the target keeps the real stop of the
            // middle reel for the bounce.
            flow().reels().machine().SetStripIndices(*shown, flow().reels().data().row);
            flow().reels().data().expectation.expectationSpots.at(MIDDLE) = List<Cell>::Empty();  // not yet
            target = stops.at(MIDDLE);
        }
    }

    Routine AfterStop() override {
        if (!target) co_return;
        const bool isRespin = *Noted<bool>("wildRespin");
        if (!isRespin) GSManager::Play("Re-Spin Trigger");
        // In a respin chance decides which way the reel goes first, -4 or 4. In the base spin it
        // is always 4.
        co_await Bounce(*target, isRespin ? bounceCountReSpin : bounceCountBaseSpin,
                        isRespin && Random::Range(0, 2) == 0 ? -ROWS : ROWS);
        target.reset();
        co_await PauseUnlessPressed(this, 0.3f);  // it lands before it wins
    }

    Routine PlayBonus() override {
        const auto spins = BonusValue<BlackboardList>("wildSpins");
        flow().title->SetText(MachineText("WILD_RESPIN"));
        // Column 1 and row 1: MIDDLE serves for both here.
        flow().reels().SymbolAt({MIDDLE, MIDDLE}).Play("Win");
        for (const Ref<Blackboard>& spin : spins) {
            co_await PauseUnlessPressed(this, 0.4f);
            GSManager::Play("Re-Spin Trigger");
            co_await PauseUnlessPressed(this, 1);
            // Has to come before PlaySpin, because BeforeStop and AfterStop read it to tell a
            // respin from the base spin.
            Noted<bool>("wildRespin").Set(true);
            if (spin == spins.back()) flow().winShow->NoteLast();
            co_await flow().PlaySpin(spin, 1, [](Cell) { return true; });
        }
        Noted<bool>("wildRespin").Set(false);
    }

    void OnTurnEnd() override {
        Noted<bool>("wildRespin").Set(false);
        target.reset();
        // For a bounce that was broken off before it could end the expectation and the sound
        // itself.
        Unmuffle();
    }

private:
    static constexpr int MIDDLE = 1, ROWS = 4;  // of a bounce: all that shows, and one more

    Routine Bounce(int stop, int bounces, int way) {
        const Ref<ReelWindow> window = &flow().reels();
        // At the default speed this is 4 / 16 = 0.25 seconds for each nudge.
        const float seconds = ROWS / moveSpeed;
        const SoundScene scene("Content_Expectation");
        GSManager::Play("Reel Up and Down");
        SendSlotDetailEvent("BeginExpectation", MIDDLE, window->machine().slotIndex);
        // Each round goes out and back, so the reel has not moved on when it is over. Only the
        // nudge after the loop brings the new stop. Three bounces make 2 * 3 + 1 = 7 nudges, or
        // 1.75 seconds at the default speed.
        for (int i = 0; i < bounces; ++i) {
            co_await NudgeReel(window, MIDDLE, way, seconds);
            co_await NudgeReel(window, MIDDLE, -way, seconds);
        }
        co_await NudgeReel(window, MIDDLE, ROWS, seconds, stop);
        Unmuffle();
        GSManager::Play("Reel_Stop_2");
        // Only after the last nudge does the reel show its final symbols, so the wilds are looked
        // for here and not earlier.
        window->machine().GetReel(MIDDLE).VisitVisible([&](BaseSymbol& symbol) {
            if (!SymbolMask::HasWild(*symbol.symbolInfo)) return;
            symbol.Play("Stop Effect");
            SendSlotDetailEvent("PrepareStoppedSpecialSymbol", Ref(&symbol), window->machine().slotIndex);
        });
    }
    void Unmuffle() const {
        SendSlotDetailEvent("EndExpectation", MIDDLE, flow().reels().machine().slotIndex);
        GSManager::Stop("Reel Up and Down");
    }

    // The stop where the middle reel has to end, or empty if it doesn't bounce in this spin.
    std::optional<int> target;
};
DESCRIBE(MRSWildRespinController, MachineFeature, FIELDS(moveSpeed, bounceCountBaseSpin, bounceCountReSpin))

}

}
