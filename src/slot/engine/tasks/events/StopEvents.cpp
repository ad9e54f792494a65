#include "slot/engine/tasks/events/StopEvents.h"

#include "core/events/MessageDispatcher.h"
#include "slot/engine/records/ContentCustomData.h"

namespace RedoDoror {

void StopEvents::SendPrepareStoppedReel(const BaseSlotMachine& machine, int reelIndex) {
    MessageDispatcher::Dispatch(ON_SLOT_DETAIL_EVENT, {PREPARE_STOPPED_REEL_EVENT, machine.slotIndex, reelIndex});
}

void StopEvents::StopSpecialSymbol(const BaseSlotMachine& machine, BaseSymbol& symbol) {
    symbol.Play(STOP_EFFECT_ANIMATION_NAME);
    MessageDispatcher::Dispatch(ON_SLOT_DETAIL_EVENT,
                                {PREPARE_STOPPED_SPECIAL_SYMBOL, machine.slotIndex, Ref<BaseSymbol>(&symbol)});
}

void StopEvents::SendStoppedSlotMachine(const BaseSlotMachine& machine) {
    MessageDispatcher::Dispatch(ON_SLOT_EVENT, {STOPPED_SLOT_MACHINE, machine.slotIndex, {}});
}

List<Cell> StopEvents::GetExpectationSpots(const BaseSlotMachine& machine, int reelIndex) {
    const auto& spots = ContentCustomData::GetSlotData(machine.slotIndex)->expectation.expectationSpots;
    return reelIndex < static_cast<int>(spots.size()) ? spots[reelIndex] : List<Cell>();
}

// Tells the channels that reels and machine stop. Content binds its operations to the machine's movement.
class SlotStopEventHandler : public Component {
    OBJECT(SlotStopEventHandler)

    virtual void OnPrepareStoppedCacadeReel(int reelIndex) { StopEvents::SendPrepareStoppedReel(machine(), reelIndex); }
    virtual void OnPrepareStoppedReel(int reelIndex) {
        StopEvents::SendPrepareStoppedReel(machine(), reelIndex);
        for (const Cell cell : StopEvents::GetExpectationSpots(machine(), reelIndex))
            StopEvents::StopSpecialSymbol(machine(), *machine().GetPivotSymbol(cell.column, cell.row));
    }
    virtual void OnStoppedSlotMachine() { StopEvents::SendStoppedSlotMachine(machine()); }

private:
    BaseSlotMachine& machine() {
        if (!slotMachine) slotMachine = Get<BaseSlotMachine>();
        return *slotMachine;
    }
    Ref<BaseSlotMachine> slotMachine;
};

// Shows on the symbols that their reel stops. Content binds its operations to the reel's movement.
class ReelEventForwarder : public Component {
    OBJECT(ReelEventForwarder)

    void OnPrepareStoppedReel(Ref<BaseReel> reel) {
        reel->Visit([](BaseSymbol& symbol) { symbol.Play("PrepareStop"); });
    }
    void OnPrepareStoppedSpecialReel(Ref<BaseReel> reel) {
        if (!StopEvents::GetExpectationSpots(*reel->slotMachine, reel->reelIndex).empty())
            reel->Play(StopEvents::STOP_EFFECT_ANIMATION_NAME);
    }
};

DESCRIBE(SlotStopEventHandler, Component,
         OPERATIONS(OnPrepareStoppedCacadeReel, OnPrepareStoppedReel, OnStoppedSlotMachine))
DESCRIBE(ReelEventForwarder, Component, OPERATIONS(OnPrepareStoppedReel, OnPrepareStoppedSpecialReel))

}
