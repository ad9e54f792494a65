/*
 * Gives each enabled period its own cancel source, made before the base enables and cancelled
 * before the base disables.
 */
#include "spare/slot/engine/FeatureModuleAsync.h"

namespace ZaruDovido::Slot {

void FeatureModuleAsync::OnEnable() {
    disableCancellation = {};
    FeatureEvents::OnEnable();
}

void FeatureModuleAsync::OnDisable() {
    disableCancellation.Cancel();
    FeatureEvents::OnDisable();
}

DESCRIBE(FeatureModuleAsync, FeatureEvents)
DESCRIBE(FeatureControllerAsync, FeatureModuleAsync)

}
