/*
 * Works out what gifts between friends are worth, and who can give or get one now. The givers and
 * receivers are picked from the accepted friends, and the sums go over the list that the caller
 * hands in. Clearing and stamping write to the friends' records, which takes those friends out of
 * the next list of givers or receivers.
 */
#include "state/social/FriendGifts.h"

#include "state/Changes.h"
#include "state/metagames/VipLounge.h"
#include "state/rules/FreebieLevelUtils.h"
#include "state/rules/TierUtils.h"
#include "state/rules/TimeUtils.h"
#include "state/social/Friends.h"
#include "wire/messages/Social.h"

namespace Korvane::BlackboardQueryUtils {

namespace {

int64_t GetGiftAmount(Blackboard* other) {
    const bool isFromFacebook =
        ReadValue<ClientModels::FriendType>(other, "type") == ClientModels::FriendType::FACEBOOK;
    return StateValue<int>{isFromFacebook ? "/values/misc/CREDIT_GIFT_AMOUNT_FB" : "/values/misc/CREDIT_GIFT_AMOUNT"}();
}

// The sender's tier comes first, then the player's bonus level, then the lounge's benefit, each
// working on the result of the one before.
int64_t GetReceivedGiftCoins(Blackboard* other) {
    const int64_t coins = TierUtils::GetTierFractionCoin(GetGiftAmount(other), ReadValue<int>(other, "tier"));
    return ApplyVipLoungeBenefit(
        FreebieLevelUtils::GetLevelMultiplierNumeratorValue(coins, FreebieLevelUtils::FreebieType::FRIENDS_BONUS),
        "FRIENDS_BONUS");
}

}

// The setting is in seconds and the timestamps in milliseconds. The product is taken in 64 bits,
// as 30 days are already 2,592,000,000 ms, too many for an int.
bool CanSendGift(int64_t lastSendGiftTimestamp) {
    return TimeUtils::GetTimeStamp() - lastSendGiftTimestamp >
           StateValue<int>{"/values/misc/FRIEND_GIFT_SEND_INTERVAL_SEC"}() * int64_t{1000};
}

BlackboardList GetGiftGivers() {
    const BlackboardList friends = GetFriendList(true);
    // GetFriendList has built a new list, so erasing here leaves the player's friends as they are.
    std::erase_if(*friends, [](Blackboard* other) { return ReadValue<int>(other, "receivedGiftCount") <= 0; });
    return friends;
}

BlackboardList GetGiftReceivers() {
    const BlackboardList friends = GetFriendList(true);
    std::erase_if(*friends,
                  [](Blackboard* other) { return !CanSendGift(ReadValue<int64_t>(other, "lastSendGiftTimestamp")); });
    return friends;
}

int64_t GetCollectableCredits(const BlackboardList& givers) {
    int64_t coins = 0;
    for (Blackboard* const other : givers)
        coins += ReadValue<int>(other, "receivedGiftCount") * GetReceivedGiftCoins(other);
    return coins;
}

// One gift for each receiver. The tier's multiplier is applied once, to the sum.
int64_t GetSendableCredits(const BlackboardList& receivers) {
    int64_t coins = 0;
    for (Blackboard* const other : receivers) coins += GetGiftAmount(other);
    return TierUtils::GetCurrentTierMultiplierValue(coins);
}

int ClearReceivedGifts() {
    const BlackboardList givers = GetGiftGivers();
    for (Blackboard* const other : givers) BlackboardUtils::SetOrCreateValue(other, "receivedGiftCount", 0);
    Changes::Tell();
    return static_cast<int>(givers.size());
}

// Goes through the requests too, not just the accepted friends. Who isn't on the server's list
// keeps his old timestamp.
void StampSentGifts(const ClientModels::FriendGiftSendResponse& sent) {
    for (Blackboard* const other : GetFriendList())
        if (sent.receiverUserIdList.Contains(ReadValue<std::string>(other, "userId")))
            BlackboardUtils::SetOrCreateValue(other, "lastSendGiftTimestamp", sent.lastSendGiftTimestamp);
    Changes::Tell();
}

}
