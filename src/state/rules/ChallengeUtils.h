#pragma once

#include "engine/describe/Describe.h"
#include "state/PassiveEventManager.h"
#include "wire/enums/Club.h"
#include "wire/enums/Event.h"

namespace Korvane {

// The challenges as the player sees them. To the server, his own and those of his club are two different things.
enum class MetaChallengeType { NONE, DAILY, EXPERT, MASTER, CLUB, EVENT_PERSONAL, EVENT_CLUB, EPIC_PASS, NORMAL };
ENUM_NAMES(MetaChallengeType, NONE, DAILY, EXPERT, MASTER, CLUB, EVENT_PERSONAL, EVENT_CLUB, EPIC_PASS, NORMAL)

namespace ChallengeUtils {

struct ServerChallengeType {
    ClientModels::ChallengeType personal = ClientModels::ChallengeType::UNKNOWN;
    ClientModels::ClubChallengeType club = ClientModels::ClubChallengeType::UNKNOWN;
};
ServerChallengeType MetaChallengeTypeToChallengeType(MetaChallengeType type);
// NONE for what has no counterpart.
MetaChallengeType PersonalChallengeTypeToMetaChallengeType(ClientModels::ChallengeType type);
MetaChallengeType ClubChallengeTypeToMetaChallengeType(ClientModels::ClubChallengeType type);
inline bool IsChallengeTypePersonal(MetaChallengeType type) {
    return MetaChallengeTypeToChallengeType(type).personal != ClientModels::ChallengeType::UNKNOWN;
}
inline bool IsChallengeTypeEvent(MetaChallengeType type) {
    return type == MetaChallengeType::EVENT_PERSONAL || type == MetaChallengeType::EVENT_CLUB;
}
bool IsEventChallengePassiveEvent(const EventRef& eventInfo);
inline bool IsRestartEnabled() {
    return bool(PassiveEventManager::GetActiveEventInfo(ClientModels::EventInfoType::CHALLENGE_RESTART));
}

// When the player last looked at those challenges, or 0.
int64_t GetChallengeCheckTime(MetaChallengeType type);
void SetChallengeCheckTimeCurrent(MetaChallengeType type);
void SetAllChallengeCheckTimeCurrent();
// The event to show first: the club's for its members, else the player's own, else what multiplies the rewards.
EventRef GetPreferredPassiveEventInfo();

}

}
