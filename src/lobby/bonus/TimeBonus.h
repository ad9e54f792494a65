#pragma once

#include <cstdint>
#include <optional>

// The coins that the player may collect in the lobby again and again, after a while.
namespace Korvane::TimeBonusUtils {

// With the multipliers of an event and of the VIP lounge. None when the server hasn't told how they are made up.
std::optional<int64_t> GetCoins(int level, int tier, int64_t eventNumerator);
// When they are next due; an event may shorten the wait.
int64_t GetDueTimestamp();

}
