#pragma once

#include <string_view>

#include "core/Namespaces.h"

// What screens hang on whatever they show: who the player is (his club, membership, friends, name, account), and what
// multiplies amounts for him (timed events, his level and tier, the lounge's benefits, boosts).
// Whatever changes one of them says so here, and whoever shows it hears that one event (View::FollowChanges).
namespace Korvane::Changes {

inline constexpr std::string_view EVENT = "OnChanges";  // on "OnMetaUIEvent"

// In the next frame, and once for all that has changed in this one. While the player presses something it waits, so
// that he gets what he has seen.
void Tell();

}
