#pragma once

#include "state/Lists.h"

// What missions and challenges show: how far they are, and what they bring.
namespace Korvane::BlackboardQueryUtils {

// Missions that ask for one large win or purchase have no progress but the last.
std::string GetChallengeProgressText(Blackboard* missionInfo, float& progress, bool& isComplete);

// Empty for rewards that have no text.
std::string GetChallengeMissionRewardText(Blackboard* missionInfo);
// With more coins for the members of clubs.
std::string GetChallengeMissionRewardMultiplierText(Blackboard* missionInfo, int64_t clubRewardMultiplier);
// The same for a reward that has been granted, whose coins are multiplied where they stand: ask only once.
std::string GetChallengeMissionRewardResultText(Blackboard* rewardResult);

// The rewards of a whole challenge, joined by " + ". A total is multiplied. Without rewards it shows no coins.
std::string GetChallengeInfoRewardResultText(const BlackboardList& rewardListBB, int64_t multiplierNumerator,
                                             bool isTotal);
std::string GetChallengeInfoRewardResultText(Blackboard* rewardBB, int64_t multiplierNumerator, bool isTotal);

}
