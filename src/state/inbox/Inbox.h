#pragma once

#include "state/Lists.h"
#include "state/StateValue.h"
#include "wire/codec/AnyMessage.h"
#include "wire/messages/Forward.h"

// The inbox: rewards and messages, "/inboxList", and banners. What the player has seen is kept on the device.
namespace Korvane::BlackboardQueryUtils {

inline constexpr StateValue<BlackboardList> InboxList{"/inboxList"};
inline constexpr StateValue<BlackboardList> InboxBannerList{"/inboxBannerList"};
inline constexpr StateValue<BlackboardList> InboxAdBannerList{"/inboxAdBannerList"};
BlackboardList GetBlackboardInboxInfoFromType(ClientModels::InboxTypes inboxType);
int64_t GetMaxInboxId();

// False for a list that is older than what is known already, which stays.
bool UpdateInbox(const ClientModels::InboxListResponseV1& inbox);
// Only what is new or has changed is copied: a long inbox comes again and again.
void SetInboxItems(const ClientModels::MessageList<ClientModels::InboxInfoV1>& items);
// The same, but an empty list leaves what is there.
void UpdateInboxItemList(const ClientModels::MessageList<ClientModels::InboxInfoV1>& itemList);
// How many things are in an entry of a group, which are opened one after the other. 1 for any other.
int CountInInboxEntry(Blackboard* entry);
// One of those, or the entry, of whatever list it is in.
void RemoveInboxEntry(Blackboard* entry);
void RemoveInboxItem(int64_t removeInboxID);
void RemoveInboxBannerItem(int64_t removeInboxBannerID);
void RemoveInboxAdBannerItem(int64_t removeInboxAdBannerID);

// What collecting all of it would bring, "/collectAllCredit", and what one entry would.
void UpdateCollectAllCredit();
int64_t GetCreditFromInbox(Blackboard* inbox);
// Gives the player what the answer to an accepted item tells.
void ApplyInboxResult(Blackboard* response);

bool IsInboxBanner(Blackboard* item);
bool IsInboxAdBanner(Blackboard* item);

// An item is usable until it has been in a list of usable ones; a banner is hidden once it was watched.
void SetUsableInboxItemList(const BlackboardList& itemList);
bool IsUsableInboxItem(int64_t itemID);
void SetWatchedInboxBannerItem(int64_t itemID);
bool IsWatchedInboxBannerItem(int64_t itemID);
void RemoveWatchedInboxItem(const BlackboardList& itemList);

}
