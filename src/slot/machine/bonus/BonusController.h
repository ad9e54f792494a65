#pragma once

#include "slot/machine/FeatureStep.h"
#include "slot/machine/MachineFlow.h"

namespace ZaruDovido::Slot {

// A step that is a whole bonus. A ControlledBonus beside it tells the flow for which id.
class BonusController : public FeatureStep {
    OBJECT(BonusController)

    // Back to the base game, at once, however the turn has ended.
    virtual void Reset() {}

protected:
    using FeatureStep::FeatureStep;
};

}
