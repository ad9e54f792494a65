#include "state/metagames/LevelUpDash.h"

#include "blackboard/MainBlackboard.h"
#include "copiers/ClientAPI2Blackboard.h"
#include "events/EventSender.h"
#include "state/Lists.h"
#include "state/PassiveEventManager.h"
#include "state/PlayerRecord.h"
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

bool IsLevelRemainingLessThan(int remaining) {
    if (!IsActiveLevelUpDash()) return false;
    for (Blackboard* const stage : StateValue<BlackboardList>{"/levelUpDashInfo/missionExtendedPersonal/stageList"}())
        if (const int left = ReadValue<int>(stage, "targetLevel") - GetMyLevel(); left > 0) return left < remaining;
    return false;
}

void FinishLevelUpDash() {
    Blackboard* const dash = GetOrCreateBlackboard(MainBlackboard::Get(), "levelUpDashInfo");
    if (dash->GetVariable("missionStageRewardResults")) return;
    DestroyBlackboard(dash, "missionExtendedPersonal");
    EventSender::SendGlobalMetaEvent({"OnUpdateLevelUpDash"});
}

void UpdateExpBoosterEndTimestamp(int64_t endTimestamp) {
    const auto booster = StateValue<Ref<Blackboard>>{"/levelUpDashInfo/anyPurchaseBoosterPersonal"}();
    if (!booster || PurchaseBoosterEndTimestamp() >= endTimestamp) return;
    PurchaseBoosterEndTimestamp.Set(endTimestamp);
    EventSender::SendGlobalMetaEvent({"OnUpdateLevelUpDash"});
}

void UpdateLevelUpDashInfo(const ClientModels::Nested<ClientModels::LevelUpDashInfoOnSpin>& info) {
    if (!info) return;
    Blackboard* const dash = GetOrCreateBlackboard(MainBlackboard::Get(), "levelUpDashInfo");
    const bool isFirst = !ReadValue<Ref<Blackboard>>(dash, "missionExtendedPersonal");
    const auto copy = [dash](std::string_view key, const auto& record) {
        ClientAPI2Blackboard::SerializeChild(dash, key, record);
    };
    copy("missionExtendedPersonal", info->missionExtendedPersonal);
    copy("anyPurchaseBoosterPersonal", info->anyPurchaseBoosterPersonal);
    for (const auto& result : info->missionStageRewardResultList) {
        ClientAPI2Blackboard::SerializeToListEnd(dash, "missionStageRewardResults", result);
    }
    if (isFirst) UpdateLevelUpDashState();
    if (isFirst || !info->missionStageRewardResultList.empty()) SetOrCreateValue(dash, "isNewOpen", true);
    EventSender::SendGlobalMetaEvent({"OnUpdateLevelUpDash"});
}

void UpdateLevelUpDashState() {
    Blackboard* const mission = StateValue<Ref<Blackboard>>{"/levelUpDashInfo/missionExtendedPersonal"}();
    if (!mission) return;
    for (Blackboard* const stage : ReadValue<BlackboardList>(mission, "stageList"))
        SetOrCreateValue(stage, "isClaimedReward", GetMyLevel() >= ReadValue<int>(stage, "targetLevel"));
    if (ReadValue<int>(mission, "missionStartLevel") == 0) SetOrCreateValue(mission, "missionStartLevel", GetMyLevel());
}

}
