/*
 * Makes and refills sets of reel strips, and sets which of them is used and how far off its
 * sub-symbols lie. The creating tasks go through ReelSets, while the updating ones change what
 * GlobalReelStrips already holds, so the sets have to be created first. The random tasks share one
 * way of filling a strip from a list of weights. The choice of a set passes through the blackboard
 * at ./game/reelSetIndex: one task copies the indices there, and another takes the next one from
 * there by default, so the copy must come first.
 */
#include "blackboard/BlackboardTree.h"
#include "core/random/RandomUtils.h"
#include "graph/tasks/InstantTask.h"
#include "slot/engine/records/SlotUtils.h"
#include "slot/engine/reels/strips/ReelSets.h"
#include "slot/tasks/SlotTask.h"

// Tasks that make the strips of a machine from what the server says of its game, and choose those of the next spin.
namespace Korvane::Tasks::Actions::Contents {

using namespace BlackboardUtils;

namespace {

class CreateReelStripsManager : public SlotTask {
    OBJECT(CreateReelStripsManager)

    bool singleStrip = false;

protected:
    void Update() override { ReelSets::Create(slot->symbolMask, singleStrip); }
};
DESCRIBE(CreateReelStripsManager, SlotTask, FIELDS(singleStrip))

// Strips of random symbols, several for each list of weights.
class RandomStripsTask : public SlotTask {
    OBJECT(RandomStripsTask)

protected:
    // Expects the accumulated weights, not the raw ones, so that callers work them out once per
    // list and use them for several strips. The place drawn in the list becomes the symbol.
    // Symbols are appended, so a strip that is used again must be cleared before.
    void AddRandomSymbols(BaseReelStrip& strip, const List<int>& weightSums, int count) const {
        for (int i = 0; i < count; ++i)
            strip.strip.push_back(SlotUtils::CreateSymbolInfo(RandomUtils::WeightRandom(weightSums), slot->symbolMask));
    }
};
DESCRIBE(RandomStripsTask, SlotTask)

class CreateRandomReelStripsManager : public RandomStripsTask {
    OBJECT(CreateRandomReelStripsManager)

    Parameter<int> stripsCount;
    Parameter<int> stripCount;  // symbols on each

protected:
    void Update() override {
        // Runs for each set. The strips of one list are added one after another: with a
        // stripsCount of 3, the three of the first list come before those of the second.
        ReelSets::Create([this](ReelStrips& set, const Ref<Blackboard>& reelSet) {
            for (const List<int>& weights : ReelSets::GetSequences(reelSet)) {
                const List<int> sums = RandomUtils::GetAccumulatedWeightList(*weights);
                for (int i = 0; i < stripsCount; ++i) AddRandomSymbols(ReelSets::AddStrip(set), sums, stripCount);
            }
        });
    }
};
DESCRIBE(CreateRandomReelStripsManager, RandomStripsTask, FIELDS(stripsCount, stripCount))

class UpdateRandomReelStripsManager : public RandomStripsTask {
    OBJECT(UpdateRandomReelStripsManager)

    Parameter<int> stripsCount, stripLength;
    Parameter<int> startReelSetIndex, endReelSetIndex;  // both included

protected:
    void Update() override {
        const BlackboardList reelSets = ReelSets::GetAll();
        // The same index picks the weights from the game's sets and the strips from the global
        // ones, so both must be in the same order. A start beyond the end changes nothing.
        for (int i = startReelSetIndex; i <= endReelSetIndex; ++i) {
            ReelStrips& set = *GlobalReelStrips::Instance()->GetReelStrips(i);
            // Runs on across all lists of the set. With a stripsCount of 3, the first list fills
            // strips 0 to 2 and the second 3 to 5. Strips past the last place keep their symbols.
            int place = 0;
            for (const List<int>& weights : ReelSets::GetSequences(reelSets.at(i))) {
                const List<int> sums = RandomUtils::GetAccumulatedWeightList(*weights);
                for (const int end = place + stripsCount; place < end; ++place) {
                    // A strip that exists is refilled in place, and one is added only where the
                    // set has too few.
                    BaseReelStrip& strip = place < set.reelCount() ? *set.reelStrips[place] : ReelSets::AddStrip(set);
                    strip.strip.clear();
                    AddRandomSymbols(strip, sums, stripLength);
                }
            }
        }
    }
};
DESCRIBE(UpdateRandomReelStripsManager, RandomStripsTask,
         FIELDS(stripsCount, stripLength, startReelSetIndex, endReelSetIndex))

// A set beside those of the machine.
class CreateReelStrips : public SlotTask {
    OBJECT(CreateReelStrips)

    Parameter<int> reelSetIndex;
    Parameter<Ref<SceneObject>> saveAs;

protected:
    void Update() override {
        // Only the scene object is kept here, so saveAs is what later tasks have to reach the new
        // set.
        saveAs = ReelSets::CreateLocal(slot->symbolMask, ReelSets::GetAll().at(reelSetIndex)).sceneObject;
    }
};
DESCRIBE(CreateReelStrips, SlotTask, FIELDS(reelSetIndex, saveAs))

// Lets the next decks be filled from another set.
class ApplyReelStripsIndex : public InstantOn<Blackboard> {
    OBJECT(ApplyReelStripsIndex)

    Parameter<std::string> reelStripsIndex = std::string("./game/reelSetIndex/nextIndex");

protected:
    // The variable must exist before this runs, since the result of the lookup is used at once.
    void Perform() override { GlobalReelStrips::Instance()->index = *FindVariable<int>(agent, reelStripsIndex.Get()); }
};
DESCRIBE(ApplyReelStripsIndex, InstantTask, FIELDS(reelStripsIndex))

class UpdateReelStripsIndex : public InstantOn<Blackboard> {
    OBJECT(UpdateReelStripsIndex)

    Parameter<std::string> key;

protected:
    void Perform() override {
        const auto source = FindVariable<Ref<Blackboard>>(agent, key.Get());
        const auto target = FindVariable<Ref<Blackboard>>("./game/reelSetIndex");
        // Both indices are copied together so that they come from the same source. If it holds 0
        // and 2, ApplyReelStripsIndex with its default path then chooses set 2.
        for (const char* const index : {"currentIndex", "nextIndex"})
            SetOrCreateValue(*target, index, (*source)->GetValue<int>(index));
    }
};
DESCRIBE(UpdateReelStripsIndex, InstantTask, FIELDS(key))

// From how far away each strip takes its sub-symbols.
class UpdateSubSymbolOffsets : public InstantTask {
    OBJECT(UpdateSubSymbolOffsets)

    Parameter<List<int>> subSymbolOffsets;

protected:
    void Perform() override {
        const ReelStrips& set = *GlobalReelStrips::Instance()->GetReelStrips();
        int reel = 0;
        // Offsets go by position: 0, 2, 1 gives strip 1 an offset of 2. A shorter list leaves the
        // remaining strips as they were.
        for (const int offset : subSymbolOffsets.Get()) set.GetReelStrip(reel++)->stripSubSymbolOffset = offset;
    }
};
DESCRIBE(UpdateSubSymbolOffsets, InstantTask, FIELDS(subSymbolOffsets))

}

}
