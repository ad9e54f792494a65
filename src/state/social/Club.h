#pragma once

#include "core/text/PlayerText.h"
#include "state/Lists.h"
#include "state/PlayerRecord.h"

// The player's club: who of it is online, what is new in it, and how it stands.
namespace Korvane::BlackboardQueryUtils {

// What a player has written into a record, ready to be shown.
inline std::string ReadLetters(Blackboard* record, std::string_view key) {
    return AsLetters(ReadValue<std::string>(record, key));
}
inline bool IsAboutMe(Blackboard* record) { return ReadValue<std::string>(record, "userId") == GetMyUserId(); }

inline bool IsMyClubMember(int64_t userClubId) { return userClubId >= 1 && userClubId == GetMyClubId(); }
inline BlackboardList GetOnlineClubMemberList() { return StateValue<BlackboardList>{"/clubOnlineList"}().Copy(); }
// Remembers who is online now, for whoever asks later.
void UpdateOnlineClubIDList();
bool IsOnlineClubMember(const std::string& userId);

// Badges: there are news or rewards that the player hasn't seen. What he has seen is remembered for one club.
bool IsExistNewFeed();
bool IsExistNewRewardFeed();
bool IsExistUnseenFeed();  // news alone
void UpdateClubBadgeLastFeed(int64_t clubID, int64_t lastFeedID, int64_t lastRewardID);
void ClearClubBadgeInfo();
// With the first page of the feed. What a filter lets through may be older than what he has seen already.
void MarkNewsSeen(const ClientModels::ClubFeedListResponse& answer, ClientModels::ClubFeedFilterType filter);
// That of a tab of the feed.
ClientModels::ClubFeedFilterType GetClubFeedFilter(int tab);

inline constexpr StateValue<int64_t> GetClubLeagueEndTimestamp{"/clubBadgeInfo/leagueEndTimestamp"};
inline constexpr StateValue<bool> IsEnabledClubTrophies{"/values/club/IS_CLUB_TROPHY_ENABLED"};
inline void SetEnabledClubTrophies(bool isActive) { IsEnabledClubTrophies.Set(isActive); }
inline constexpr StateValue<int> GetClubTrophiesMinTier{"/values/club/CLUB_TROPHY_MIN_TIER"};

// The names of a club's tier and of its picture: "Major" and "Major02".
std::string_view GetTierGroupName(int clubTier);
std::string_view GetTierGroupSpriteName(int clubTier);

}
