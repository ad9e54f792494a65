/*
 * Sends the messages that a reel, a symbol or the whole machine stops, and plays the stop effect
 * on the cells listed as expectation spots in the slot data. Each message carries the slot index,
 * so that listeners can tell machines apart. The two components at the end offer this as
 * operations: one reports for the machine, the other animates a reel and its symbols without
 * sending messages.
 */
#include "slot/engine/tasks/events/StopEvents.h"

#include "core/events/MessageDispatcher.h"
#include "slot/engine/records/SlotData.h"
#include "slot/engine/reels/machine/SlotMachinePart.h"

namespace RedoDoror {

namespace {

// The cells of the reel that the players watch.
List<Cell> GetExpectationSpots(const BaseSlotMachine& machine, int reelIndex) {
    const auto& spots = machine.GetSlotData()->expectation.expectationSpots;
    // The list may be shorter than the number of reels: with 2 entries, reel 2 gets an empty list
    // and so shows nothing.
    return reelIndex < static_cast<int>(spots.size()) ? spots[reelIndex] : List<Cell>();
}

void ShowExpected(const BaseSlotMachine& machine, const Ref<BaseSymbol>& symbol) {
    symbol->Play(StopEvents::STOP_EFFECT_ANIMATION_NAME);
    MessageDispatcher::Dispatch(StopEvents::ON_SLOT_DETAIL_EVENT,
                                {StopEvents::PREPARE_STOPPED_SPECIAL_SYMBOL, machine.slotIndex, symbol});
}

}

void StopEvents::SendPrepareStoppedReel(const BaseSlotMachine& machine, int reelIndex) {
    MessageDispatcher::Dispatch(ON_SLOT_DETAIL_EVENT, {PREPARE_STOPPED_REEL_EVENT, machine.slotIndex, reelIndex});
}

void StopEvents::PrepareStoppedReel(const BaseSlotMachine& machine, int reelIndex, bool isSpotMachine) {
    // Listeners hear of the reel before they hear of its special symbols.
    SendPrepareStoppedReel(machine, reelIndex);
    for (const auto [column, row] : GetExpectationSpots(machine, reelIndex))
        ShowExpected(machine, isSpotMachine ? machine.GetReel(reelIndex).GetSymbol(column, row)
                                            : machine.GetPivotSymbol(column, row));
}

void StopEvents::PrepareStoppedSpecialSymbol(BaseSymbol& symbol) {
    const List<Cell> spots = GetExpectationSpots(*symbol.slotMachine, symbol.column);
    // The spots are already those of the symbol's column, so only the row is compared. However
    // many spots match, the effect is shown once.
    if (std::any_of(spots.begin(), spots.end(), [&](const Cell& spot) { return spot.row == symbol.row; }))
        ShowExpected(*symbol.slotMachine, &symbol);
}

void StopEvents::SendPrepareStoppedSymbol(BaseSymbol& symbol) {
    MessageDispatcher::Dispatch(ON_SLOT_DETAIL_EVENT,
                                {PREPARE_STOPPED_SYMBOL, symbol.slotMachine->slotIndex, Ref(&symbol)});
}

void StopEvents::SendStoppedSlotMachine(const BaseSlotMachine& machine) {
    // Goes out on ON_SLOT_EVENT, not on the detail channel that the other messages use, and
    // carries no value.
    MessageDispatcher::Dispatch(ON_SLOT_EVENT, {STOPPED_SLOT_MACHINE, machine.slotIndex, {}});
}

// Tells the channels that reels and machine stop. Content binds its operations to the machine's movement.
class SlotStopEventHandler : public SlotMachinePart {
    OBJECT(SlotStopEventHandler)

    virtual void OnPrepareStoppedCacadeReel(int reelIndex) { StopEvents::SendPrepareStoppedReel(machine(), reelIndex); }
    // Passes false, so spots are looked up as cells of the machine and exchanged for their pivots.
    virtual void OnPrepareStoppedReel(int reelIndex) { StopEvents::PrepareStoppedReel(machine(), reelIndex, false); }
    virtual void OnStoppedSlotMachine() { StopEvents::SendStoppedSlotMachine(machine()); }
};

// Shows on the symbols that their reel stops. Content binds its operations to the reel's movement.
class ReelEventForwarder : public Component {
    OBJECT(ReelEventForwarder)

    void OnPrepareStoppedReel(Ref<BaseReel> reel) {
        // Plays on each symbol that the reel visits, whether or not the reel has expectation
        // spots.
        reel->Visit([](BaseSymbol& symbol) { symbol.Play("PrepareStop"); });
    }
    void OnPrepareStoppedSpecialReel(Ref<BaseReel> reel) {
        // Plays on the reel itself, and only if the slot data lists spots for it.
        if (!GetExpectationSpots(*reel->slotMachine, reel->reelIndex).empty())
            reel->Play(StopEvents::STOP_EFFECT_ANIMATION_NAME);
    }
};

DESCRIBE(SlotStopEventHandler, SlotMachinePart,
         OPERATIONS(OnPrepareStoppedCacadeReel, OnPrepareStoppedReel, OnStoppedSlotMachine))
DESCRIBE(ReelEventForwarder, Component, OPERATIONS(OnPrepareStoppedReel, OnPrepareStoppedSpecialReel))

}
