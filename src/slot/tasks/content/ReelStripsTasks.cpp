/*
 * Builds scene objects that hold reel strips out of the reel sets on the game's blackboard, and
 * later refills them or chooses among them. A reel set gives sequences, a sequence gives one or
 * more strips, and each symbol on them is made with the symbol mask of the slot. Refilling strips
 * and choosing the set to use go through GlobalReelStrips::Instance(), so they need the holder
 * that a manager task makes. Choosing a set only writes an index and leaves the strips as they
 * are.
 */
#include "blackboard/BlackboardTree.h"
#include "core/random/RandomUtils.h"
#include "graph/tasks/InstantTask.h"
#include "slot/engine/records/ContentCustomData.h"
#include "slot/engine/records/SlotUtils.h"
#include "slot/engine/reels/strips/ReelStrip.h"
#include "slot/engine/reels/strips/ReelStrips.h"
#include "slot/tasks/SlotTask.h"

// Tasks that make the strips of a machine from what the server says of its game, and choose those of the next spin.
namespace Korvane::Tasks::Actions::Contents {

using namespace BlackboardUtils;

namespace {

// A component on a new scene object below another one.
template <class T>
T& Create(const char* name, const Component& above) {
    return SceneObject::Create(name, above.sceneObject).Add<T>();
}

// Has the reel sets of the game: each has a list for each of its reels. That holds the symbols of the strip in their
// order, or how likely each symbol is.
class ReelSetTask : public SlotTask {
    OBJECT(ReelSetTask)

protected:
    static BlackboardList GetReelSets() { return FindValue<BlackboardList>("./game/reelSetList"); }
    static std::vector<List<int>> GetSequences(const Ref<Blackboard>& reelSet) {
        std::vector<List<int>> sequences;
        // The list of lists comes as a list of blackboards, each with its inner list under
        // LIST_WRAPPER_KEY.
        for (const auto& sequence : reelSet->GetValue<BlackboardList>("reelSequenceList"))
            sequences.push_back(sequence->GetValue<List<int>>(LIST_WRAPPER_KEY));
        return sequences;
    }

    static BaseReelStrip& AddStrip(ReelStrips& set) {
        BaseReelStrip& strip = Create<ReelStrip>("ReelStrip", set);
        // Taken before the strip joins the set, so the count so far is its own index: the first
        // strip gets 0.
        strip.stripIndex = set.reelCount();
        set.reelStrips.push_back(&strip);
        return strip;
    }
    void AddSymbol(BaseReelStrip& strip, int symbol) const {
        // Needs the slot, which Perform finds just before Update, so this can be called only from
        // there on.
        strip.strip.push_back(SlotUtils::CreateSymbolInfo(symbol, slot->symbolMask));
    }
    void AddRandomSymbols(BaseReelStrip& strip, const List<int>& weightSums, int count) const {
        // Expects the list that GetAccumulatedWeightList makes, not the raw weights. What is drawn
        // from it is used as the symbol itself.
        for (int i = 0; i < count; ++i) AddSymbol(strip, RandomUtils::WeightRandom(weightSums));
    }
    // A strip for each sequence.
    void AddStrips(ReelStrips& set, const Ref<Blackboard>& reelSet) const {
        for (const List<int>& sequence : GetSequences(reelSet)) {
            BaseReelStrip& strip = AddStrip(set);
            for (const int symbol : sequence) AddSymbol(strip, symbol);
        }
    }
};
DESCRIBE(ReelSetTask, SlotTask)

// Makes the one holder of all sets of the machine.
class CreateManagerTask : public ReelSetTask {
protected:
    // Gets a set that has no strips yet, and that joins the holder's list only afterwards.
    virtual void Fill(ReelStrips& set, const Ref<Blackboard>& reelSet) = 0;
    void Update() override {
        auto& sets = Create<GlobalReelStrips>("ReelStrips Manager", *ContentCustomData::Instance());
        for (const auto& reelSet : GetReelSets()) {
            ReelStrips& set = Create<ReelStrips>("ReelStrips", sets);
            Fill(set, reelSet);
            // Added in the order of reelSetList, so a set has the same index in both.
            // UpdateRandomReelStripsManager uses one index for the two.
            sets.stripsList.push_back(&set);
        }
    }
};

// Takes each sequence as the strip itself, symbol by symbol, where the random variant below takes
// it as weights.
class CreateReelStripsManager : public CreateManagerTask {
    OBJECT(CreateReelStripsManager)

    bool singleStrip = false;

protected:
    void Fill(ReelStrips& set, const Ref<Blackboard>& reelSet) override {
        set.singleStrip = singleStrip;
        AddStrips(set, reelSet);
    }
};
// Names ReelSetTask as the base, because CreateManagerTask in between has no description of its
// own.
DESCRIBE(CreateReelStripsManager, ReelSetTask, FIELDS(singleStrip))

// Strips of random symbols, several for each list of weights.
class CreateRandomReelStripsManager : public CreateManagerTask {
    OBJECT(CreateRandomReelStripsManager)

