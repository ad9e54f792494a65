#pragma once

#include "slot/engine/features/FeatureModule.h"

namespace ZaruDovido::Slot {

// A feature whose routines may go on while it is disabled. Each takes the token of what is to end it.
class FeatureModuleAsync : public FeatureEvents {
    OBJECT(FeatureModuleAsync)

    void OnEnable() override;
    void OnDisable() override;
    void OnDestroy() override { destroyCancellation.Cancel(); }

protected:
    CancelSource disableCancellation;  // a new one each time that it is enabled
    CancelSource destroyCancellation;
};

class FeatureControllerAsync : public PlayedFeature<FeatureModuleAsync> {
    OBJECT(FeatureControllerAsync)

protected:
    virtual Routine OnPlay() { co_return; }

private:
    void Begin(const EventData&) override { Play(destroyCancellation.Token(), this).Start(); }
    Routine RunPlay() override { return OnPlay(); }
};

}
