#pragma once

#include "app/popup/MetaPopupUtils.h"
#include "blackboard/BlackboardTree.h"
#include "state/rewards/ShownReward.h"

// The server grants rewards; here they are shown, and acted on. Nothing queues them: a caller waits for what it has
// begun.
//
//     co_await PopupView::AnswerOf(MetaCommonRewardUtils::OpenCommonRewardResultPopup(sceneObject, rewards, true));
namespace Korvane {

// The cell of the inbox, for which some popups do more.
class IRewardInboxCell {
public:
    virtual ~IRewardInboxCell() = default;
    virtual Blackboard* GetResponseInfo() const = 0;
};

namespace MetaCommonRewardUtils {

inline constexpr const char* ON_FINISH_REWARD = "OnFinishReward";

// Whether any of the results is of a kind that the player is shown.
bool IsVisibleRewardList(const BlackboardList& rewardList);
// Shows results, and with applyEarnValues gives them to the player when he collects them. Null for none; it is an error
// when none of them can be shown.
SceneObject* OpenCommonRewardResultPopup(SceneObject* caller, const BlackboardList& rewardList, bool applyEarnValues,
                                         bool useTitleTag = false,
                                         RewardCheckScene checkScene = RewardCheckScene::DEFAULT);

// What follows the reward in the caller's "response": a sound, a popup or a game. After the last two it waits until the
// caller hears that they are over. Then the player learns of a new tier.
Routine RewardResultProcessCoroutine(Ref<SceneObject> caller, ClientModels::RewardType rewardType, bool applyEarnValues,
                                     std::string fromType = {});
// Its popup alone. False when that can't be had.
Task<bool> OpenRewardResultPopupCoroutine(Ref<SceneObject> caller, ClientModels::RewardType rewardType,
                                          bool applyEarnValues);
// Tells of a new tier, if the points have reached one.
Routine CheckTierUpCoroutine(Ref<SceneObject> caller);
Routine ShowTierUp(Ref<SceneObject> caller);

// The response is needed for a scratcher.
std::string GetRewardPopupAssetName(ClientModels::RewardType rewardType, Blackboard* response);
bool IsRewardTypeCommonRewarPopup(ClientModels::RewardType rewardType);

// Whether more of a daily delivery is to come.
bool CheckShowDailyDeliveryPopup(Blackboard* dailyDeliveryInfo);
// Ends when the popup is closed.
Routine OpenDailyDeliveryPopupCoroutine(Ref<SceneObject> caller, Ref<Blackboard> deliveryInfoBB);

}

}