    Parameter<int> stripsCount;
    Parameter<int> stripCount;  // symbols on each

protected:
    void Fill(ReelStrips& set, const Ref<Blackboard>& reelSet) override {
        for (const List<int>& weights : GetSequences(reelSet)) {
            const List<int> sums = RandomUtils::GetAccumulatedWeightList(*weights);
            // The strips of one list stand side by side: with a stripsCount of 3 the second list
            // fills places 3 to 5. UpdateRandomReelStripsManager counts its places in this same
            // order.
            for (int i = 0; i < stripsCount; ++i) AddRandomSymbols(AddStrip(set), sums, stripCount);
        }
    }
};
DESCRIBE(CreateRandomReelStripsManager, ReelSetTask, FIELDS(stripsCount, stripCount))

class UpdateRandomReelStripsManager : public ReelSetTask {
    // Draws new symbols into the sets that a manager task has made, keeping the strip objects that
    // are there.
    OBJECT(UpdateRandomReelStripsManager)

    Parameter<int> stripsCount, stripLength;
    Parameter<int> startReelSetIndex, endReelSetIndex;  // both included

protected:
    void Update() override {
        const BlackboardList reelSets = GetReelSets();
        for (int i = startReelSetIndex; i <= endReelSetIndex; ++i) {
            ReelStrips& set = *GlobalReelStrips::Instance()->GetReelStrips(i);
            // Runs on from one list of weights to the next and starts over only with the next set.
            int place = 0;
            for (const List<int>& weights : GetSequences(reelSets.at(i))) {
                const List<int> sums = RandomUtils::GetAccumulatedWeightList(*weights);
                for (const int end = place + stripsCount; place < end; ++place) {
                    // Only places past the end get a new strip. A larger stripsCount than before
                    // therefore makes the set grow, while a smaller one leaves the strips behind
                    // the last place with their old symbols.
                    BaseReelStrip& strip = place < set.reelCount() ? *set.reelStrips[place] : AddStrip(set);
                    // AddRandomSymbols only appends, so without this the strip would grow at each
                    // update.
                    strip.strip.clear();
                    AddRandomSymbols(strip, sums, stripLength);
                }
            }
        }
    }
};
DESCRIBE(UpdateRandomReelStripsManager, ReelSetTask,
         FIELDS(stripsCount, stripLength, startReelSetIndex, endReelSetIndex))

// A set beside those of the machine.
class CreateReelStrips : public ReelSetTask {
    OBJECT(CreateReelStrips)

    Parameter<int> reelSetIndex;
    Parameter<Ref<SceneObject>> saveAs;

protected:
    void Update() override {
        // Hangs below the content data and isn't added to the stripsList of the manager; saveAs
        // hands it to whoever needs it.
        ReelStrips& set = Create<ReelStrips>("Local ReelStrips", *ContentCustomData::Instance());
        AddStrips(set, GetReelSets().at(reelSetIndex));
        saveAs = set.sceneObject;
    }
};
DESCRIBE(CreateReelStrips, ReelSetTask, FIELDS(reelSetIndex, saveAs))

// Lets the next decks be filled from another set.
class ApplyReelStripsIndex : public InstantOn<Blackboard> {
    OBJECT(ApplyReelStripsIndex)

    Parameter<std::string> reelStripsIndex = std::string("./game/reelSetIndex/nextIndex");

protected:
    // The path is looked up from the agent, and must lead to an index that is there already.
    void Perform() override { GlobalReelStrips::Instance()->index = *FindVariable<int>(agent, reelStripsIndex.Get()); }
};
DESCRIBE(ApplyReelStripsIndex, InstantTask, FIELDS(reelStripsIndex))

class UpdateReelStripsIndex : public InstantOn<Blackboard> {
    OBJECT(UpdateReelStripsIndex)

    Parameter<std::string> key;

protected:
    // Copies both indices into the game's own record, which has to exist. This alone doesn't
    // switch the strips: that takes ApplyReelStripsIndex, whose default path reads the nextIndex
    // written here.
    void Perform() override {
        const auto source = FindVariable<Ref<Blackboard>>(agent, key.Get());
        const auto target = FindVariable<Ref<Blackboard>>("./game/reelSetIndex");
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
        // The first offset goes to reel 0, the next to reel 1 and so on. Reels past the end of the
        // list keep the offset they have, and the list must not be longer than the set has reels.
        for (const int offset : subSymbolOffsets.Get()) set.GetReelStrip(reel++)->stripSubSymbolOffset = offset;
    }
};
DESCRIBE(UpdateSubSymbolOffsets, InstantTask, FIELDS(subSymbolOffsets))

}

}
