/*
 * Remembers on the device, as JSON from user id to end time, whom the player has invited or
 * nudged. Both writing and asking go through ReadRunning, which leaves out what has ended, and
 * both store the result, so old entries don't pile up. Two checks on a profile stand beside this.
 */
#include "state/social/InvitedUsers.h"

#include "engine/base/Json.h"
#include "engine/base/Log.h"
#include "engine/files/Preferences.h"
#include "state/Lists.h"
#include "state/StateValue.h"
#include "state/rules/TimeUtils.h"

namespace Korvane::BlackboardQueryUtils {

namespace {

constexpr std::string_view INVITED_KEY = "INVITED_USER_ID_DICT";
constexpr std::string_view NUDGED_KEY = "NUDGED_USER_ID_DICT";

// Entries whose end isn't a whole number are dropped like those that have ended. Text that can't
// be parsed gives an empty object, which the callers then store in its place.
Json ReadRunning(std::string_view key) {
    Json running = Json::Object();
    try {
        const Json all = Json::Parse(Preferences::Current().GetText(key, "{}"));
        for (const auto& [userId, end] : all.Members())
            if (end.Is<int64_t>() && *end.As<int64_t>() > TimeUtils::GetTimeStamp()) running.Set(userId, end);
    } catch (const Json::ParseError&) {
        Log::Warning("{} can't be read, and starts anew.", key);
    }
    return running;
}

void Keep(std::string_view key, const List<std::string>& userIds, int64_t rest) {
    Json all = ReadRunning(key);
    // Who is there already gets a new end: at 1,000,000 with a rest of 60,000 it is 1,060,000.
    for (const std::string& id : userIds) all.Set(id, TimeUtils::GetTimeStamp() + rest);
    Preferences::Current().SetText(key, all.Write());
}

std::set<std::string> GetResting(std::string_view key) {
    const Json all = ReadRunning(key);
    Preferences::Current().SetText(key, all.Write());
    std::set<std::string> userIds;
    for (const auto& [userId, end] : all.Members()) userIds.insert(userId);
    return userIds;
}

}

void KeepInvitedUsers(const List<std::string>& userIds) {
    // This setting is in seconds, unlike the one for nudges, which is in milliseconds already.
    Keep(INVITED_KEY, userIds, int64_t{1000} * StateValue<int>{"/values/misc/FRIEND_INVITE_RESTRICTION_SEC"}());
}
void KeepNudgedUser(const std::string& userId) {
    Keep(NUDGED_KEY, {userId}, StateValue<int64_t>{"/values/misc/NUDGE_COOLTIME_MS"}());
}

std::set<std::string> GetInvitedUsers() { return GetResting(INVITED_KEY); }
std::set<std::string> GetNudgedUsers() { return GetResting(NUDGED_KEY); }

bool CanBeNudged(Blackboard* userInfo, bool isFriend) {
    const auto myClub = StateValue<int64_t>{"/me/clubId"}();
    // 0 is no club, and two players without one aren't clubmates.
    return isFriend || (myClub != 0 && myClub == ReadValue<int64_t>(userInfo, "clubId"));
}

bool IsNightAt(Blackboard* userInfo) {
    const int64_t offset = ReadValue<int>(userInfo, "timezoneOffset") * TimeUtils::ONE_HOUR_MS;
    const int hour = Date::Utc(TimeUtils::GetTimeStamp() + offset).hour;
    // Night is from 22:00 to 8:59 by his clock. At 20:30 UTC with an offset of 9 it is 5:30 there,
    // so night.
    return hour < 9 || hour > 21;
}

}
