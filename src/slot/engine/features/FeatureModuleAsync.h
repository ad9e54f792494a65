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

// One that plays from a begin event to an end event. A play that fails or is cancelled ends without the latter.
class FeatureControllerAsync : public FeatureModuleAsync {
    OBJECT(FeatureControllerAsync)

    void OnEnable() override;
    void OnDisable() override;

protected:
    virtual std::string_view ON_FEATURE_BEGIN_EVENT() const = 0;
    virtual std::string_view ON_FEATURE_END_EVENT() const = 0;
    virtual void OnStart() {}
    virtual void OnFinish() {}
    virtual Routine OnPlay() { co_return; }

private:
    static Routine Play(CancelToken destroyed, Ref<FeatureControllerAsync> self);
    void Begin(const EventData&) { Play(destroyCancellation.Token(), this).Start(); }
};

}
