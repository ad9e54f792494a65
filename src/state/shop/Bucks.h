#pragma once

#include "state/Lists.h"
#include "state/StateValue.h"
#include "wire/codec/AnyMessage.h"
#include "wire/messages/Forward.h"

// The bucks that the player has bought, won and been given, "/userBucksInfo", with gifts that wait in the inbox.
namespace Korvane::BlackboardQueryUtils {

inline constexpr StateValue<Ref<Blackboard>> GetUserBucksInfoBB{"/userBucksInfo"};
inline constexpr StateValue<Ref<Blackboard>> GetUserBucksBB{"/userBucksInfo/bucks"};
inline constexpr StateValue<BlackboardList> GetBucksGiftList{"/userBucksInfo/giftList"};
int64_t GetUserTotalBucks();

void UpdateUserBucksInfo(const ClientModels::Nested<ClientModels::UserBucksInfo>& userBucksInfo);
// By which the inbox's list and whatever else tells of bucks know what is newer (Recency).
Blackboard* GetInboxRecord();
// Nothing before the player's record is there.
void UpdateUserBucks(const ClientModels::Nested<ClientModels::UserBucks>& userBucks);
inline void RemoveInboxVizadBucksItem(int removeInboxBucksId) {
    RemoveElement(GetUserBucksInfoBB(), "giftList", "giftId", removeInboxBucksId);
}

}
