#pragma once

#include "slot/engine/features/FeatureModule.h"
#include "slot/machine/MachineFlow.h"

namespace ZaruDovido::Slot {

// A feature controller below the flow of a machine. A ControlledBonus beside it has it play the bonus of an id.
class BonusController : public FeatureController {
    OBJECT(BonusController)

    // Back to the base game, at once, however the turn has ended.
    virtual void Reset() {}

protected:
    MachineFlow& flow() const { return *Ref(sceneObject->GetAbove<MachineFlow>()); }
};

}
