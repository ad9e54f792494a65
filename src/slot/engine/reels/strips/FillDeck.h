#pragma once

#include "slot/engine/records/SlotData.h"
#include "slot/engine/reels/strips/ReelStrips.h"

// These give a slot the deck that its reels will show where they stop on their strips. It holds the very list of stops.
namespace RedoDoror {

// A reel for each column. Those that are split have one for each of their cells.
const Shared<Deck>& FillDeck(SlotData& slot, const ReelStrips& strips, const List<int>& stops,
                             const std::function<bool(int column)>& isSplit = {});
// A reel for each cell, numbered row by row.
const Shared<Deck>& FillSpotDeck(SlotData& slot, const ReelStrips& strips, const List<int>& stops, int reelCount,
                                 int columns);

}
