#pragma once

#include "machines/common/CascadeWindow.h"
#include "slot/machine/MachineFeature.h"

namespace ZaruDovido::Slot {

// Shows how wins raise the multiplier of those that follow, while it is active.
class CascadeShow : public SlotChannelBehaviour {
    OBJECT(CascadeShow)

    // As it stands before a spin, after so many wins.
    virtual void Show(int count, int64_t multiplier) = 0;
    // One more. What has won is still there.
    virtual Routine OnWin(std::vector<Ref<BaseSymbol>> winners, int count, int64_t multiplier) = 0;
};

// What has won bursts, new symbols fall, and may win again. The server tells the multiplier of each such win, and so
// how many there are.
class Cascades : public MachineFeature {
    OBJECT(Cascades)

    Ref<CascadeShow> show;  // may be missing

    Routine OnResult() override;
    Routine AfterWins() override;
    void OnTurnEnd() override;

    // Until none of these symbols is left. They don't come back in this spin.
    Routine Remove(List<int> symbols);

private:
    CascadeWindow& window() const;
    Routine Burst(std::vector<Cell> cells);

    List<int> removed;
};

}
