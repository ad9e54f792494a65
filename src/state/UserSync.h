#pragma once

#include "core/Namespaces.h"
#include "wire/codec/AnyMessage.h"
#include "wire/messages/Forward.h"

// What the server says of the player after every request. It is parked in "/userSyncInfo" until whoever has asked
// applies it to "/me": a game does that only at the end of the turn, once its win has been counted up.
namespace Korvane::BlackboardQueryUtils {

// Unless something as new is parked already.
void UpdateUserSyncInfo(const ClientModels::Nested<ClientModels::UserSyncInfo>& userSyncInfo, int64_t serverTimestamp);
// False leaves it parked. What the turn that plays has won stays out until that is released.
void ApplyUserSyncInfo(bool isApply);
// What is parked now came with that turn, and tells how it ends.
void HoldTurnResult();
void ReleaseTurnResult();
// Both at once, with any answer that has it: Ask(..., {.apply = TakeUserSync}).
inline constexpr auto TakeUserSync = [](const auto& answer) {
    UpdateUserSyncInfo(answer.userSyncInfo, answer.serverTime);
    ApplyUserSyncInfo(true);
};
// Adds what an answer has earned, unless a later one came before it and has brought the balance with it.
void EarnCoins(int64_t coins, int64_t serverTime);
// What a purchase has changed, from its answer in "/purchaseResponse".
void UpdateUserPurchase();

}
