/*
 * Translates between the player's challenge types and the server's two enums, remembers on the
 * device when each was last looked at, and picks the challenge event to show. Both directions of
 * the translation read the one table COUNTERPARTS, so a new pair needs just a new row there.
 */
#include "state/rules/ChallengeUtils.h"

#include "core/files/PlayerPrefsUtils.h"
#include "state/metagames/MetaGames.h"
#include "state/rules/ClubUtils.h"
#include "state/rules/TimeUtils.h"
#include "wire/messages/Common.h"

namespace Korvane::ChallengeUtils {

using namespace ClientModels;
using Korvane::MetaChallengeType;

namespace {

struct Counterpart {
    MetaChallengeType meta;
    ServerChallengeType server;
};
constexpr Counterpart COUNTERPARTS[] = {
    {MetaChallengeType::DAILY, {.personal = ChallengeType::DAILY}},
    {MetaChallengeType::EXPERT, {.personal = ChallengeType::EXPERT}},
    {MetaChallengeType::MASTER, {.personal = ChallengeType::MASTER}},
    {MetaChallengeType::EVENT_PERSONAL, {.personal = ChallengeType::EVENT}},
    {MetaChallengeType::CLUB, {.club = ClubChallengeType::NORMAL}},
    {MetaChallengeType::EVENT_CLUB, {.club = ClubChallengeType::EVENT}},
};

// The type's text is part of the stored key, so changing that text loses the time remembered under
// the old one.
std::string GetCheckTimeKey(MetaChallengeType type) { return "CHALLENGE_CHECK_TIME_" + Value(type).Text(); }

template <class T>
MetaChallengeType FindMetaType(T ServerChallengeType::* kind, T type) {
    // Each row fills one side and leaves the other UNKNOWN. Without the first test, an UNKNOWN
    // personal type would match the CLUB row, and an UNKNOWN club type the DAILY row.
    for (const auto& [meta, server] : COUNTERPARTS)
        if (type != T::UNKNOWN && server.*kind == type) return meta;
    return MetaChallengeType::NONE;
}

}

ServerChallengeType MetaChallengeTypeToChallengeType(MetaChallengeType type) {
    for (const auto& [meta, server] : COUNTERPARTS)
        if (meta == type) return server;
    // NONE, EPIC_PASS and NORMAL have no row and end here, with both sides UNKNOWN.
    return {};
}

MetaChallengeType PersonalChallengeTypeToMetaChallengeType(ChallengeType type) {
    return FindMetaType(&ServerChallengeType::personal, type);
}

MetaChallengeType ClubChallengeTypeToMetaChallengeType(ClubChallengeType type) {
    return FindMetaType(&ServerChallengeType::club, type);
}

bool IsEventChallengePassiveEvent(const EventRef& eventInfo) {
    return eventInfo && (eventInfo->type == EventInfoType::PERSONAL_EVENT_CHALLENGE ||
                         eventInfo->type == EventInfoType::CLUB_EVENT_CHALLENGE);
}

int64_t GetChallengeCheckTime(MetaChallengeType type) { return PlayerPrefsUtils::GetInt64(GetCheckTimeKey(type), 0); }

void SetChallengeCheckTimeCurrent(MetaChallengeType type) {
    PlayerPrefsUtils::SetInt64(GetCheckTimeKey(type), TimeUtils::GetTimeStamp());
}

void SetAllChallengeCheckTimeCurrent() {
    // Walks the names of the enum, so a type added to ENUM_NAMES is covered without a change here.
    for (const auto& [name, number] : EnumNames(MetaChallengeType()))
        SetChallengeCheckTimeCurrent(static_cast<MetaChallengeType>(number));
}

EventRef GetPreferredPassiveEventInfo() {
    const auto find = [](EventInfoType type) {
        const EventRef event = PassiveEventManager::GetActiveEventInfo(type);
        return BlackboardQueryUtils::IsAvailablePassiveEvent(event) ? event : EventRef();
    };
    const EventRef club = find(EventInfoType::CLUB_EVENT_CHALLENGE);
    if (club && ClubUtils::IsClubber()) return club;
    if (const EventRef personal = find(EventInfoType::PERSONAL_EVENT_CHALLENGE)) return personal;
    // A player outside a club still gets the club's event when he has none of his own. The last
    // choice skips the availability check of the other two.
    return club ? club : PassiveEventManager::GetActiveEventInfo(EventInfoType::CHALLENGE_CLAIM_MULTIPLY);
}

}
