/*
 * Finds the strip that a derived task's Run works on, either on a named object or at reelIndex in
 * the set that GetStrips returns.
 */
#include "slot/tasks/strips/StripTask.h"

#include "slot/engine/records/ContentCustomData.h"

namespace Korvane::Tasks::Actions::Contents {

void StripTask::Perform() {
    // A named strip leaves reelIndex and GetStrips unused.
    const Ref<SceneObject> named = reelStripObject;
    Run(named ? *Ref(named->Get<BaseReelStrip>()) : *GetStrips()->GetReelStrip(reelIndex));
}

Ref<ReelStrips> StripTask::GetStrips() const {
    const Ref<SceneObject> named = reelStripsObject;
    return named ? Ref(named->Get<ReelStrips>()) : GlobalReelStrips::Instance()->GetReelStrips();
}

const SymbolMask& StripTask::GetSymbolMask() const { return ContentCustomData::GetSlotData(slotIndex)->symbolMask; }

DESCRIBE(StripTask, InstantTask, FIELDS(slotIndex, reelStripObject, reelStripsObject, reelIndex))

}
