/*
 * Holds the server's messages in one list on the main blackboard and works out which of them still
 * run for this player. A full update drops what is no longer sent, then goes through the partial
 * one, which changes known messages in place and appends new ones. Timers lie apart from the
 * messages, in the preferences under the message's id, so an update doesn't reset them.
 * GetEndTimestamp merely reads them, while GetTimestamp may start one again; the queries by type
 * and by game go through the latter.
 */
#include "state/inbox/InAppMessages.h"

#include <algorithm>

#include "blackboard/MainBlackboard.h"
#include "copiers/ClientAPI2Blackboard.h"
#include "core/files/PlayerPrefsUtils.h"
#include "core/images/WebImageDownloadManager.h"
#include "state/LayoutImages.h"
#include "state/rules/NumberUtils.h"
#include "state/rules/TimeUtils.h"
#include "wire/messages/Inbox.h"

namespace Korvane::BlackboardQueryUtils {

using namespace BlackboardUtils;
using ClientModels::InAppMessageInfo;
using ClientModels::InAppMessageType;
using ClientModels::MessageList;
using TimeUtils::ONE_MIN_MS;

namespace {

std::string GetTimerKey(Blackboard* message) { return "IAMTimer:" + std::to_string(ReadValue<int>(message, "id")); }

// Asking can itself restart a rested timer, through GetTimestamp, and the message may then count
// as running again.
bool IsExpired(Blackboard* message) {
    const int64_t end = GetTimestamp(message);
    return end != 0 && TimeUtils::GetTimeStamp() >= end;
}

bool IsBonusOnSale(Blackboard* message, InAppMessageType type) {
    const bool isForCoins = type == InAppMessageType::COIN_BONUS_POPUP && IAMUtils::IsCoinTicketedBonusEnabled();
    return (IsBonusPurchase(type) || isForCoins) && !IsExpired(message);
}

InAppMessageType GetType(Blackboard* message) { return ReadValue(message, "type", InAppMessageType::UNKNOWN); }

// One that is sent again as it was stays as it is, as the room's offer and open popups point into it.
void Update(Blackboard& message, const InAppMessageInfo& info) {
    constexpr std::string_view AS_SENT = "asSent";
    // The serialized message is kept beside its fields, so that one comparison of strings tells
    // whether anything differs.
    const std::string sent = info.Serialize();
    if (ReadValue<std::string>(&message, AS_SENT) == sent) return;
    ClientAPI2Blackboard::Serialize(&message, info);
    SetOrCreateValue(&message, AS_SENT, sent);
}

}

void UpdateInAppMessageList(const MessageList<InAppMessageInfo>& inAppMessageList) {
    const auto findPlace = [&](Blackboard* message) {
        const int id = ReadValue<int>(message, "id");
        // A message that isn't sent any more gets the list's size as its place.
        return std::distance(inAppMessageList.begin(), std::ranges::find(inAppMessageList, id, &InAppMessageInfo::id));
    };
    const BlackboardList messages = GetOrCreateBlackboardList(MainBlackboard::Get(), IN_APP_MESSAGE_LIST);
    // From the end, as a removal shifts the places behind it.
    for (int i = static_cast<int>(messages.size()) - 1; i >= 0; --i)
        if (findPlace(messages[i]) == std::ssize(inAppMessageList))
            RemoveAtBlackboardList(MainBlackboard::Get(), IN_APP_MESSAGE_LIST, i);
    UpdatePartialInAppMessageList(inAppMessageList);
    // With 3 and 5 known and 7, 3, 9 sent, 5 goes, 7 and 9 are added behind 3, and this brings
    // them to 7, 3, 9. It has to come after the removal and the update, when what is left has a
    // place.
    std::ranges::sort(*messages, {}, findPlace);
}

void UpdatePartialInAppMessageList(const MessageList<InAppMessageInfo>& inAppMessageList) {
    for (const InAppMessageInfo& message : inAppMessageList)
        if (Blackboard* const known = GetIAMBlackboard(message.id)) Update(*known, message);
        else AddInAppMessage(message);
}

void AddInAppMessage(const InAppMessageInfo& iamInfo) {
    Blackboard* const message = CreateBlackboard("inAppMessageInfo");
    Update(*message, iamInfo);
    AddToBlackboardList(MainBlackboard::Get(), IN_APP_MESSAGE_LIST, message);
}

void RemoveIAMBlackboardById(int iamId) { RemoveElement(MainBlackboard::Get(), IN_APP_MESSAGE_LIST, "id", iamId); }

void SetIAMUserTimer(Blackboard* iamInfo) {
    const std::string key = GetTimerKey(iamInfo);
    // A start that is stored stays, so seeing the message again doesn't prolong it.
    if (ReadValue<bool>(iamInfo, "useUserTimer") && ReadValue<int>(iamInfo, "userTimerMin") != 0 &&
        PlayerPrefsUtils::GetInt64(key, 0) == 0)
        PlayerPrefsUtils::SetInt64(key, TimeUtils::GetTimeStamp());
}

int64_t GetIAMUserTimer(Blackboard* iamInfo) { return PlayerPrefsUtils::GetInt64(GetTimerKey(iamInfo), 0); }

int64_t GetEndTimestamp(Blackboard* iamInfoBB) {
    const auto end = ReadValue<int64_t>(iamInfoBB, "endTimestamp");
    const int64_t length = ReadValue<int>(iamInfoBB, "userTimerMin") * ONE_MIN_MS;
    if (!ReadValue<bool>(iamInfoBB, "useUserTimer") || length <= 0) return end;
    // Started at minute 10 with 30 to run, it ends at 40, or at 25 if the fixed end is then.
    const int64_t userEnd = GetIAMUserTimer(iamInfoBB) + length;
    return end == 0 ? userEnd : std::min(end, userEnd);
}

int64_t GetTimestamp(Blackboard* iamInfoBB) {
    const int64_t now = TimeUtils::GetTimeStamp();
    const int64_t length = ReadValue<int>(iamInfoBB, "userTimerMin");
    const int64_t rest = ReadValue<int>(iamInfoBB, "userTimerRegenMin");
    const std::string key = GetTimerKey(iamInfoBB);
    // With 30 minutes to run and 60 of rest, a timer from minute 0 is over at 30 and starts anew
    // when asked after 90. One without a stored start reads as 0, long past, and so starts here
    // too.
    if (ReadValue<bool>(iamInfoBB, "useUserTimer") && length > 0 && rest > 0 &&
        PlayerPrefsUtils::GetInt64(key, 0) + (length + rest) * ONE_MIN_MS < now)
        PlayerPrefsUtils::SetInt64(key, now);
    return GetEndTimestamp(iamInfoBB);
}

BlackboardList GetIAMListFromType(InAppMessageType findtype) {
    auto found = BlackboardList::Empty();
    for (Blackboard* const message : GetInAppMessageList())
        if (GetType(message) == findtype && !IsExpired(message)) found.push_back(message);
    return found;
}

Dictionary<int, Ref<Blackboard>> GetBonusIAMDict() {
    Dictionary<int, Ref<Blackboard>> offers;
    for (Blackboard* const message : GetInAppMessageList()) {
        const InAppMessageType type = GetType(message);
        if (!IsBonusOnSale(message, type)) continue;
        // The sale check has to come before this, which makes an entry for the game, empty at
        // first.
        Ref<Blackboard>& offer = offers[ReadValue<int>(message, "gameId")];
        // Greatest by the order of the enum; of two alike, the first in the list stays.
        if (!offer || GetType(offer) < type) offer = message;
    }
    return offers;
}

void LoadInAppMessageWebImages(CacheType cacheType, bool priority) {
    for (const std::string& url : GetInAppMessageWebImageUrlList())
        WebImageDownloadManager::Instance()->LoadWebImage(url, cacheType, priority);
}

int64_t GetWinXNumeratorFromTicketedBonusID(int ticketedBonusID) {
    const auto numerators = StateValue<Dictionary<int, int64_t>>{"/winxNumeratorDict"}();
    // The result points into the dictionary, which therefore needs a name of its own here.
    const int64_t* const numerator = numerators.Find(ticketedBonusID);
    // An unknown id gives the denominator itself, which over that denominator multiplies by one.
    return numerator ? *numerator : NumberUtils::GetGlobalDenominator();
}

}
