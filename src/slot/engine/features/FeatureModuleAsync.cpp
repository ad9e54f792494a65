#include "slot/engine/features/FeatureModuleAsync.h"

#include "slot/engine/content/ContentEvent.h"

namespace ZaruDovido::Slot {

void FeatureModuleAsync::OnEnable() {
    disableCancellation = {};
    FeatureEvents::OnEnable();
}

void FeatureModuleAsync::OnDisable() {
    disableCancellation.Cancel();
    FeatureEvents::OnDisable();
}

void FeatureControllerAsync::OnEnable() {
    FeatureModuleAsync::OnEnable();
    RegisterEvent(ON_FEATURE_BEGIN_EVENT(), Bind(this, &FeatureControllerAsync::Begin));
}

void FeatureControllerAsync::OnDisable() {
    FeatureModuleAsync::OnDisable();
    UnRegisterEvent(ON_FEATURE_BEGIN_EVENT());
}

Routine FeatureControllerAsync::Play(CancelToken, Ref<FeatureControllerAsync> self) {
    self->OnStart();
    co_await self->OnPlay();
    self->OnFinish();
    ContentEvent::SendEvent(self->ON_FEATURE_END_EVENT());
}

DESCRIBE(FeatureModuleAsync, FeatureEvents)
DESCRIBE(FeatureControllerAsync, FeatureModuleAsync)

}
