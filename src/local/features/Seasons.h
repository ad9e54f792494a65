#pragma once

#include "local/Feature.h"

// What a player has in a season that begins anew with each event of a type, such as his level and the pass that he has
// bought.
namespace Korvane::Local {

struct Seasons {
    // Closes the season that is over. Returns whether another one has begun: then the feature begins with nothing.
    bool Settle(const std::optional<EventInfo>& event) const;

    Call& call;
    const std::string name;             // of the records
    int64_t& running;                   // the id of the event whose season it is
    const std::function<void()> close;  // sends what is left of it
};

}
