#pragma once

#include "state/Lists.h"
#include "wire/codec/AnyMessage.h"
#include "wire/messages/Forward.h"

// The two season passes. Both write the same keys into their blackboards, but for the rewards of a level.
namespace Korvane {

// One of them as it stands, from its blackboard. Without that it is at the first and only level.
struct SeasonPassInfo {
    struct Level {
        int number = 1;
        int64_t point = 0, requiredPoint = 0;  // those that are earned, of those that it takes
    };

    explicit SeasonPassInfo(Blackboard* info);

    bool IsMaxLevel() const { return now.number >= maxLevel; }
    // From 0 to 1, which it is at the last level.
    float GetFill(const Level& level) const;
    // How often the gauge gets full between the two. The last level leaves it so.
    int CountFills() const;

    int maxLevel = 1;
    Level now, before;  // the views play from the one before an update to the one after it
    int unclaimedRewardCount = 0;
    bool isPaid = false;
    BlackboardList nextRewards;  // that the next level has for everybody
};

// What one level has for everybody, or for who has bought the pass.
struct SeasonPassReward {
    SeasonPassReward(Blackboard* level, bool isPaid);

    BlackboardList rewards;
    bool isClaimed = false;
};

namespace SeasonPassUtils {

// What was earned has been shown.
void BackUpInfo(Blackboard* info);
void SetUnclaimedRewardCount(Blackboard* info, int count);
// All rewards that the player can have.
void CollectAll(Blackboard* info);
// Which rewards are claimed, after one was.
void UpdateVivoDizuRewards(Blackboard* info, const ClientModels::MessageList<ClientModels::SeasonPassRewardInfo>& rows);
void UpdateVivoDizuRewards(Blackboard* info,
                           const ClientModels::MessageList<ClientModels::SeasonPassRewardInfoV2>& rows);
// The first of the recommended packs with which the player has gems enough to begin anew. Null for none.
Blackboard* GetResetProduct(Blackboard* info);
// The last of "eligibleBetInfoList" or "gaugeLevelList" that the bet reaches. Null for none.
Blackboard* GetBetTier(const BlackboardList& tiers, int64_t totalBet);

}

}

// The one that is a meta-game like others, and runs at times.
namespace Korvane::VivoDizuUtils {

Blackboard* VivoDizuInfo();  // null unless it is on
// Counts a point as earned when the points have moved, though the update told of none.
void RecheckEarnItemCount();
void UpdateSeasonPassInfo(const ClientModels::SeasonPassInfoResponse& response);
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
