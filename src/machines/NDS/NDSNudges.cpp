/*
 * Holds three separate parts of a machine with several windows: the nudges after a stop, the board
 * with a window's win, and the turbo switch. The nudges act on the server's list for the spin, the
 * board follows slot events, and the switch only flips a shared note.
 */
#include "core/events/ChannelBehaviour.h"
#include "core/text/FormatUtility.h"
#include "slot/engine/records/SymbolMask.h"
#include "slot/engine/sound/GSManager.h"
#include "slot/machine/Answers.h"
#include "slot/machine/Awaiting.h"
#include "slot/machine/MachineFlow.h"
#include "slot/machine/ReelNudge.h"

namespace ZaruDovido::Slot::NDS {

namespace {

// Wilds at the edge of a window move their reel on, before the wins are counted. The server tells which.
class NDSNudges : public MachineFeature {
    OBJECT(NDSNudges)

    Routine AfterStop() override {
        const auto nudges = SpinValue<BlackboardList>("nudges");
        if (nudges.empty()) co_return;
        // All the wilds show their direction before any reel moves, which is why the list is gone
        // through twice. Positive rows mean down, the others up.
        for (const Ref<Blackboard>& nudge : nudges) {
            const ReelWindow& window = *flow().spunReels().at(nudge->GetValue<int>("window"));
            window.machine().GetReel(nudge->GetValue<int>("column")).VisitVisible([&](BaseSymbol& symbol) {
                if (SymbolMask::HasWild(*symbol.symbolInfo))
                    symbol.Play(nudge->GetValue<int>("rows") > 0 ? "ReadyNudgeDown" : "ReadyNudgeUp");
            });
        }
        GSManager::Play("Nudge Direction");
        co_await PauseUnlessPressed(this, 1);
        GSManager::Play("Nudge");
        std::vector<Routine> moves;
        // Starts the nudges of all windows together and then waits for the last, so that this step
        // does not end with a reel still moving.
        for (const Ref<Blackboard>& nudge : nudges)
            moves.push_back(NudgeReel(flow().spunReels().at(nudge->GetValue<int>("window")),
                                      nudge->GetValue<int>("column"), nudge->GetValue<int>("rows"), 0.35f));
        co_await AwaitAll(this, moves);
    }
};
DESCRIBE(NDSNudges, MachineFeature)

// What a window has won, over it.
class NDSSlotResultBoard : public SlotChannelBehaviour {
    OBJECT(NDSSlotResultBoard)

    Ref<Label> text;
    Ref<SceneObject> board;

    // Shows the sum when the wins are known and hides the board again as the next spin starts, so
    // an old win doesn't stay over turning reels.
    NDSSlotResultBoard()
        : SlotChannelBehaviour("OnWinEvent", {{"TotalWin", [this](const EventData& event) { Show(event.value); }}}) {
        ListenToSlot("OnSlotEvent", {{"SpinSlotMachine", [this](const EventData&) { board->SetActive(false); }}});
    }

private:
    void Show(const Value& wins) const {
        int64_t credit = 0;
        for (const SymbolWin& win : wins.To<List<SymbolWin>>()) credit += win.earnCredit;
        text->SetText(FormatUtility::CommaNumberFormat(credit));
        // A spin without wins sums to 0, which keeps the board hidden.
        board->SetActive(credit > 0);
    }
};
DESCRIBE(NDSSlotResultBoard, SlotChannelBehaviour, FIELDS(text, board))

// Has the reels stop sooner.
class NDSTurboSpinController : public Component {
    OBJECT(NDSTurboSpinController)

    void OnClickButton() {
        // This is the noted variable and not a copy of its value, so the animator below gets the
        // state after the flip.
        const auto isTurbo = Noted<bool>("isTurbo");
        isTurbo.Set(!*isTurbo);
        Ref(Get<Animator>())->SetBool("On", *isTurbo);
    }
};
DESCRIBE(NDSTurboSpinController, Component, OPERATIONS(OnClickButton))

}

}
