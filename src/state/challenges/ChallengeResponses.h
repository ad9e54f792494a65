#pragma once

#include "state/Lists.h"
#include "state/rules/ChallengeUtils.h"

// Where a challenge stands in a response that has them all. What it doesn't have is null, or no list.
namespace Korvane::BlackboardQueryUtils {

Blackboard* GetChallengeInfoBB(Blackboard* response, MetaChallengeType challengeType);
Blackboard* GetEventChallengeInfoBB(Blackboard* response, bool isPersonal);

// Who has contributed most to a mission of the club. Only the event's response tells that with its missions.
BlackboardList GetClubChallengeContributionInfo(Blackboard* response, Blackboard* missionInfo,
                                                bool isEventClubChallenge);
inline int GetClubChallengeMaxStage(Blackboard* clubChallengeInfoBB) {
    return ReadValue(clubChallengeInfoBB, "maxStage", -1) + 1;
}

}
