/*
 * Passes the stops of the machine on to StopEvents and plays wins on pivot symbols.
 */
#include "slot/engine/tasks/events/SlotMachineEventForwarder.h"

#include "slot/engine/tasks/events/StopEvents.h"

namespace RedoDoror {

void SlotMachineEventForwarder::OnPrepareStoppedCacadeReel(int reelIndex) {
    // Sends the event only, whereas OnPrepareStoppedReel also shows the expectation spots.
    StopEvents::SendPrepareStoppedReel(machine(), reelIndex);
}

void SlotMachineEventForwarder::OnPrepareStoppedReel(int reelIndex) {
    StopEvents::PrepareStoppedReel(machine(), reelIndex, isSpotMachine);
}

void SlotMachineEventForwarder::OnStoppedSlotMachine() { StopEvents::SendStoppedSlotMachine(machine()); }

void SlotMachineEventForwarder::PlayWin(Cell cell) {
    // With 5 columns, column 2 of row 1 is reel 2 + 1 * 5 = 7 in a spot machine, else reel 2.
    const int reelIndex = cell.column + (isSpotMachine ? cell.row * machine().ColumnCount() : 0);
    machine().GetPivotSymbol(reelIndex, cell.row)->Play(WIN_ANIMATION_NAME);
}

void SlotMachineEventForwarder::OnSkipWin() { machine().Skip(); }

DESCRIBE(SlotMachineEventForwarder, WinEventListener,
         OPERATIONS(OnPrepareStoppedCacadeReel, OnPrepareStoppedReel, OnStoppedSlotMachine))

}
