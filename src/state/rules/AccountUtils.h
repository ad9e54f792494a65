#pragma once

#include "state/StateValue.h"

// The account that the player has linked to the game.
namespace Korvane::AccountUtils {

inline bool HasAccount() { return BlackboardQueryUtils::StateValue<Ref<Blackboard>>{"/ssoAccountInfo"}(); }
inline bool IsFacebookConnected() { return !BlackboardQueryUtils::StateValue<std::string>{"/me/facebookId"}().empty(); }
inline bool IsEmailConnected() {
    return HasAccount() && !BlackboardQueryUtils::StateValue<std::string>{"/ssoAccountInfo/email"}().empty();
}

}
