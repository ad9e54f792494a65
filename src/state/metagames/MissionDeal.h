#pragma once

#include "state/Lists.h"
#include "state/PassiveEventManager.h"

// Challenges that the player has paid for, each with an event; and the season's, whose symbols are exchanged.
namespace Korvane::BlackboardQueryUtils {

ClientModels::EventInfoType MissionDealChallengeToEventInfoType(ClientModels::MissionDealChallengeType challengeType);
EventRef GetMissionDealEventInfo(ClientModels::MissionDealChallengeType challengeType);
Blackboard* GetMissionDealChallenge(ClientModels::MissionDealChallengeType challengeType);
inline bool IsMissionDealActive(ClientModels::MissionDealChallengeType challengeType) {
    return GetMissionDealEventInfo(challengeType) && GetMissionDealChallenge(challengeType);
}
Blackboard* GetMissionDealSeasonChallenge();
// Pictures that the server names for a deal or the season. Empty without one.
inline std::string GetMissionDealThemeImageUrl(Blackboard* deal, std::string_view key) {
    return ReadValue<std::string>(ReadValue<Ref<Blackboard>>(deal, "theme"), key);
}
std::string_view GetMissionDealMetaType(ClientModels::MissionDealChallengeType challengeType);  // for the reports

// Write what a popup has changed in its own copy back into the challenge.
void UpdateMissionDealData(const Blackboard* src, Blackboard* dst);
void UpdateMissionDealSeasonData(const Blackboard* src, Blackboard* dst);

// The season's button has a badge when the player can afford more exchanges than when the popup was last open.
void UpdateMissionDealSeasonBadge(const BlackboardList& exchangeListBB, int64_t currentSymbol);
bool GetRewardForcedBadgeState(int64_t currentSymbol);

}
