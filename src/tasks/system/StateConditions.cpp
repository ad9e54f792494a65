/*
 * Yes-or-no questions that a task graph can branch on. Most pass straight through to the device,
 * account, club or ad helpers and change nothing here. The two with logic of their own compare a
 * club's level with the one stored for the player, and look up one reel's expectation in a slot's
 * data.
 */
#include "app/ads/VideoAdsController.h"
#include "device/NativeHelper.h"
#include "device/SocialManager.h"
#include "meta/mini_slot/MetaSlotMachineContentCustomData.h"
#include "state/Screens.h"
#include "state/metagames/PokerMasters.h"
#include "state/rules/AccountUtils.h"
#include "state/rules/ClubUtils.h"
#include "tasks/MetaTask.h"

// What the device can do, where the player is, and what he has linked.
namespace Korvane::MetaTasks::TasksCondition {

CONDITION(CheckFacebookPermission, "Check facebook {0} permission", Text permission) {
    return SocialManager::HasPermission(permission);
};
CONDITION(CheckPinToTaskbarAllowed, "") { return NativeHelper::IsPinningAllowed(); };
CONDITION(CheckPushNotificationSubscribed, "") { return NativeHelper::GetPushNotificationSubscribed(); };
CONDITION(CheckVideoAdsAvailable, "Check {0} ads is playable", Text placement) {
    return VideoAdsController::IsVideoAdsAvailable(placement);
};

CONDITION(CheckSceneState, "{1:Prev|Current} Scene == {0}", SceneState sceneState, bool isPrev) {
    return (isPrev ? PrevSceneState() : CurrentSceneState()) == sceneState;
};

}

namespace Korvane::MetaTasks::TasksConditions {

CONDITION(CheckEmailConnected, "") { return AccountUtils::IsEmailConnected(); };
CONDITION(CheckFacebookConnected, "") { return AccountUtils::IsFacebookConnected(); };
CONDITION(CheckHasAccount, "") { return AccountUtils::HasAccount(); };
CONDITION(IsVuzerOzuzeviActived, "") { return VuzerOzuzevi::Utils::IsEventActived(); };

// Since the player last saw it; never for a club that he sees for the first time.
CONDITION(CheckClubLevelUp, "Check Club Level Up", At<Board> clubInfo) {
    const Board club = clubInfo.Or(nullptr);
    // A missing board and a club without a stored level both give 0, which stands for never seen.
    const int seen = club ? ClubUtils::GetClubPlayerPrefs("CLUB_LEVEL", club->GetValue<int64_t>("id"), 0) : 0;
    // The test for 0 comes first and also keeps a null club from being read. With 3 stored, level
    // 4 gives true and level 3 false. A negative stored value is raised to 1, so level 1 would not
    // count as a rise.
    return seen != 0 && club->GetValue<int>("level") > std::max(seen, 1);
};

}

namespace Korvane::MetaTasks::TaskCondition {

CONDITION(CheckMetaGameSlotMachineExpectation, "Check MetaGame SlotMachine Expectation({0})", int reelIndex,
          int slotIndex) {
    const Ref<SlotData> slot = MetaSlotMachineContentCustomData::GetSlotData(slotIndex);
    // The cast turns a negative reelIndex into a huge number, so this one comparison rejects both
    // ends: with three expectations, 0 to 2 pass while -1 and 3 give false. It has to stand before
    // the indexing.
    return slot && static_cast<size_t>(reelIndex) < slot->expectation.expectations.size() &&
           slot->expectation.expectations[reelIndex];
};

}
