#pragma once

#include "local/Feature.h"
#include "wire/messages/Reward.h"

namespace Korvane::Local {

// Gives the player what the catalogue describes as {"coins": 1000, "gems": 5, "points": 10}, each if it is there.
MessageList<RewardResult> Grant(Call& call, const Json& rewards);

}
