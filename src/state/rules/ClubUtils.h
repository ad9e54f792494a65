#pragma once

#include "engine/describe/Describe.h"
#include "state/StateValue.h"
#include "state/rules/LevelUtils.h"

// What a club means to its members.
namespace Korvane::ClubUtils {

constexpr int CLUB_TROPHY_HISTORY_LINE_MAX = 2;

// Whether the player is in a club.
bool IsClubber();
void SetIsClubber(bool isClubber);
inline int64_t GetClubRewardMultiplierNumerator() { return LevelUtils::GetLevelMultiplierNumerator("clubReward"); }
// The tiers that look alike: 0 for none, then one for the first tier and one for each three behind it.
constexpr int GetClubTierGroup(int clubTier) { return clubTier < 1 || clubTier > 13 ? 0 : (clubTier + 1) / 3 + 1; }

inline constexpr BlackboardQueryUtils::StateValue<int> GetMaxLevel{"/values/club/LEVEL/MAX_LEVEL"};
inline constexpr BlackboardQueryUtils::StateValue<int> GetMaxDonateCount{"/values/club/DAILY_MAX_DONATION_COUNT"};
// What a club's level allows and asks for. One above the highest counts as that; 0 where the server has no number.
int GetClubMaxMemberCount(int level);
int GetClubMaxCoCaptainCount(int level);
int64_t GetClubNextExp(int level);
int64_t GetDonateUnitCost(int level);

// Minutes only up to the second hour.
std::string GetClubFeedLeftTimeText(int64_t leftTimestamp);
// Until a leader can call the members again: in milliseconds, and in seconds.
int64_t GetLeaderPushSendCoolTimeRemainingLong(Blackboard* leaderPush);
float GetLeaderPushSendCoolTimeRemaining(Blackboard* leaderPush);
// Test servers number their weeks with more than the eight digits of a date.
constexpr int RemoveClubTrophyDebugWeek(int week) {
    return week > 99'999'999 ? RemoveClubTrophyDebugWeek(week / 10) : week;
}

// What the device remembers of one club.
int GetClubPlayerPrefs(std::string_view key, int64_t clubId, int defaultValue = 0);
void SetClubPlayerPrefs(std::string_view key, int64_t clubId, int value);

// The last result of a club's game that the player has seen.
enum class ResultPopupMetaGameName { BOSS_RAIDERS, CLUB_ARENA };
ENUM_NAMES(ResultPopupMetaGameName, BOSS_RAIDERS, CLUB_ARENA)
int GetClubMetaGamePlayerPrefs(ResultPopupMetaGameName name, int defaultValue = 0);
void SetClubMetaGamePlayerPrefs(ResultPopupMetaGameName name, int value);
void ResetClubMetaGamePlayerPrefs(int value);

}
