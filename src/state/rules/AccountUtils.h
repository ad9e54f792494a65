#pragma once

#include "engine/device/NativeSide.h"
#include "state/StateValue.h"

// The account that the player has linked to the game.
namespace Korvane::AccountUtils {

inline bool HasAccount() { return BlackboardQueryUtils::StateValue<Ref<Blackboard>>{"/ssoAccountInfo"}(); }
inline bool IsFacebookConnected() { return !BlackboardQueryUtils::StateValue<std::string>{"/me/facebookId"}().empty(); }
// By the name of its id: "facebookId", "email" or "appleId".
inline bool IsLinked(const std::string& account) {
    return HasAccount() && !BlackboardUtils::FindVariable<std::string>("/ssoAccountInfo/" + account).Or("").empty();
}
// Only a phone has it.
inline bool CanLinkFacebook() { return NativeSide::Current() != nullptr; }
inline bool IsEmailConnected() { return IsLinked("email"); }
// Whether there is another way to link one.
inline bool CanLinkMore() { return !IsEmailConnected() || (CanLinkFacebook() && !IsLinked("facebookId")); }
// What linking one pays, by its name among the server's values: "EMAIL_CONNECT".
inline int64_t GetLinkReward(const std::string& name) {
    return BlackboardUtils::FindVariable<int64_t>("/values/reward/" + name + "/credit").Or(0);
}

}
