#pragma once

#include "state/PassiveEventManager.h"

namespace Korvane::Shopping {

// What is advertised of a pot's booster: that it is free, else its sale, else another event. At most one is set.
struct PotBoosterNews {
    static PotBoosterNews Of(Blackboard* pot);
    // A few words; none for no news.
    std::string Describe() const;
    int64_t GetEnd() const;

    Blackboard* booster = nullptr;
    EventRef event;
    int salePercent = 0;
    int64_t saleEnd = 0;
};

// The last of those that an event has taken out of play.
std::string GetLastJackpotWithout(const EventRef& event);

}
