#include <algorithm>

#include "local/Messages.h"
#include "local/rounds/Deal.h"

namespace Korvane::Local::Rounds {

namespace {

namespace Orbit {

// A rocket that lands in free spins fills its reel, and holds it to their end. The answer tells the stops that all
// reels come to by that, and those that are held from now on.
void HoldRockets(Deal& deal) {
    constexpr int WILD = 0;
    Json::List stops = deal.stops, held = (*deal.series)["held"].Items(), reels;
    held.resize(stops.size());  // where each reel is held, if it is
    for (size_t reel = 0; reel < stops.size(); ++reel) {
        auto& column = deal.window.at(reel);
        const auto rocket = std::ranges::find(column, WILD, &Shown::symbol);
        if (held[reel].IsNull() && rocket != column.end()) {
            // Of one that shows in part, the rest may be above the window.
            const std::string& strip = deal.strips.at(reel).Text();
            const size_t length = strip.size();
            size_t top = (Whole(stops[reel]) + (rocket - column.begin())) % length;
            for (size_t above = 1; above < column.size() && SymbolOf(strip[(top + length - 1) % length]) == WILD;
                 ++above)
                top = (top + length - 1) % length;
            held[reel] = top;
        }
        if (held[reel].IsNull()) continue;
        stops[reel] = held[reel];
        std::ranges::fill(column, Shown{WILD});
        reels.emplace_back(reel);
    }
    deal.series->Set("held", std::move(held));
    deal.Tell("stops", std::move(stops));
    deal.Tell("held_reels", std::move(reels));
}

const Twist HELD_ROCKETS{"held_rockets", HoldRockets};

}

}

}
