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

void LogIn(Call& call, const LoginRequest& request, LoginResponse& answer) {
    UserInfoMe& me = call.player.me;
    int64_t& lastLogin = call.player.Number("login/last");
    answer.distanceFromLastLoginTimestamp = lastLogin == 0 ? 0 : call.now - Past(call, lastLogin);
    lastLogin = call.now;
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

// The client's machine is this one, which knows the minutes and the summer time too, of which no request tells.
int64_t GetLocalTime(const Call& call) { return call.now + Engine::LocalOffset(call.now); }

}
