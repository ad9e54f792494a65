#include "blackboard/BlackboardTree.h"
#include "blackboard/MainBlackboard.h"
#include "core/events/MessageDispatcher.h"
#include "engine/base/Random.h"
#include "engine/ui/graphic/Label.h"
#include "slot/engine/records/SlotData.h"
#include "slot/engine/records/SymbolWin.h"
#include "slot/engine/reels/machine/SlotMachineMovement.h"
#include "slot/engine/reels/movement/ReelMovement.h"
#include "slot/engines2/meta/MetaSlotMachine.h"
#include "slot/engines2/meta/PickMachine.h"
#include "slot/machine/Awaiting.h"

// The scene "minigames" plays the small machines by themselves, with chance in place of a server, and for nothing.
namespace Korvane {

using ZaruDovido::Slot::NextEvent, ZaruDovido::Slot::RunTask;

// Spins the machine beside it. A middle row of one kind wins.
class MiniSlotShowcase : public Component {
    OBJECT(MiniSlotShowcase)

    List<List<int>> strips;
    Owned<ActionTask> build;
    Owned<ActionTask> setResult;  // reads "stops"
    Ref<Label> sign;
    std::string winText, lossText;
    SceneEvent<> onSpin, onWon;

    void OnFirstFrame() override { Play(); }

private:
    Routine Play() {
        PublishStrips();
        co_await RunTask(this, build);
        for (;;) {
            co_await NextEvent(this, "OnMetaSlotSpinButtonEvent", "Spin");
            Spin();
            Blackboard::Of(*sceneObject)->SetValue("stops", DrawStops());
            co_await RunTask(this, setResult);
            co_await Stop();
            ShowWin();
        }
    }

    // Where the gem jackpot has them.
    void PublishStrips() const {
        using namespace BlackboardUtils;
        Blackboard* const reelSet = CreateBlackboard("Reel Set");
        SetOrCreateList<List<int>>(reelSet, "reelSequenceList", strips, [](Blackboard& reel, const List<int>& strip) {
            SetOrCreateValue(&reel, LIST_WRAPPER_KEY, strip);
        });
        AddToBlackboardList(GetOrCreateBlackboard(MainBlackboard::Get(), "gemJackpotEnterInfo"), "reelSetList",
                            reelSet);
    }

    List<int> DrawStops() const {
        List<int> stops;
        for (const List<int>& strip : strips) stops.push_back(Random::Range(0, static_cast<int>(strip.size())));
        return stops;
    }

    void Spin() const {
        sign->SetText("");
        onSpin();
        machine().Skip();
        MessageDispatcher::Dispatch("OnSlotEvent", {"SpinMetaSlotMachine", machine().slotIndex});
        for (const auto& reel : machine().reels) reel->movement->Spin();
    }

    Routine Stop() {
        MessageDispatcher::Dispatch("OnSlotEvent", {"StopMetaSlotMachine", machine().slotIndex});
        for (const auto& reel : machine().reels) {
            const bool isExpected = machine().GetSlotData()->expectation.expectations.at(reel->reelIndex);
            co_await Seconds(isExpected ? 1.5f : 0.4f);
            reel->movement->Stop();
        }
        while (machine().movement->IsSpinning()) co_await NextFrame();
        machine().movement->OnStoppedSlotMachine();
    }

    void ShowWin() const {
        const SlotData& slot = *machine().GetSlotData();
        const int row = slot.row / 2;
        SymbolWin win{.symbolIndex = slot.deck->GetSymbol(0, row)->symbol};
        for (int column = 0; column < slot.column; ++column)
            if (slot.deck->GetSymbol(column, row)->symbol == win.symbolIndex) win.cells.push_back({column, row});
        const bool isWon = std::ssize(win.cells) == slot.column;
        sign->SetText(isWon ? winText : lossText);
        if (!isWon) return;
        MessageDispatcher::Dispatch("OnWinEvent",
                                    {"TotalMetaSlotMachineWin", machine().slotIndex, List<SymbolWin>{win}});
        onWon();
    }

    MetaSlotMachine& machine() const { return *Ref(Get<MetaSlotMachine>()); }
};
DESCRIBE(MiniSlotShowcase, Component, FIELDS(strips, build, setResult, sign, winText, lossText, onSpin, onWon))

// Deals the pick machine beside it one game after the other.
class PickShowcase : public Component {
    OBJECT(PickShowcase)

    SceneEvent<> onDealt, onWon;

    void OnFirstFrame() override { Deal(); }

    Routine Conclude() {
        co_await Seconds(0.5f);
        machine().Win();
        machine().OpenRemainSymbols();
        onWon();
        co_await Seconds(3);
        Deal();
    }

private:
    // Every other game is without the lowest kind.
    void Deal() {
        const int lowest = games++ % 2;
        machine().Initialize();
        machine().InitDeck(Random::Range(lowest, machine().kind), lowest);
        machine().OpenWithoutSymbols();
        machine().BeginPick();
        onDealt();
    }
    BasePickMachine& machine() const { return *Ref(Get<BasePickMachine>()); }

    int games = 0;
};
DESCRIBE(PickShowcase, Component, FIELDS(onDealt, onWon), OPERATIONS(Conclude))

}
