#include "state/social/InvitedUsers.h"

#include "engine/base/Json.h"
#include "engine/base/Log.h"
#include "engine/files/Preferences.h"
#include "state/StateValue.h"
#include "state/rules/TimeUtils.h"

namespace Korvane::BlackboardQueryUtils {

namespace {

constexpr std::string_view INVITED_KEY = "INVITED_USER_ID_DICT";

Json ReadRunningInvitations() {
    Json running = Json::Object();
    try {
        const Json all = Json::Parse(Preferences::Current().GetText(INVITED_KEY, "{}"));
        for (const auto& [userId, end] : all.Members())
            if (end.Is<int64_t>() && *end.As<int64_t>() > TimeUtils::GetTimeStamp()) running.Set(userId, end);
    } catch (const Json::ParseError&) {
        Log::Warning("The list of invited players can't be read, and starts anew.");
    }
    return running;
}

}

void KeepInvitedUsers(const List<std::string>& userIds) {
    Json invited = ReadRunningInvitations();
    const int64_t rest = int64_t{1000} * StateValue<int>{"/values/misc/FRIEND_INVITE_RESTRICTION_SEC"}();
    for (const std::string& id : userIds) invited.Set(id, TimeUtils::GetTimeStamp() + rest);
    Preferences::Current().SetText(INVITED_KEY, invited.Write());
}

std::set<std::string> GetInvitedUsers() {
    const Json invited = ReadRunningInvitations();
    Preferences::Current().SetText(INVITED_KEY, invited.Write());
    std::set<std::string> userIds;
    for (const auto& [userId, end] : invited.Members()) userIds.insert(userId);
    return userIds;
}

}
