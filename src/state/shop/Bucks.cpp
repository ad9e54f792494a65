/*
 * Keeps the player's bucks in the main blackboard and adds up their three kinds.
 */
#include "state/shop/Bucks.h"

#include "blackboard/MainBlackboard.h"
#include "copiers/ClientAPI2Blackboard.h"
#include "state/Recency.h"
#include "wire/messages/Shop.h"

namespace Korvane::BlackboardQueryUtils {

using ClientModels::Nested;

int64_t GetUserTotalBucks() {
    int64_t sum = 0;
    // The kinds are stored apart, so a new one has to be named here to count.
    for (const char* const key : {"paidBucks", "bonusBucks", "freeBucks"})
        sum += ReadValue<int64_t>(GetUserBucksBB(), key);
    return sum;
}

void UpdateUserBucksInfo(const Nested<ClientModels::UserBucksInfo>& userBucksInfo) {
    ClientAPI2Blackboard::SerializeChild(MainBlackboard::Get(), "userBucksInfo", userBucksInfo);
}

Blackboard* GetInboxRecord() { return BlackboardUtils::GetOrCreateBlackboard(MainBlackboard::Get(), "inboxRecord"); }

void UpdateUserBucks(const Nested<ClientModels::UserBucks>& userBucks) {
    Blackboard* const bucks = GetUserBucksBB();
    // Counts that the inbox record doesn't take for news are dropped, so that a late answer can't
    // put back an older balance.
    if (bucks && Recency::IsNews(GetInboxRecord())) ClientAPI2Blackboard::Serialize(bucks, userBucks);
}

}
