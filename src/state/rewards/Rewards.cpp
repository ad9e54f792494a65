/*
 * Hands out what reward blackboards grant and adds up the coins and gems in them. Each way to
 * apply rewards ends in Gain, which asks RewardKind for the kind of a result and runs that kind's
 * gain function. Lists of server messages first become a temporary blackboard, so that they take
 * the same path. The sums only read: coins may still be scaled by tier and level, while gems are
 * added as they stand.
 */
#include "state/rewards/Rewards.h"

#include "copiers/ClientAPI2Blackboard.h"
#include "events/EventSender.h"
#include "state/rewards/RewardKinds.h"
#include "state/rules/LevelUtils.h"
#include "state/rules/NumberUtils.h"
#include "state/rules/TierUtils.h"
#include "wire/messages/Reward.h"

namespace Korvane::BlackboardQueryUtils {

using ClientModels::RewardType;

namespace {

// Coins grow with the player's tier, then with the level, if the reward says so.
int64_t Scale(int64_t coins, Blackboard* reward) {
    // The order matters when both flags are set: the level multiplier then works on the amount
    // that the tier has already raised.
    if (ReadValue<bool>(reward, "applyTierMultiplier"))
        coins = TierUtils::GetTierFractionCoin(coins, TierUtils::GetMeTier());
    if (ReadValue<bool>(reward, "applyLevelMultiplier"))
        coins = LevelUtils::GetLevelMultiplierNumeratorValue(coins, "coin");
    return coins;
}

const RewardKind& KindOf(Blackboard* result) {
    return RewardKind::Of(ReadValue(result, "rewardType", RewardType::UNKNOWN));
}

void Gain(const BlackboardList& results, bool withBalances) {
    // Three things keep a result from being gained here: a kind without a gain function, a stay in
    // the inbox, and, when balances are left out, a kind that is a balance.
    for (Blackboard* const result : results)
        if (const RewardKind& kind = KindOf(result);
            kind.gain.function && (withBalances || !kind.IsBalance()) && !ReadValue<bool>(result, "isSentToInbox"))
            kind.gain.function(result);
    // Sent once behind the loop, so that listeners find every gain of the list in place; an empty
    // list sends it too.
    EventSender::SendGlobalMetaEvent({"OnMetaGameChanged"});  // icons count what is there for them
}

template <class F>
void AsBlackboards(const ClientModels::MessageList<ClientModels::RewardResult>& results, F apply) {
    // The holder lives just as long as the call of apply, which therefore must not keep the
    // blackboards of the list.
    Blackboard* const holder = BlackboardUtils::CreateBlackboard("Rewards");
    ClientAPI2Blackboard::SerializeList(holder, "rewardResultList", results);
    apply(ReadValue<BlackboardList>(holder, "rewardResultList"));
    Destroy(holder->sceneObject);
}

}

void ApplyRewardResult(const BlackboardList& rewardResultBBList) {
    Gain(rewardResultBBList, true);
    // One result in the inbox is enough, and the event goes out after the direct gains.
    if (FindElement(rewardResultBBList, "isSentToInbox", true))
        EventSender::SendGlobalMetaEvent({"OnCollectCommonRewards"});  // the inbox has them now
}

void ApplyRewardResult(Blackboard* rewardResultBB) { ApplyRewardResult(BlackboardList{rewardResultBB}); }

void ApplyRewardResult(const ClientModels::MessageList<ClientModels::RewardResult>& results) {
    AsBlackboards(results, [](const BlackboardList& list) { ApplyRewardResult(list); });
}

void ApplyRewardsBesideBalances(const ClientModels::MessageList<ClientModels::RewardResult>& results) {
    AsBlackboards(results, [](const BlackboardList& list) { Gain(list, false); });
}

int64_t GetRewardCoin(const BlackboardList& rewardResultBBList) {
    int64_t sum = 0;
    for (Blackboard* const result : rewardResultBBList) sum += GetRewardCoin(result, false);
    return sum;
}

int64_t GetRewardCoin(Blackboard* rewardBB, bool isRewardInfo) {
    if (ReadValue<bool>(rewardBB, "viewAd")) return 0;
    switch (ReadValue(rewardBB, isRewardInfo ? "type" : "rewardType", RewardType::UNKNOWN)) {
    case RewardType::CREDIT:
    case RewardType::CREDIT_WITH_MULTIPLIER: {
        const int64_t coins = Scale(ReadValue<int64_t>(rewardBB, "credit"), rewardBB);
        // What was given has been multiplied already.
        const auto factor = isRewardInfo ? ReadValue<int64_t>(rewardBB, "multiplierNumerator") : 0;
        return NumberUtils::GetMultiplierNumeratorValue(coins, factor);
    }
    // A boost counts only as a result that carries its "dailyBoost" child, and then by
    // "earnCredit" as it stands, without Scale.
    case RewardType::DAILY_BOOST:
        return !isRewardInfo && ReadValue<Ref<Blackboard>>(rewardBB, "dailyBoost")
                   ? ReadValue<int64_t>(rewardBB, "earnCredit")
                   : 0;
    default: return 0;
    }
}

int64_t GetRewardGem(const BlackboardList& rewardResultBBList) {
    int64_t sum = 0;
    for (Blackboard* const result : rewardResultBBList)
        if (ReadValue(result, "rewardType", RewardType::UNKNOWN) == RewardType::GEM)
            sum += ReadValue<int64_t>(result, "gem");
    return sum;
}

}
