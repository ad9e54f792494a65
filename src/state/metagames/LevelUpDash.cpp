/*
 * Keeps the dash under "levelUpDashInfo" on the main blackboard and answers questions about its
 * time, stages and booster. A spin's answer enters through UpdateLevelUpDashInfo, which writes the
 * mission and booster and queues stage rewards. While results wait to be shown, the claimed flags
 * of the stages stay behind the player's level. SettleMissionRewards then empties the queue and
 * works the flags out from the level again. FinishLevelUpDash does nothing before that queue is
 * gone, so settling has to come first.
 */
#include "state/metagames/LevelUpDash.h"

#include "blackboard/MainBlackboard.h"
#include "copiers/ClientAPI2Blackboard.h"
#include "events/EventSender.h"
#include "state/Lists.h"
#include "state/PassiveEventManager.h"
#include "state/PlayerRecord.h"
#include "state/rewards/Rewards.h"
#include "state/rules/TimeUtils.h"
#include "wire/messages/Event.h"
#include "wire/messages/Reward.h"

namespace Korvane::LevelUpDash::Utils {

using namespace BlackboardQueryUtils;
using namespace BlackboardUtils;

bool IsActiveLevelUpDash() {
    return PassiveEventManager::GetActiveEventInfo(ClientModels::EventInfoType::LEVEL_UP_DASH_MISSION) &&
           EndTimestamp() > TimeUtils::GetTimeStamp();
}

bool IsActiveLevelUpDashCampaign() {
    return static_cast<bool>(PassiveEventManager::GetActiveEventInfo(ClientModels::EventInfoType::LEVEL_UP_DASH));
}

bool IsActivePurchaseBooster() { return TimeUtils::GetTimeStamp() < PurchaseBoosterEndTimestamp(); }

// The limit itself is excluded: with a target of 20 and a limit of 3, level 18 (2 left) passes and
// level 17 (3 left) doesn't.
bool IsLevelRemainingLessThan(int remaining) {
    if (!IsActiveLevelUpDash()) return false;
    const int target = GetTargetMissionLevel(-1);
    return target >= 0 && target - GetMyLevel() < remaining;
}

bool IsEnabledPurchaseBooster() {
    return IsActiveLevelUpDash() && PurchaseBoosterMultiplierNumerator() > 100 &&
           StateValue<bool>{"/levelUpDashInfo/missionExtendedPersonal/isAnyPurchaseBoosterEnabled"}();
}

int GetMissionStartLevel() {
    // Zero or less means that the start isn't known yet, and the current level stands in for it.
    const int level = StateValue<int>{"/levelUpDashInfo/missionExtendedPersonal/missionStartLevel"}();
    return level > 0 ? level : GetMyLevel();
}

// When no stage is found at the index, the search below takes over, in the order of the list. With
// targets of 10, 20 and 30 at level 20 it gives 30, because a target that equals the level counts
// as reached.
int GetTargetMissionLevel(int stageIndex) {
    const BlackboardList stages = StageList();
    if (Blackboard* const stage = ItemAt(stages, stageIndex)) return ReadValue<int>(stage, "targetLevel");
    for (Blackboard* const stage : stages)
        if (const int target = ReadValue<int>(stage, "targetLevel"); target > GetMyLevel()) return target;
    return -1;
}

// Uses the same test as the search in GetTargetMissionLevel, but gives the position, and -1 as
// well while the dash isn't active.
int GetCurrentStageIndex() {
    if (!IsActiveLevelUpDash()) return -1;
    for (int i = 0; Blackboard* const stage : StageList()) {
        if (ReadValue<int>(stage, "targetLevel") > GetMyLevel()) return i;
        ++i;
    }
    return -1;
}

void ClearMissionRewardResultList() {
    DestroyBlackboardList(GetOrCreateBlackboard(MainBlackboard::Get(), "levelUpDashInfo"), "missionStageRewardResults");
}

void SettleMissionRewards() {
    ClearMissionRewardResultList();
    UpdateLevelUpDashState();
    EventSender::SendGlobalMetaEvent({"OnUpdateLevelUpDash"});
}

void FinishLevelUpDash() {
    Blackboard* const dash = GetOrCreateBlackboard(MainBlackboard::Get(), "levelUpDashInfo");
    // Results that wait to be shown still need the stages, so the mission may only go once the
    // list has been destroyed.
    if (dash->GetVariable("missionStageRewardResults")) return;
    DestroyBlackboard(dash, "missionExtendedPersonal");
    EventSender::SendGlobalMetaEvent({"OnUpdateLevelUpDash"});
}

void UpdateExpBoosterEndTimestamp(int64_t endTimestamp) {
    const auto booster = StateValue<Ref<Blackboard>>{"/levelUpDashInfo/anyPurchaseBoosterPersonal"}();
    // Without a booster record nothing is stored. An equal or earlier end changes nothing and
    // sends no event.
    if (!booster || PurchaseBoosterEndTimestamp() >= endTimestamp) return;
    PurchaseBoosterEndTimestamp.Set(endTimestamp);
    EventSender::SendGlobalMetaEvent({"OnUpdateLevelUpDash"});
}

void UpdateLevelUpDashInfo(const ClientModels::Nested<ClientModels::LevelUpDashInfoOnSpin>& info) {
    if (!info) return;
    Blackboard* const dash = GetOrCreateBlackboard(MainBlackboard::Get(), "levelUpDashInfo");
    // This and the count below must be taken before the copies, which write over the mission and
    // the claimed flags in its stages.
    const bool isFirst = !ReadValue<Ref<Blackboard>>(dash, "missionExtendedPersonal");
    int reached = 0;
    for (Blackboard* const stage : StageList()) reached += ReadValue<bool>(stage, "isClaimedReward");
    const auto copy = [dash](std::string_view key, const auto& record) {
        ClientAPI2Blackboard::SerializeChild(dash, key, record);
    };
    copy("missionExtendedPersonal", info->missionExtendedPersonal);
    copy("anyPurchaseBoosterPersonal", info->anyPurchaseBoosterPersonal);
    for (const auto& result : info->missionStageRewardResultList) {
        ClientAPI2Blackboard::SerializeToListEnd(dash, "missionStageRewardResults", result);
    }
    ApplyRewardsBesideBalances(info->missionStageRewardResultList);
    // A first mission takes its flags from the level. A later one gets back the number of stages
    // claimed before: if 2 were claimed and this spin reaches a third, stages 0 and 1 are set and
    // stage 2 stays unclaimed until SettleMissionRewards. This relies on the stages being listed
    // in ascending order.
    if (isFirst) UpdateLevelUpDashState();
    else  // those of the last spins are still to be shown
        for (int i = 0; Blackboard* const stage : StageList())
            SetOrCreateValue(stage, "isClaimedReward", i++ < reached);
    if (isFirst || !info->missionStageRewardResultList.empty()) SetOrCreateValue(dash, "isNewOpen", true);
    EventSender::SendGlobalMetaEvent({"OnUpdateLevelUpDash"});
}

void UpdateLevelUpDashState() {
    Blackboard* const mission = StateValue<Ref<Blackboard>>{"/levelUpDashInfo/missionExtendedPersonal"}();
    if (!mission) return;
    for (Blackboard* const stage : ReadValue<BlackboardList>(mission, "stageList"))
        SetOrCreateValue(stage, "isClaimedReward", GetMyLevel() >= ReadValue<int>(stage, "targetLevel"));
    // Filled in only while it is 0, so later level-ups don't move the start.
    if (ReadValue<int>(mission, "missionStartLevel") == 0) SetOrCreateValue(mission, "missionStartLevel", GetMyLevel());
}

}
