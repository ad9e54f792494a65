#pragma once

#include "blackboard/BlackboardTree.h"
#include "slot/engine/records/SymbolMask.h"
#include "slot/engine/reels/strips/ReelStrips.h"

// The strips of a machine, made from what the server says of its game. "./game/reelSetList" has a list for each reel of
// each set. That holds the symbols of the strip in their order, or how likely each symbol is.
namespace RedoDoror::ReelSets {

BlackboardList GetAll();
std::vector<List<int>> GetSequences(const Ref<Blackboard>& reelSet);

// The machine's one GlobalReelStrips, with a set for each, and on each strip the symbols in their order.
void Create(const SymbolMask& masks, bool isSingleStrip = false);
// The same with sets that are filled in another way.
void Create(const std::function<void(ReelStrips& set, const Ref<Blackboard>& reelSet)>& fill);
// One beside those.
ReelStrips& CreateLocal(const SymbolMask& masks, const Ref<Blackboard>& reelSet);
BaseReelStrip& AddStrip(ReelStrips& set);

}
