/*
 * Keeps the player's inbox on the main blackboard, with the coins that collecting it would bring.
 * When an answer is news, items whose serialized text hasn't changed keep their blackboards, the
 * others get new ones, and those left over are destroyed. The total is summed from the items in
 * the list, so that step follows the change of the list. Marks for single items and banners lie in
 * the preferences by id, apart from the items themselves.
 */
#include "state/inbox/Inbox.h"

#include <algorithm>
#include <unordered_map>

#include "blackboard/MainBlackboard.h"
#include "copiers/ClientAPI2Blackboard.h"
#include "engine/files/Preferences.h"
#include "events/EventSender.h"
#include "state/PlayerRecord.h"
#include "state/Recency.h"
#include "state/rewards/Rewards.h"
#include "state/rules/FreebieLevelUtils.h"
#include "state/shop/Bucks.h"
#include "wire/messages/Inbox.h"

namespace Korvane::BlackboardQueryUtils {

using ClientModels::InboxBannerTypes;
using ClientModels::InboxTypes;

namespace {

std::string GetUsableKey(int64_t id) { return "USABLE_INBOX_ITEM_" + std::to_string(id); }
std::string GetWatchedKey(int64_t id) { return "WATCHED_INBOX_BANNER_ITEM_" + std::to_string(id); }

int64_t GetId(Blackboard* item) { return ReadValue<int64_t>(item, "id"); }

// An item pays its "credit", and so says its answer. These have other words for it.
int64_t GetPay(Blackboard* item, InboxTypes type) {
    // Both an item in the list and the answer to it are read here, so the total and the coins paid
    // out follow the same rule.
    const auto credit = ReadValue<int64_t>(item, "credit");
    switch (type) {
    case InboxTypes::TOURNAMENT_WIN: return ReadValue<int64_t>(item, "actualWinCredit");
    case InboxTypes::SOCIAL_CREDIT:
        return FreebieLevelUtils::GetLevelMultiplierNumeratorValue(credit,
                                                                   FreebieLevelUtils::FreebieType::FRIENDS_DEAL_BONUS);
    default: return credit;
    }
}

}

BlackboardList GetBlackboardInboxInfoFromType(InboxTypes inboxType) {
    auto found = BlackboardList::Empty();
    for (Blackboard* const item : InboxList())
        if (ReadValue(item, "type", InboxTypes::UNKNOWN) == inboxType) found.push_back(item);
    return found;
}

int64_t GetMaxInboxId() {
    int64_t id = 0;
    for (Blackboard* const item : InboxList()) id = std::max(id, GetId(item));
    return id;
}

bool UpdateInbox(const ClientModels::InboxListResponseV1& inbox) {
    if (!Recency::IsNews(GetInboxRecord())) return false;
    ClientModels::InboxListResponseV1 rest = inbox;
    // The items are left out of this copy, as SetInboxItems matches them with their former
    // blackboards. It has to run after the copy, which would otherwise write over its list.
    rest.inboxList = {};
    ClientAPI2Blackboard::Serialize(MainBlackboard::Get(), rest);
    SetInboxItems(inbox.inboxList);
    UpdateCollectAllCredit();
    return true;
}

// Their blackboards belong to a list of another name, which outlasts the copy of an answer over "inboxList".
void SetInboxItems(const ClientModels::MessageList<ClientModels::InboxInfoV1>& items) {
    constexpr std::string_view OWNER = "inboxItems";
    constexpr std::string_view BODY = "_body";
    Blackboard* const main = MainBlackboard::Get();
    const BlackboardList list = BlackboardUtils::GetOrCreateBlackboardList(main, OWNER);
    // A multimap, as two items may have the same text: with A, A, B before and A, C now, one A is
    // kept, C is new, and the other A and B are destroyed.
    std::unordered_multimap<std::string, Blackboard*> former;
    // The list is emptied in place, to be refilled in the order of the answer.
    for (Blackboard* const item : std::exchange(*list, {})) former.emplace(item->GetValue<std::string>(BODY), item);
    for (const ClientModels::InboxInfoV1& item : items) {
        const std::string body = item.Serialize();
        // Extracting takes the blackboard out of the former ones, so it is neither used twice nor
        // destroyed below.
        if (const auto same = former.extract(body)) list->push_back(same.mapped());
        else ClientAPI2Blackboard::SerializeToListEnd(main, OWNER, item)->SetValue(BODY, body);
    }
    for (const auto& [body, gone] : former) Destroy(gone->sceneObject);
    InboxList.Set(list);
    // Last, so that listeners find the finished list.
    EventSender::SendGlobalMetaEvent({"OnInboxChanged"});
}

void UpdateInboxItemList(const ClientModels::MessageList<ClientModels::InboxInfoV1>& itemList) {
    // An empty list means no change here, whereas SetInboxItems would clear the inbox.
    if (!itemList.empty()) SetInboxItems(itemList);
}

int CountInInboxEntry(Blackboard* entry) {
    // A group without a count, or with 0, still stands for one item.
    return ReadValue<std::string>(entry, "groupId").empty() ? 1 : std::max(ReadValue<int>(entry, "reward/count"), 1);
}

void RemoveInboxEntry(Blackboard* entry) {
    // One item of a group is taken off: 3 becomes 2, then 1, and at 1 the entry itself goes.
    if (const int count = CountInInboxEntry(entry); count > 1) {
        ReadValue<Ref<Blackboard>>(entry, "reward")->SetValue("count", count - 1);
        return;
    }
    // The kind decides which list loses the entry. One that is no banner and has no id variable is
    // found by its giftId.
    if (IsInboxAdBanner(entry)) RemoveInboxAdBannerItem(GetId(entry));
    else if (IsInboxBanner(entry)) RemoveInboxBannerItem(GetId(entry));
    else if (entry->GetVariable("id")) RemoveInboxItem(GetId(entry));
    else RemoveInboxVizadBucksItem(ReadValue<int>(entry, "giftId"));
    UpdateCollectAllCredit();
}

void RemoveInboxItem(int64_t removeInboxID) { RemoveElement(MainBlackboard::Get(), "inboxList", "id", removeInboxID); }
void RemoveInboxBannerItem(int64_t removeInboxBannerID) {
    RemoveElement(MainBlackboard::Get(), "inboxBannerList", "id", removeInboxBannerID);
}
void RemoveInboxAdBannerItem(int64_t removeInboxAdBannerID) {
    RemoveElement(MainBlackboard::Get(), "inboxAdBannerList", "id", removeInboxAdBannerID);
}

void UpdateCollectAllCredit() {
    const auto items = InboxList();
    // Without a list the total stays as it was; a list with no items makes it 0.
    if (items.IsNone()) return;
    int64_t sum = 0;
    for (Blackboard* const item : items) sum += GetCreditFromInbox(item);
    StateValue<int64_t>{"/collectAllCredit"}.Set(sum);
}

int64_t GetCreditFromInbox(Blackboard* inbox) {
    const auto type = ReadValue(inbox, "type", InboxTypes::UNKNOWN);
    if (type != InboxTypes::REWARD) return GetPay(inbox, type);
    Blackboard* const reward = ReadValue<Ref<Blackboard>>(inbox, "reward");
    // A daily delivery, or a reward item without its reward, adds nothing to the total.
    return reward && !ReadValue<bool>(inbox, "isDailyDelivery") ? GetRewardCoin(reward, true) : 0;
}

void ApplyInboxResult(Blackboard* response) {
    const auto type = ReadValue(response, "inboxType", InboxTypes::UNKNOWN);
    // A reward's answer is handed over as a whole, so the lines below, the RP too, are skipped for
    // it.
    if (type == InboxTypes::REWARD) return ApplyRewardResult(response);
    // The coins for a share come only with the server's balance.
    if (type != InboxTypes::FACEBOOK_SHARE) AddCoins(GetPay(response, type));
    AddRP(ReadValue<int64_t>(response, "rp"));
}

bool IsInboxBanner(Blackboard* item) {
    return ReadValue(item, "inboxBannerType", InboxBannerTypes::UNKNOWN) != InboxBannerTypes::UNKNOWN;
}
// The variable's presence counts, not its value, so a count of 0 makes an ad banner too.
bool IsInboxAdBanner(Blackboard* item) { return item && BlackboardUtils::FindVariable<int>(item, "maxClickCount"); }

void SetUsableInboxItemList(const BlackboardList& itemList) {
    for (Blackboard* const item : itemList) Preferences::Current().SetInt(GetUsableKey(GetId(item)), 1);
}
bool IsUsableInboxItem(int64_t itemID) { return Preferences::Current().GetInt(GetUsableKey(itemID)) < 1; }

void SetWatchedInboxBannerItem(int64_t itemID) { Preferences::Current().SetInt(GetWatchedKey(itemID), 1); }
bool IsWatchedInboxBannerItem(int64_t itemID) { return Preferences::Current().GetInt(GetWatchedKey(itemID)) > 0; }
void RemoveWatchedInboxItem(const BlackboardList& itemList) {
    // The list behind the handle is changed although the handle is const, so whoever shares that
    // list loses the watched items as well.
    if (!itemList.IsNone())
        std::erase_if(*itemList, [](Blackboard* item) { return IsWatchedInboxBannerItem(GetId(item)); });
}

}
