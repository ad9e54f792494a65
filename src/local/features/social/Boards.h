#pragma once

#include "local/Feature.h"
#include "wire/messages/Lobby.h"
#include "wire/messages/Notice.h"

namespace Korvane::Local {

inline int64_t GetBoardWeek(const Call& call) { return Today(call) / 7; }
// Those who won anything in a week that is over, by their greatest win. The player's wins are known of the last one in
// which he won, or looked.
std::vector<LeaderboardEntry> GetBestOfWeek(Call& call, int64_t week);

}
