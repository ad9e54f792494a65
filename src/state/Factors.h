#pragma once

#include <string_view>

#include "core/Namespaces.h"

// What makes an amount more or less for this player: timed events, his level and tier, the lounge's benefits, boosts.
// Whatever changes one of them says so here, and whoever shows an amount hears that one event (View::FollowFactors).
namespace Korvane::Factors {

inline constexpr std::string_view CHANGED = "OnFactorsChanged";  // on "OnMetaUIEvent"

// In the next frame, and once for all that has changed in this one. While the player presses something it waits, so
// that he gets what he has seen.
void TellChange();

}
