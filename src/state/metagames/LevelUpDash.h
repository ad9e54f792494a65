#pragma once

#include "state/Lists.h"
#include "state/StateValue.h"
#include "wire/codec/AnyMessage.h"
#include "wire/messages/Forward.h"

// The level-up dash: rewards for reaching levels in time, and a booster of experience that comes with a purchase.
namespace Korvane::LevelUpDash {

inline constexpr const char *SOUND_UNLOCK = "Meta_Level_Up_Dash_Unlock",
                            *SOUND_CHECK_REWARD_BOX = "Meta_Level_Up_Dash_Check_Reward_Box",
                            *SOUND_COLLECT_REWARD = "Meta_Level_Up_Dash_Collect",
                            *SOUND_COLLECT_FINAL_REWARD = "Meta_Level_Up_Dash_Collect_Final",
                            *SOUND_GAUGE_INCREASE = "Meta_Level_Up_Dash_Gauge_Increase";
inline constexpr int MAX_REMAINING_LEVEL_FOR_DISPLAYING_LEFT_LEVEL = 3;

}

namespace Korvane::LevelUpDash::Utils {

using BlackboardQueryUtils::StateValue;

inline constexpr StateValue<int64_t> PurchaseBoosterEndTimestamp{
    "/levelUpDashInfo/anyPurchaseBoosterPersonal/endTimestamp"};
inline constexpr StateValue<int64_t> PurchaseBoosterMultiplierNumerator{
    "/levelUpDashInfo/anyPurchaseBoosterPersonal/expMultiplyNumerator", 100};

inline constexpr StateValue<int64_t> EndTimestamp{"/levelUpDashInfo/missionExtendedPersonal/missionEndTimestamp"};
inline constexpr StateValue<BlackboardList> StageList{"/levelUpDashInfo/missionExtendedPersonal/stageList"};
// What was earned and not shown yet.
inline constexpr StateValue<BlackboardList> GetCurrentMissionRewardResultList{
    "/levelUpDashInfo/missionStageRewardResults"};
// What shows the dash names its scene object here, while it is there.
inline constexpr StateValue<Ref<SceneObject>> Controller{"/shortcut/levelUpDash"};

// Its event is on, and the player's own time hasn't run out.
bool IsActiveLevelUpDash();
bool IsActiveLevelUpDashCampaign();
bool IsActivePurchaseBooster();
// With this a purchase would bring the booster.
bool IsEnabledPurchaseBooster();
int GetMissionStartLevel();
// The level of a stage, or with -1 of the first that the player hasn't reached. -1 without one.
int GetTargetMissionLevel(int stageIndex);
int GetCurrentStageIndex();
// To the first stage that the player hasn't reached. False without one.
bool IsLevelRemainingLessThan(int remaining);
// Forgets the player's dash, unless its rewards are still to be shown.
void FinishLevelUpDash();
void ClearMissionRewardResultList();
// They have been shown: their stages count as claimed.
void SettleMissionRewards();

// A purchase has made the booster last longer. It never ends sooner for that.
void UpdateExpBoosterEndTimestamp(int64_t endTimestamp);
// What a spin tells. Rewards pile up until they are shown.
void UpdateLevelUpDashInfo(const ClientModels::Nested<ClientModels::LevelUpDashInfoOnSpin>& info);
// Takes the stages that the player's level has reached as claimed, and sets out from that level if it isn't known yet.
void UpdateLevelUpDashState();

}
