/*
 * Gives routines a token source for each enabled period.
 */
#include "slot/engine/features/FeatureModuleAsync.h"

namespace ZaruDovido::Slot {

void FeatureModuleAsync::OnEnable() {
    // The old source was cancelled by the last OnDisable, so its tokens would end new routines at
    // once.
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
