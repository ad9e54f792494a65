#pragma once

#include "slot/engine/tasks/events/WinEventListener.h"

namespace RedoDoror {

// Tells the channels that its machine stops, and shows the wins on the symbols.
class SlotMachineEventForwarder : public WinEventListener {
    OBJECT(SlotMachineEventForwarder)

    // In a spot machine each cell is a reel of its own.
    explicit SlotMachineEventForwarder(bool isSpotMachine = false) : isSpotMachine(isSpotMachine) {}

    // Content binds these to the machine's movement.
    virtual void OnPrepareStoppedCacadeReel(int reelIndex);
    virtual void OnPrepareStoppedReel(int reelIndex);
    virtual void OnStoppedSlotMachine();

protected:
    void OnSkipWin() override;
    void PlayWin(Cell cell) override;

private:
    const bool isSpotMachine;
};

}
