/*
 * Finds the part of a server response that belongs to one challenge. Personal challenges share one
 * list and are told apart by their type, while the club's and the club event's each have a field
 * of their own.
 */
#include "state/challenges/ChallengeResponses.h"

namespace Korvane::BlackboardQueryUtils {

using ClientModels::ChallengeType;

namespace {

Blackboard* FindPersonal(Blackboard* response, ChallengeType type) {
    return FindElement(ReadValue<BlackboardList>(response, "challengeInfoList"), "challengeType", type);
}

}

Blackboard* GetChallengeInfoBB(Blackboard* response, MetaChallengeType challengeType) {
    if (challengeType == MetaChallengeType::CLUB) return ReadValue<Ref<Blackboard>>(response, "clubChallengeInfo");
    if (challengeType == MetaChallengeType::EVENT_CLUB) return GetEventChallengeInfoBB(response, false);
    return FindPersonal(response, ChallengeUtils::MetaChallengeTypeToChallengeType(challengeType).personal);
}

Blackboard* GetEventChallengeInfoBB(Blackboard* response, bool isPersonal) {
    if (isPersonal) return FindPersonal(response, ChallengeType::EVENT);
    return ReadValue<Ref<Blackboard>>(response, "clubEventChallengeInfo");
}

BlackboardList GetClubChallengeContributionInfo(Blackboard* response, Blackboard* missionInfo,
                                                bool isEventClubChallenge) {
    const auto id = ReadValue<std::string>(missionInfo, "missionId");
    if (!isEventClubChallenge || id.empty()) return {};
    // The contributions don't name their mission: the two lists run in parallel, so the place of
    // the mission in its own list picks the entry. A mission found at index 2 takes the
    // contributionList of the third entry. Reordering or filtering either list before this would
    // credit the wrong mission.
    const auto missions = ReadValue<BlackboardList>(response, "clubEventChallengeInfo/missionList");
    Blackboard* const mission = FindElement(missions, "missionId", id);
    const auto contributions = ReadValue<BlackboardList>(response, "clubEventChallengeMissionContributionList");
    return mission ? ReadValue<BlackboardList>(ItemAt(contributions, missions.IndexOf(mission)), "contributionList")
                   : BlackboardList();
}

}
