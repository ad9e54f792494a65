#pragma once

#include "state/Lists.h"
#include "wire/codec/AnyMessage.h"
#include "wire/messages/Forward.h"

// What spins do to the season passes. The views play from the values before an update to those after it.

// The one that is a meta-game like others, and runs at times.
namespace Korvane::VivoDizuUtils {

Blackboard* VivoDizuInfo();  // null unless it is on
int Level();
// The points that this level takes, and those of them that are earned.
int64_t RequiredPoint();
int64_t Point();
// Counts a point as earned when the points have moved, though the update told of none.
void RecheckEarnItemCount();
// Before the update is copied into the info.
void UpdateSeasonPassPointInfo(ClientModels::SeasonPassPointUpdateInfo& update);
// The player has bought the pass.
void SetPaid(int unclaimedRewardCount);

}

// The one that is always on, "/seasonPassEnterInfoV2".
namespace Korvane::VivoDizuUtilsV2 {

Blackboard* VivoDizuInfo();  // null until the server has told of it
int SeasonPassEventId();     // 0 while it pauses
// All of it anew, so that the views have nothing to play.
void UpdateSeasonPassInfo(const ClientModels::SeasonPassInfoResponseV2& response);
void UpdateSeasonPassPointInfoForBB(const ClientModels::Nested<ClientModels::SeasonPassPointUpdateInfoV2>& update);
void SetPaid(int unclaimedRewardCount);

}
