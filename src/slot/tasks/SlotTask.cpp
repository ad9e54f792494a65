/*
 * Finds the slot anew at every run and throws when there is none, so Update can use the slot
 * without a check.
 */
#include "slot/tasks/SlotTask.h"

#include <fmt/format.h>

#include "slot/engine/records/ContentCustomData.h"

namespace Korvane::Tasks::Actions::Contents {

Ref<SlotData> SlotTask::FindSlot() const { return ContentCustomData::GetSlotData(slotIndex); }

void SlotTask::Perform() {
    slot = FindSlot();
    if (!slot) throw std::runtime_error(fmt::format("there is no slot {}", slotIndex.Get()));
    Update();
}

DESCRIBE(SlotTask, InstantTask, FIELDS(slotIndex))

}
