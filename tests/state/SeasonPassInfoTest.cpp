/*
 * Checks how the season pass on the blackboard is read for display and how its rewards are
 * collected. Load writes a whole pass and Update changes the level and points, returning a view
 * that holds the level before and the level now. Load has to come first, because an update starts
 * from what is stored.
 */
#include <gtest/gtest.h>

#include "state/ServerValues.h"
#include "state/metagames/SeasonPass.h"
#include "wire/messages/Reward.h"
#include "wire/messages/Season.h"

using namespace Korvane;
using namespace Korvane::ClientModels;

namespace {

struct SeasonPassInfoTest : testing::Test, Test::ServerValues {
    // An update leaves the levels before it to the views.
    static SeasonPassInfo Update(int level, int64_t missing, int64_t length, int unclaimed = -1) {
        SeasonPassPointUpdateInfoV2 update;
        update.level = level;
        // This is what is still missing, so the gauge shows the rest: 900 missing of 1200 fill a
        // quarter, and 300 of 1000 fill 0.7.
        update.requiredPoint = missing;
        update.requiredPointMax = length;
        update.unclaimedRewardCount = unclaimed;
        VivoDizuUtilsV2::UpdateSeasonPassPointInfoForBB(update);
        return SeasonPassInfo(VivoDizuUtilsV2::VivoDizuInfo());
    }
    static void Load(int levels) {
        SeasonPassInfoV2 info;
        info.level = 1;
        info.maxLevel = levels;
        info.requiredPoint = 300;
        info.requiredPointMax = 1000;
        for (int i = 0; i < levels; ++i) {
            SeasonPassRewardInfoV2 row;
            row.free = RewardInfoWithIsClaimedV2();
            if (i != 1) row.paid = RewardInfoWithIsClaimedV2();
            info.rewardInfoList.push_back(row);
        }
        SeasonPassInfoResponseV2 response;
        response.seasonPassInfoV2 = info;
        VivoDizuUtilsV2::UpdateSeasonPassInfo(response);
    }
    static std::string GetClaims() {
        // Two signs for each level, first the free reward and then the paid one.
        std::string claims;
        for (Blackboard* const level :
             BlackboardQueryUtils::ReadValue<BlackboardList>(VivoDizuUtilsV2::VivoDizuInfo(), "rewardInfoList"))
            for (const bool isPaid : {false, true}) claims += SeasonPassReward(level, isPaid).isClaimed ? 'x' : '.';
        return claims;
    }
};

}

TEST_F(SeasonPassInfoTest, ViewsPlayFromTheLevelBeforeAnUpdate) {
    // A view of no board falls back to level 1 and counts as finished.
    const SeasonPassInfo none(nullptr);
    EXPECT_EQ(none.now.number, 1);
    EXPECT_TRUE(none.IsMaxLevel());

    Load(10);
    SeasonPassInfo pass = Update(3, 900, 1200, 4);
    EXPECT_FLOAT_EQ(pass.GetFill(pass.before), 0.7f);
    EXPECT_FLOAT_EQ(pass.GetFill(pass.now), 0.25f);
    EXPECT_EQ(pass.CountFills(), 2);
    pass = Update(10, 0, 0);
    EXPECT_EQ(pass.unclaimedRewardCount, 4) << "a negative count is an unchanged one";
    EXPECT_EQ(pass.GetFill(pass.now), 1);
    // From 3 to 10 there are seven steps, but the last level isn't emptied again, which leaves six
    // fills.
    EXPECT_EQ(pass.CountFills(), 6) << "the last level leaves the gauge full";
    // With a length of 0 the fill can't be a quotient: it is 1 at the last level and 0 below it.
    pass = Update(9, 0, 0);
    EXPECT_EQ(pass.GetFill(pass.now), 0) << "a level that takes no points";
}

TEST_F(SeasonPassInfoTest, CollectsWhatThePlayerMayHave) {
    Load(4);
    Update(3, 1, 2);
    SeasonPassUtils::CollectAll(VivoDizuUtilsV2::VivoDizuInfo());
    // Free rewards up to level 3, the one reached. Level 4 stays unclaimed, and so do the paid
    // rewards until the pass is paid for.
    EXPECT_EQ(GetClaims(), "x.x.x...");
    VivoDizuUtilsV2::SetPaid(-1);
    SeasonPassUtils::CollectAll(VivoDizuUtilsV2::VivoDizuInfo());
    EXPECT_EQ(GetClaims(), "xxx.xx..") << "the second level has no paid reward";
}
