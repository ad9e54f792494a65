#pragma once

#include "slot/machine/MachineFlow.h"

namespace ZaruDovido::Slot {

// A bonus on a stage of its own. What still runs of it ends with the turn.
class BonusController : public MachineFeature {
    OBJECT(BonusController)

    void OnTurnEnd() final {
        StopRoutines();
        Reset();
    }

protected:
    // Back to the base game, at once, however the turn has ended.
    virtual void Reset() = 0;
};

}
