/*
 * Keeps the next mystery gift and its level in the main blackboard, and applies the rewards that
 * come with it.
 */
#include "state/metagames/MysteryGift.h"

#include "blackboard/BlackboardTree.h"
#include "blackboard/MainBlackboard.h"
#include "copiers/ClientAPI2Blackboard.h"
#include "state/rewards/Rewards.h"
#include "wire/messages/Bonus.h"
#include "wire/messages/Reward.h"

namespace Korvane::BlackboardQueryUtils {

using namespace BlackboardUtils;

void UpdateMysteryGiftInfo(int nextMysteryGiftLevel,
                           const ClientModels::Nested<ClientModels::MysteryGiftInfo>& mysteryGiftInfo) {
    ClientAPI2Blackboard::SerializeChild(MainBlackboard::Get(), "mysteryGiftInfo", mysteryGiftInfo);
    if (mysteryGiftInfo) ApplyRewardsBesideBalances(mysteryGiftInfo->rewardResultList);
    // Only a higher level is stored: with 30 in place, an answer that says 20 or 0 changes
    // nothing.
    if (nextMysteryGiftLevel > NextMysteryGiftLevel()) NextMysteryGiftLevel.Set(nextMysteryGiftLevel);
}

void ClearMysteryGiftInfo() { DestroyBlackboard(MainBlackboard::Get(), "mysteryGiftInfo"); }

}
