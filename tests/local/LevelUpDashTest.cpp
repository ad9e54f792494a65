/*
 * Drives the level-up dash through a server of its own, without a client: the test raises the
 * level by hand and lets the features add their news to an empty spin response. The steps build on
 * each other, as the level and the stages reached carry over until the clock moves to the next
 * day's dash.
 */
#include "local/features/metagames/LevelUpDash.h"

#include <gtest/gtest.h>

#include "TestFolders.h"
#include "local/Server.h"
#include "local/TestHouse.h"
#include "local/features/Levels.h"
#include "local/features/shop/Purchases.h"
#include "wire/messages/Event.h"
#include "wire/messages/Play.h"

namespace Korvane::Local {

TEST(LevelUpDashTest, RewardsEachStageOnceAndBoostsWhoBuys) {
    TestFolders folders;
    int64_t now = 100 * DAY;
    Server server({.catalogue = InProject("content/server"),
                   .saveFile = folders.root / "player.db",
                   .clock = [&] { return now; },
                   .reportError = [](const std::string& text) { ADD_FAILURE() << text; }});
    FurnishForTests(server);
    server.Amend("promotions", Json::Parse(R"({"isOn": false})"));
    server.Amend("level_up_dash", Json::Parse(R"({"events": [
        {"hours": 24, "info": {"id": 303, "type": "LEVEL_UP_DASH_MISSION", "constraints": {}}}]})"));

    // Returns how many stage rewards the rise brings, and 0 also when the response has no dash at
    // all. levelBefore has to be taken before SetLevel, or there would be no rise to see.
    const auto reach = [&](int level) {
        size_t rewards = 0;
        server.Visit([&](Call& call) {
            call.turn.levelBefore = call.player.me.level;
            SetLevel(call, level);
            const SlotSpinResponseV3 spin = Feature::Share(call, SlotSpinResponseV3());
            if (spin.levelUpDashInfo) rewards = spin.levelUpDashInfo->missionStageRewardResultList.size();
        });
        return rewards;
    };
    EXPECT_EQ(reach(2), 0);  // from level 1
    EXPECT_EQ(reach(3), 1);
    EXPECT_EQ(reach(4), 0);
    EXPECT_EQ(reach(20), 4);  // two stages at once
    EXPECT_EQ(reach(30), 0);

    // A new day brings a new dash, so stages can be reached again although the last one had no
    // more to give.
    now += DAY;
    EXPECT_EQ(reach(198), 5);
    now += DAY;
    server.Visit([&](Call& call) {
        call.turn.levelBefore = 198;
        const auto news = Feature::Share(call, SlotSpinResponseV3()).levelUpDashInfo;
        ASSERT_TRUE(news);
        EXPECT_EQ(news->missionExtendedPersonal->stageList.size(), 1) << "none comes after level 200";
    });
    now += DAY;
    server.Visit([&](Call& call) {
        // The assignment inside the call makes the level before and after the same, the last there
        // is, so no stage is left to offer.
        SetLevel(call, call.turn.levelBefore = GetLastLevel(call));
        EXPECT_FALSE(Feature::Share(call, SlotSpinResponseV3()).levelUpDashInfo);
    });

    const auto getBoost = [&] {
        int64_t boost = 0;
        server.Visit([&](Call& call) { boost = GetDashBoost(call); });
        return boost;
    };
    // 100 is the plain rate, so the product adds half as much again, and that has run out after
    // HOUR + MINUTE.
    EXPECT_EQ(getBoost(), 100);
    server.Visit([](Call& call) { GiveProduct(call, {.productId = 200}); });
    EXPECT_EQ(getBoost(), 150);
    now += HOUR + MINUTE;
    EXPECT_EQ(getBoost(), 100);
}

}
