/*
 * Turns the reel sets on the blackboard into a tree of scene objects: a manager below
 * ContentCustomData, a ReelStrips for each set below it, and a ReelStrip for each sequence below
 * that. Create walks through the sets and leaves their content to a fill function.
 * ContentCustomData must have its instance by then, as it is dereferenced.
 */
#include "slot/engine/reels/strips/ReelSets.h"

#include "slot/engine/records/ContentCustomData.h"
#include "slot/engine/records/SlotUtils.h"
#include "slot/engine/reels/strips/ReelStrip.h"

namespace RedoDoror::ReelSets {

using namespace BlackboardUtils;

namespace {

// A component on a new scene object below another one.
template <class T>
T& CreateBelow(const Component& above, const char* name) {
    return SceneObject::Create(name, above.sceneObject).Add<T>();
}

// A strip for each sequence.
void AddStrips(ReelStrips& set, const SymbolMask& masks, const Ref<Blackboard>& reelSet) {
    for (const List<int>& sequence : GetSequences(reelSet)) {
        BaseReelStrip& strip = AddStrip(set);
        for (const int symbol : sequence) strip.strip.push_back(SlotUtils::CreateSymbolInfo(symbol, masks));
    }
}

}

BlackboardList GetAll() { return FindValue<BlackboardList>("./game/reelSetList"); }

std::vector<List<int>> GetSequences(const Ref<Blackboard>& reelSet) {
    std::vector<List<int>> sequences;
    // Each sequence is a blackboard of its own that holds its list under LIST_WRAPPER_KEY.
    for (const auto& sequence : reelSet->GetValue<BlackboardList>("reelSequenceList"))
        sequences.push_back(sequence->GetValue<List<int>>(LIST_WRAPPER_KEY));
    return sequences;
}

void Create(const SymbolMask& masks, bool isSingleStrip) {
    Create([&](ReelStrips& set, const Ref<Blackboard>& reelSet) {
        // All strips are still made; the flag only has GetReelStrip answer with the first.
        set.singleStrip = isSingleStrip;
        AddStrips(set, masks, reelSet);
    });
}

void Create(const std::function<void(ReelStrips& set, const Ref<Blackboard>& reelSet)>& fill) {
    auto& sets = CreateBelow<GlobalReelStrips>(*ContentCustomData::Instance(), "ReelStrips Manager");
    for (const auto& reelSet : GetAll()) {
        ReelStrips& set = CreateBelow<ReelStrips>(sets, "ReelStrips");
        fill(set, reelSet);
        // The order of the server's list is kept, since GlobalReelStrips picks a set by its index
        // in stripsList. A set joins only once it is filled.
        sets.stripsList.push_back(&set);
    }
}

ReelStrips& CreateLocal(const SymbolMask& masks, const Ref<Blackboard>& reelSet) {
    // This set doesn't enter stripsList, so the manager's GetReelStrips can't find it and the
    // caller has to hold on to it.
    ReelStrips& set = CreateBelow<ReelStrips>(*ContentCustomData::Instance(), "Local ReelStrips");
    AddStrips(set, masks, reelSet);
    return set;
}

BaseReelStrip& AddStrip(ReelStrips& set) {
    BaseReelStrip& strip = CreateBelow<ReelStrip>(set, "ReelStrip");
    // Read before the strip is added, so the first one gets 0 and stripIndex matches its place in
    // reelStrips.
    strip.stripIndex = set.reelCount();
    set.reelStrips.push_back(&strip);
    return strip;
}

}
