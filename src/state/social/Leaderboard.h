#pragma once

#include "core/Namespaces.h"
#include "wire/messages/Forward.h"

namespace Korvane::BlackboardQueryUtils {

// As "/leaderboardResponse", where the boards of other periods and orders stay beside the new one.
void KeepLeaderboard(const ClientModels::LeaderboardResponse& answer, int sortType, int periodType);

}
