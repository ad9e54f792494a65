/*
 * Builds the scene objects of the small machines from the reel sets on the blackboard. The first
 * task makes one set of strips for each slot below a shared manager; the second makes a machine's
 * reels and ties each to its strip. The second needs the manager to exist, since it selects the
 * machine's set there while it works.
 */
#include "blackboard/BlackboardTree.h"
#include "blackboard/tasks/TaskFunction.h"
#include "engine/base/Temporarily.h"
#include "meta/mini_slot/MetaSlotMachineContentCustomData.h"
#include "slot/engine/records/SlotUtils.h"
#include "slot/engine/reels/strips/ReelStrip.h"
#include "slot/engine/reels/strips/ReelStrips.h"
#include "slot/engines2/meta/MetaSlotMachine.h"
#include "state/metagames/GemJackpot.h"

// Tasks that build the small machines. Those of a spin are the classic ones on another slot: see OnMetaSlot.
namespace Korvane::MiniSlotTasks {

constexpr std::string_view TASK_NAMESPACE = "Korvane.Tasks.Actions";

namespace {

template <class T>
T& CreateBelow(const Component& above, const char* name) {
    return SceneObject::Create(name, above.sceneObject).Add<T>();
}

void FillSet(ReelStrips& set, const Blackboard& reelSet, const SymbolMask& masks) {
    for (const auto& sequence : reelSet.GetValue<BlackboardList>("reelSequenceList")) {
        BaseReelStrip& strip = CreateBelow<ReelStrip>(set, "ReelStrip");
        // Taken before the strip is added, so the number is its place in the set, from 0.
        strip.stripIndex = set.reelCount();
        for (const int symbol : sequence->GetValue<List<int>>(BlackboardUtils::LIST_WRAPPER_KEY))
            strip.strip.push_back(SlotUtils::CreateSymbolInfo(symbol, masks));
        set.reelStrips.push_back(&strip);
    }
}

}

// Each reel set of the gem jackpot becomes the strips of the slot with its index.
ACTION(CreateMetaGameSlotMachineReelStripsManager, "Create Meta Game Slot Reel Strips Manager", bool singleStrip) {
    auto& sets = CreateBelow<MetaSlotMachineGlobalReelStrips>(*MetaSlots::Instance(), "ReelStrips Manager");
    for (const auto& reelSet :
         BlackboardQueryUtils::GetGemJackpotEnterInfo()->GetValue<BlackboardList>("reelSetList")) {
        ReelStrips& set = CreateBelow<ReelStrips>(sets, "ReelStrips");
        set.singleStrip = singleStrip;
        // The count is read before this set joins the list, so the first set gets the symbol masks
        // of slot 0, the next those of slot 1. The order on the blackboard therefore decides which
        // slot a set belongs to.
        FillSet(set, *reelSet, MetaSlots::GetSlotData(sets.stripsCount())->symbolMask);
        sets.stripsList.push_back(&set);
    }
};

// The reels keep the strips of their machine, whichever set is selected later.
ACTION(CreateMetaGameSlotMachine, "", int column, int row, List<int> visibleCounts, List<int> startIndex,
       bool isShuffle) {
    auto& machine = self.Need<MetaSlotMachine>();
    // The earlier index returns when the task ends, so building one machine doesn't change the
    // selection for others.
    const Temporarily selected(MetaSlotMachineGlobalReelStrips::Instance()->index, machine.slotIndex);
    for (int i = 0; i < column; ++i) {
        // Reels line up at the end of the rows: with 5 rows and 3 visible, column 0 covers rows 2
        // up to 5, the last excluded. There must be a visible count for each column.
        const Grid bounds{i, row - visibleCounts.at(i), i + 1, row};
        BaseReel& reel = machine.staticReel ? machine.CreateReel(i, bounds) : machine.CreateReel(bounds);
        reel.ownStrip = reel.strip();
    }
    // The given start places count only without a shuffle.
    if (isShuffle) machine.Shuffle();
    else machine.Shuffle(startIndex);
    machine.GetSlotData()->slotMachine = machine.sceneObject;
};

}
