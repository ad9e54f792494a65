#include "local/features/account/Login.h"

#include "engine/text/Date.h"
#include "local/features/Growth.h"
#include "local/features/Levels.h"
#include "local/features/Wallet.h"

namespace Korvane::Local {

void Register(Call& call) {
    UserInfoMe& me = call.player.me = FromJson<UserInfoMe>(call.catalogue["login"]["newPlayer"]);
    me.registerTimestamp = call.now;
    SetLevel(call, me.level);
}

namespace {

int64_t& HoursAheadOfUtc(Call& call) { return call.player.Number("login/timezoneOffset"); }

void LogIn(Call& call, const LoginRequest& request, LoginResponse& answer) {
    UserInfoMe& me = call.player.me;
    int64_t& lastLogin = call.player.Number("login/last");
    answer.distanceFromLastLoginTimestamp = lastLogin == 0 ? 0 : call.now - Past(call, lastLogin);
    lastLogin = call.now;
    HoursAheadOfUtc(call) = request.timezoneOffset;
    answer.deviceFirstInstalled = me.loginCount++ == 0;
    answer.creditBeforeReward = me.credit;
    answer.recentClientNumberVersion = std::max(answer.recentClientNumberVersion, request.clientNumberVersion);
    me.deviceId = request.deviceId;
    me.tier = me.origTier = std::max(me.tier, GetReachedTier(call));  // it may take fewer points than it did
    int64_t& updateReward = Made(Made(answer.values).misc).VERSION_UPDATE_REWARD_CREDIT;
    updateReward = Grow(call, updateReward, Growth::GIFT);
    int64_t& version = call.player.Number("login/version");
    // For one update a day, as the client alone says which it is.
    if (version > 0 && request.clientNumberVersion > version &&
        BeginsAnew(call.player.Number("login/updateDay"), Today(call)))
        Earn(call, answer.versionUpdateRewardCredit = updateReward);
    version = request.clientNumberVersion;
}

const Feature LOGIN{{LOGIN_PATH, LogIn},
                    {"/v0/main/logout", Accept<>},
                    {"/v0/main/ping", Accept<>},
                    {"/v0/main/on_acl_claim", Accept<>}};

}

int64_t GetLocalTime(Call& call) { return GetLocalTime(call, static_cast<int>(HoursAheadOfUtc(call))); }

int64_t GetLocalTime(const Call& call, int hoursAheadOfUtc) {
    // The client tells whole hours. Its machine, which is this one, knows the minutes too.
    const int64_t exact = Engine::LocalOffset(call.now);
    if (exact / HOUR == hoursAheadOfUtc) return call.now + exact;
    return call.now + std::clamp(hoursAheadOfUtc, -12, 14) * HOUR;  // as far as they go on earth
}

}
