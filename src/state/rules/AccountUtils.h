#pragma once

#include "blackboard/BlackboardUtils.h"

// The account that the player has linked to the game.
namespace Korvane::AccountUtils {

inline bool HasAccount() {
    const auto account = BlackboardUtils::FindVariable<Ref<Blackboard>>("/ssoAccountInfo");
    return account && *account;
}

}
