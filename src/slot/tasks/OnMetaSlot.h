#pragma once

#include "slot/engines2/meta/MetaSlots.h"
#include "slot/tasks/SlotTask.h"

namespace Korvane::Tasks::Actions::Contents {

// A slot task that works on a small machine of a meta-game, not on the open game.
template <std::derived_from<SlotTask> Task>
class OnMetaSlot : public Task {
protected:
    Ref<SlotData> FindSlot() const override { return MetaSlots::GetSlotData(this->slotIndex); }
};

}
