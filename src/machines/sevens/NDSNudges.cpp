/*
 * Small parts of a machine with several windows, driven by events and a button. One adds up the
 * wins of its window and shows the sum until the next spin, one dims a window while the reels of
 * others are nudged, and one switches a noted turbo flag. They don't call each other.
 */
#include "core/events/ChannelBehaviour.h"
#include "core/text/FormatUtility.h"
#include "slot/engine/sound/GSManager.h"
#include "slot/machine/Answers.h"
#include "slot/machine/Awaiting.h"
#include "slot/machine/MachineFlow.h"

namespace ZaruDovido::Slot::NDS {  // sevens

namespace {

// What a window has won, over it.
class NDSSlotResultBoard : public SlotChannelBehaviour {
    OBJECT(NDSSlotResultBoard)

    Ref<Label> text;
    Ref<SceneObject> board;

    NDSSlotResultBoard()
        : SlotChannelBehaviour("OnWinEvent", {{"TotalWin", [this](const EventData& event) { Show(event.value); }}}) {
        ListenToSlot("OnSlotEvent", {{"SpinSlotMachine", [this](const EventData&) { board->SetActive(false); }}});
    }

private:
    void Show(const Value& wins) const {
        int64_t credit = 0;
        for (const SymbolWin& win : wins.To<List<SymbolWin>>()) credit += win.earnCredit;
        text->SetText(FormatUtility::CommaNumberFormat(credit));
        // A sum of 0 hides the board, although its text has been set.
        board->SetActive(credit > 0);
    }
};
DESCRIBE(NDSSlotResultBoard, SlotChannelBehaviour, FIELDS(text, board))

// Lies over a window, and dims it while reels of others are about to move on, but none of its own.
class NDSShade : public ChannelBehaviour {
    OBJECT(NDSShade)

    int slotIndex = 0;

    NDSShade()
        : ChannelBehaviour("OnSlotDetailEvent", {{"ReadyNudgeDown", [this](const EventData&) { Show("Step Back"); }},
                                                 {"ReadyNudgeUp", [this](const EventData&) { Show("Step Back"); }},
                                                 {"EndNudge", [this](const EventData&) { Show("Step Forward"); }}}) {}

private:
    void Show(const char* motion) const {
        // An entry with 0 rows doesn't count as a nudge of this window, so the window is dimmed
        // all the same. An empty list dims it too.
        const auto isMine = [this](const Ref<Blackboard>& nudge) {
            return nudge->GetValue<int>("window") == slotIndex && nudge->GetValue<int>("rows") != 0;
        };
        // The same test serves the way back and the way forward, so the list must not change in
        // between, or a shade could stay where it is.
        if (std::ranges::none_of(SpinValue<BlackboardList>("nudges"), isMine)) Ref(Get<Animator>())->SetTrigger(motion);
    }
};
DESCRIBE(NDSShade, ChannelBehaviour, FIELDS(slotIndex))

// Has the reels stop sooner.
class NDSTurboSpinController : public Component {
    OBJECT(NDSTurboSpinController)

    void OnClickButton() {
        const auto isTurbo = Noted<bool>("isTurbo");
        // Changed first and read again for the animator, so the button shows the value that is
        // noted.
        isTurbo.Set(!*isTurbo);
        Ref(Get<Animator>())->SetBool("On", *isTurbo);
    }
};
DESCRIBE(NDSTurboSpinController, Component, OPERATIONS(OnClickButton))

}

}
