#pragma once

#include "blackboard/BlackboardTree.h"

namespace RedoDoror {

// A jackpot that grows from one credit to another, as an entry of "./jackpotList" holds it.
struct Jackpot {
    int64_t current, prev;
    int deltaMs;
    int64_t min, max;
    bool alarm;

    explicit Jackpot(const Blackboard& entry);
    void Write(Blackboard* entry) const;
};

// Takes a list of jackpots over into "./jackpotList". Those whose credits are the same stay as they are, unless it is
// forced.
void UpdateJackpots(const BlackboardList& jackpots, bool isForced = false);

}
