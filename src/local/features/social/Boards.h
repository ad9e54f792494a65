#pragma once

#include "local/Feature.h"
#include "wire/messages/Lobby.h"
#include "wire/messages/Notice.h"

namespace Korvane::Local {

// Those who won anything in the week before this one, by their greatest win.
std::vector<LeaderboardEntry> GetBestOfLastWeek(Call& call);

}
