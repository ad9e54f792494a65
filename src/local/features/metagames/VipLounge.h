#pragma once

#include "local/Feature.h"
#include "wire/messages/Lounge.h"

namespace Korvane::Local {

VipLoungeInfo DescribeLounge(Call& call);
// The same for an answer: from then on the client goes by it.
VipLoungeInfo TellLounge(Call& call);
// How many bets it allows above those of the player's level, as he was told last.
int64_t GetLoungeBets(Call& call);
// Returns how many count: none while it is closed.
int64_t EarnLoungePoints(Call& call, int64_t points);

// What one of its benefits makes of an amount, as long as the player has a badge.
int64_t WithLounge(Call& call, int64_t amount, int64_t VipLoungeBenefitInfo::* benefit);
// How many hundredths more experience a badge brings.
int64_t GetLoungeExperience(Call& call);

}
