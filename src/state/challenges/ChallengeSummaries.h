#pragma once

#include "state/Lists.h"
#include "state/StateValue.h"
#include "state/rules/ChallengeUtils.h"

// How each challenge stands, so that the lobby needn't ask the server: a summary of each of the player's own in
// "/challengeInfoList", and of his club's in "/clubChallengeInfoList".
namespace Korvane::BlackboardQueryUtils {

// Takes over what the server tells of a challenge, unless the summary is of a later one already. Who has started his
// challenge again goes back to an earlier one.
void UpdateChallengeSimpleInfo(Blackboard* challengeInfo, bool ignoreStartTimestamp);

Blackboard* GetChallengeSimpleInfo(MetaChallengeType challengeType);
Blackboard* GetEventChallengeSimpleInfo(const EventRef& eventInfo);
bool IsChallengeSimpleInfoPersonal(Blackboard* simpleInfo);
MetaChallengeType GetChallengeSimpleInfoChallengeType(Blackboard* simpleInfo);

// Whether it is of a challenge that has yet to start.
bool IsNextChallenge(Blackboard* simpleInfo);
// Of the player's own challenges, all but those of events are complete before all missions are.
int GetChallengeMinCount(ClientModels::ChallengeType challengeType);
inline int GetChallengeMinCount(MetaChallengeType type) {
    return GetChallengeMinCount(ChallengeUtils::MetaChallengeTypeToChallengeType(type).personal);
}
int GetChallengeMissionCompleteCount(const BlackboardList& missionList);
// A challenge whose next one is waiting is complete too.
bool IsCompleteChallenge(Blackboard* simpleInfo, MetaChallengeType challengeType);
int GetIncompleteMissionCountToComplete(Blackboard* simpleInfo, MetaChallengeType challengeType);

// The challenge to go on with: the event's, else the first that isn't complete, else the last one. There may be no
// summary of it.
Blackboard* GetFocusedChallengeSimpleInfo(MetaChallengeType& type, bool ignoreEventChallenge);
// Whether one is over that the player still knows, so that the server has another.
bool AreChallengesOutdated();
// Whether one has started or ended since the player last looked.
bool HasNewChallenge();
int GetUnclaimedCompleteChallengeCount();
int64_t GetUnclaimedCompleteChallengesTotalCredit();

}
