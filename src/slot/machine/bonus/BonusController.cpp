#include "slot/machine/bonus/BonusController.h"

namespace ZaruDovido::Slot {

DESCRIBE(BonusController, FeatureStep)

namespace {

class ControlledBonus : public MachineFeature {
    OBJECT(ControlledBonus)

    Routine PlayBonus() override { return controller().Run(); }
    void OnTurnEnd() override {
        controller().StopRoutines();
        controller().Reset();
    }

private:
    BonusController& controller() const { return *Ref(Get<BonusController>()); }
};
DESCRIBE(ControlledBonus, MachineFeature)

}

}
