/*
 * Copies jackpots from a given list into the one on the content blackboard. Both sides are read
 * into Jackpot values and matched by their place in the lists, so the order of the given list
 * decides which entry is overwritten.
 */
#include "slot/engine/content/Jackpots.h"

#include "slot/engine/content/GameTree.h"

namespace RedoDoror {

using namespace BlackboardUtils;

Jackpot::Jackpot(const Blackboard& entry)
    : current(entry.GetValue<int64_t>("current")),
      prev(entry.GetValue<int64_t>("prev")),
      deltaMs(entry.GetValue<int>("deltaMs")),
      min(entry.GetValue<int64_t>("min")),
      max(entry.GetValue<int64_t>("max")),
      alarm(entry.GetValue<bool>("alarm")) {}

void Jackpot::Write(Blackboard* entry) const {
    SetOrCreateValue(entry, "current", current);
    SetOrCreateValue(entry, "prev", prev);
    SetOrCreateValue(entry, "deltaMs", deltaMs);
    SetOrCreateValue(entry, "min", min);
    SetOrCreateValue(entry, "max", max);
    SetOrCreateValue(entry, "alarm", alarm);
}

void UpdateJackpots(const BlackboardList& jackpots, bool isForced) {
    const BlackboardList entries = GetOrCreateBlackboardList(GameTree::Root(), "jackpotList");
    // Entries past the end of a shorter list stay as they were.
    for (size_t i = 0; i < jackpots.size(); ++i) {
        const Jackpot jackpot(*jackpots[i]);
        if (i < entries.size()) {
            const Jackpot shown(*entries[i]);
            // A new deltaMs, min, max or alarm is not enough for a write without force, but a
            // write takes over all six fields.
            if (isForced || shown.prev != jackpot.prev || shown.current != jackpot.current) jackpot.Write(entries[i]);
        } else {
            Blackboard* const entry = CreateBlackboard("jackpotInfo");
            jackpot.Write(entry);
            AddToBlackboardList(GameTree::Root(), "jackpotList", entry);
        }
    }
}

}
