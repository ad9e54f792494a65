#include "slot/tasks/SlotTask.h"

#include <fmt/format.h>

#include "slot/engine/records/ContentCustomData.h"

namespace Korvane::Tasks::Actions::Contents {

void SlotTask::OnExecute() {
    slot = ContentCustomData::GetSlotData(slotIndex);
    if (!slot) throw std::runtime_error(fmt::format("there is no slot {}", slotIndex.Get()));
    Update();
    EndAction();
}

DESCRIBE(SlotTask, ActionTask, FIELDS(slotIndex))

}
