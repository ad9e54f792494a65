#pragma once

#include "core/images/WebImageDownloader.h"
#include "state/Lists.h"
#include "state/StateValue.h"
#include "wire/codec/AnyMessage.h"
#include "wire/enums/Inbox.h"
#include "wire/messages/Forward.h"

// The server's offers and announcements, "/inAppMessageList". Some are there only for a while from when the player has
// first seen them, and may come back after a rest.
namespace Korvane::BlackboardQueryUtils {

inline constexpr std::string_view IN_APP_MESSAGE_LIST = "inAppMessageList";
inline constexpr StateValue<BlackboardList> GetInAppMessageList{"/inAppMessageList"};

void UpdateInAppMessageList(const ClientModels::MessageList<ClientModels::InAppMessageInfo>& inAppMessageList);
// Changes those that are there, and adds the others.
void UpdatePartialInAppMessageList(const ClientModels::MessageList<ClientModels::InAppMessageInfo>& inAppMessageList);
void AddInAppMessage(const ClientModels::InAppMessageInfo& iamInfo);
inline Blackboard* GetIAMBlackboard(int iamId) { return FindElement(GetInAppMessageList(), "id", iamId); }
void RemoveIAMBlackboardById(int iamId);

// The player sees the message: if it has a timer that never ran, that starts.
void SetIAMUserTimer(Blackboard* iamInfo);
int64_t GetIAMUserTimer(Blackboard* iamInfo);  // when it started; 0 for never
// When the message ends for this player; 0 for never.
int64_t GetEndTimestamp(Blackboard* iamInfoBB);
int64_t GetTimestamp(Blackboard* iamInfoBB);  // after its rest, starts the timer again

// Bonuses that are sold for money.
constexpr bool IsBonusPurchase(ClientModels::InAppMessageType type) {
    using enum ClientModels::InAppMessageType;
    return type == INSTANT_BONUS_PURCHASE_POPUP || type == BUY_A_BONUS_PURCHASE_POPUP ||
           type == SUPER_BONUS_PURCHASE_POPUP;
}

// Those of that type that haven't ended.
BlackboardList GetIAMListFromType(ClientModels::InAppMessageType findtype);
// By game, the greatest bonus that is on sale there.
Dictionary<int, Ref<Blackboard>> GetBonusIAMDict();

// Fetches their images ahead.
void LoadInAppMessageWebImages(CacheType cacheType, bool priority);

// By how much the wins of a bought bonus are multiplied.
int64_t GetWinXNumeratorFromTicketedBonusID(int ticketedBonusID);

}
