/*
 * Answers what a club's state and level mean for its members, and keeps small per-club and
 * per-game numbers in the device's preferences. Membership and the level tables come from the
 * shared state under "/isClubber" and "/values/club", so the answers follow what the server last
 * told. The preference functions come in pairs that share a key builder, which keeps reading and
 * writing on the same key.
 */
#include "state/rules/ClubUtils.h"

#include "core/text/StringTableUtils.h"
#include "engine/files/Preferences.h"
#include "state/Changes.h"
#include "state/Lists.h"
#include "state/PlayerRecord.h"
#include "state/rules/TimeUtils.h"

namespace Korvane::ClubUtils {

using BlackboardQueryUtils::ReadValue;

namespace {

// What the server tells with the challenges is newer than the id.
constexpr BlackboardQueryUtils::StateValue<bool> IS_CLUBBER{"/isClubber", true};

template <class T>
T AtClubLevel(std::string_view table, int level) {
    // Just the upper end is limited: with a highest level of 30, level 35 reads the entry of 30,
    // while a level below the table goes to ItemAt as it is.
    return BlackboardQueryUtils::ItemAt(BlackboardUtils::FindValue<List<T>>(table), std::min(level, GetMaxLevel()));
}

std::string GetClubKey(std::string_view key, int64_t clubId) { return fmt::format("{}:{}", key, clubId); }

std::string GetClubMetaGamePlayerPrefsName(ResultPopupMetaGameName name) {
    return "LAST_META_GAME_CHECKED:" + Value(name).Text();
}

}

// Both must agree: a club id of at least 1 and the flag, which counts as true until it is set.
bool IsClubber() { return BlackboardQueryUtils::GetMyClubId() >= 1 && IS_CLUBBER(); }
void SetIsClubber(bool isClubber) {
    // The comparison needs the old flag, so it has to come before Set; setting the same value
    // again tells no change.
    if (IS_CLUBBER() != isClubber) Changes::Tell();
    IS_CLUBBER.Set(isClubber);
}

int GetClubMaxMemberCount(int level) { return AtClubLevel<int>("/values/club/MAX_MEMBERS", level); }
int GetClubMaxCoCaptainCount(int level) { return AtClubLevel<int>("/values/club/COLEADER_LIMIT", level); }
int64_t GetClubNextExp(int level) { return AtClubLevel<int64_t>("/values/club/LEVEL/REQUIRED_EXP_TABLE", level); }
int64_t GetDonateUnitCost(int level) { return AtClubLevel<int64_t>("/values/club/DONATE_UNIT_CREDIT_LIST", level); }

std::string GetClubFeedLeftTimeText(int64_t leftTimestamp) {
    using StringTableUtils::GetGlobalText;
    // The minutes are those beyond the full hours: 5,400,000 ms are 1 hour and 90 % 60 = 30
    // minutes, which gives text 3. At 7,500,000 ms it is 2 hours, and the 5 minutes are dropped.
    // Exactly one hour also takes text 2.
    const int64_t hours = leftTimestamp / TimeUtils::ONE_HOUR_MS, minutes = leftTimestamp / TimeUtils::ONE_MIN_MS % 60;
    if (hours == 1 && minutes > 0) return GetGlobalText("CLUB_NEWS_FEED_LEFT_TIME_TEXT_3", {hours, minutes});
    if (hours > 0) return GetGlobalText("CLUB_NEWS_FEED_LEFT_TIME_TEXT_2", {hours});
    if (minutes > 0) return GetGlobalText("CLUB_NEWS_FEED_LEFT_TIME_TEXT_1", {minutes});
    return GetGlobalText("CLUB_NEWS_FEED_LEFT_TIME_TEXT_0");
}

int64_t GetLeaderPushSendCoolTimeRemainingLong(Blackboard* leaderPush) {
    const int64_t end =
        ReadValue<int64_t>(leaderPush, "lastPushTimestamp") + ReadValue<int64_t>(leaderPush, "cooltimeMs");
    // A cooldown that has run out would be negative and counts as 0.
    return std::max<int64_t>(end - TimeUtils::GetTimeStamp(), 0);
}

float GetLeaderPushSendCoolTimeRemaining(Blackboard* leaderPush) {
    // The cast comes before the division, so parts of a second survive: 1500 ms become 1.5.
    return static_cast<float>(GetLeaderPushSendCoolTimeRemainingLong(leaderPush)) / 1000;
}

int GetClubPlayerPrefs(std::string_view key, int64_t clubId, int defaultValue) {
    return Preferences::Current().GetInt(GetClubKey(key, clubId), defaultValue);
}

void SetClubPlayerPrefs(std::string_view key, int64_t clubId, int value) {
    Preferences::Current().SetInt(GetClubKey(key, clubId), value);
}

int GetClubMetaGamePlayerPrefs(ResultPopupMetaGameName name, int defaultValue) {
    return Preferences::Current().GetInt(GetClubMetaGamePlayerPrefsName(name), defaultValue);
}

void SetClubMetaGamePlayerPrefs(ResultPopupMetaGameName name, int value) {
    Preferences::Current().SetInt(GetClubMetaGamePlayerPrefsName(name), value);
}

// The games are listed by hand, so a new ResultPopupMetaGameName needs its own line here to be
// reset.
void ResetClubMetaGamePlayerPrefs(int value) {
    SetClubMetaGamePlayerPrefs(ResultPopupMetaGameName::BOSS_RAIDERS, value);
    SetClubMetaGamePlayerPrefs(ResultPopupMetaGameName::CLUB_ARENA, value);
}

}
