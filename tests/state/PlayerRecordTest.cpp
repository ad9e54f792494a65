/*
 * Checks the player's record on the blackboard: coins, level, experience, tier and a few counts.
 * The fixture writes the tables and the player's starting values, the tests call the functions
 * that change them, and the getters read the result. Several tests turn on the time of a server
 * answer, which decides whether a late answer may still change what a newer one has brought.
 */
#include "state/PlayerRecord.h"

#include <gtest/gtest.h>

#include "blackboard/ContentBlackboard.h"
#include "core/HeardEvents.h"
#include "net/AnswerTime.h"
#include "state/ServerValues.h"
#include "state/UserSync.h"
#include "state/metagames/HiddenObjects.h"
#include "wire/messages/Social.h"

using namespace Korvane;
using namespace Korvane::BlackboardQueryUtils;

namespace {

// The tables are indexed by level or tier, with a filler at 0: level 1 needs 1000 points, and tier
// 1 starts at 100 and tier 2 at 300.
struct PlayerRecordTest : testing::Test, Test::ServerValues {
    PlayerRecordTest() {
        Set("/values/level/MAX_LEVEL", 4);
        Set("/values/level/EXP_PER_CREDIT", 1);
        Set("/values/level/EXP_PER_SPIN", List<int64_t>{0, 50, 50, 50, 50});
        Set("/values/level/REQUIRED_EXP_TABLE", List<int64_t>{0, 1000, 2000, 3000, 4000});
        Set("/values/level/MAX_EXP_CAP", List<int64_t>{0, 5000, 1500, 1500, 0});
        Set("/values/tier/MAX_TIER", 5);
        Set("/values/tier/RP_TABLE", List<int64_t>{0, 100, 300});
        Set("/me/level", 1);
        Set("/me/requiredExp", int64_t{1000});
        Set("/me/requiredExpMax", int64_t{1000});
        Set("/me/credit", int64_t{10000});
    }
};

}

TEST_F(PlayerRecordTest, SpendingGivesExperienceAndLevels) {
    SpentCredit(100);
    EXPECT_EQ(GetMyCoin(), 9900);
    // 100 credits at one point each, plus the 50 points of a spin at level 1.
    EXPECT_EQ(GetCurrentExp(), 150);
    SpentCredit(-100);
    EXPECT_EQ(GetCurrentExp(), 150) << "a refund takes none away";
    // 150 + 800 + 50 is exactly the 1000 that level 1 needs, so level 2 starts with no points. The
    // ratio then reads 0.03 rather than 0.
    SpentCredit(800);
    EXPECT_EQ(GetMyLevel(), 2) << "just enough is enough";
    EXPECT_EQ(Get<int>("/me/beforeLevel"), 1);
    EXPECT_EQ(Get<int64_t>("/me/requiredExp"), 2000);
    EXPECT_FLOAT_EQ(GetCurrentExpRatio(), 0.03f);

    SpentCredit(100000);  // no more than 1500 at once
    EXPECT_EQ(GetMyLevel(), 2);
    EXPECT_EQ(GetCurrentExp(), 1500);
    // 2050 points are cut to 1500 again. With the 1500 already there that makes 3000; level 2
    // takes 2000 and 1000 carry over to level 3.
    SpentCredit(2000);
    EXPECT_EQ(GetMyLevel(), 3);
    EXPECT_EQ(GetCurrentExp(), 1000);
    // One point is missing, so the 50 points of a free spin are enough to reach the last level,
    // which requires nothing more.
    Set("/me/requiredExp", int64_t{1});
    SpentCredit(0);  // every spin gives some
    EXPECT_EQ(GetMyLevel(), 4);
    EXPECT_EQ(Get<int64_t>("/me/requiredExp"), 0);
    SpentCredit(1000);
    EXPECT_EQ(GetMyLevel(), 4);
}

TEST_F(PlayerRecordTest, ARefusedBetLeavesNeitherExperienceNorLevels) {
    SpentCredit(300);
    const auto state = [&] {
        return std::tuple(GetMyCoin(), GetMyLevel(), GetCurrentExp(), Get<int64_t>("/me/requiredExp"));
    };
    const auto before = state();
    // 350 + 4050 points would cover levels 1 and 2 together, yet one bet raises the level by just
    // one.
    SpentCredit(4000);
    EXPECT_EQ(GetMyLevel(), 2);
    // Unlike a negative amount given to SpentCredit, a refund takes back the experience and the
    // level too.
    RefundCredit(4000);
    EXPECT_EQ(state(), before);
    EXPECT_EQ(Get<int>("/me/beforeLevel"), 1);
}

TEST_F(PlayerRecordTest, SyncsWaitUntilTheyAreApplied) {
    ::Test::HeardEvents events("OnCreditEvent");
    const auto sync = [](int64_t credit, int64_t time) {
        ClientModels::UserSyncInfo info;
        info.credit = credit;
        info.accRp = 150;
        info.level = 3;
        UpdateUserSyncInfo(info, time);
    };
    ApplyUserSyncInfo(true);
    sync(500, 10);
    sync(600, 10);  // not newer
    sync(700, 9);
    // With false the sync stays pending: the coins don't move, and the next call with true still
    // brings the 500.
    ApplyUserSyncInfo(false);
    EXPECT_EQ(GetMyCoin(), 10000);
    ApplyUserSyncInfo(true);
    EXPECT_EQ(GetMyCoin(), 500);
    EXPECT_EQ(GetMyTier(), 1);
    EXPECT_EQ(GetMyLevel(), 3);
    EXPECT_EQ(events.Take(), "UpdateNaviCredit;UpdateNaviGem;");
    // A sync is used up once applied. Applying again must not put the coins back to 500 or send
    // another notice.
    AddCoins(5);
    ApplyUserSyncInfo(true);
    EXPECT_EQ(GetMyCoin(), 505);
    EXPECT_TRUE(events.IsEmpty());

    Blackboard* const content = ContentBlackboard::Get();
    for (const char* const open : {"turn", "current"}) BlackboardUtils::GetOrCreateBlackboard(content, open);
    // Against the 505 shown, 9505 means that the turn brought 9000. While the turn is held that
    // amount is kept back, so the later 9500 shows as 500 until the release.
    sync(9505, 11);
    HoldTurnResult();
    sync(9500, 12);  // he has bought something meanwhile
    ApplyUserSyncInfo(true);
    EXPECT_EQ(GetMyCoin(), 500) << "the turn still plays";
    ReleaseTurnResult();
    ApplyUserSyncInfo(true);
    EXPECT_EQ(GetMyCoin(), 9500);
}

TEST_F(PlayerRecordTest, WhatALaterAnswerHasBroughtIsNotAddedAgain) {
    UpdateUserSyncInfo(UserSyncInfo{.credit = 500}, 10);
    ApplyUserSyncInfo(true);
    // An answer of time 9 is older than the sync of time 10, whose credit already contains these
    // coins. Time 11 is newer, so its coins are added.
    EarnCoins(100, 9);
    EXPECT_EQ(GetMyCoin(), 500);
    EarnCoins(100, 11);
    EXPECT_EQ(GetMyCoin(), 600);
}

TEST_F(PlayerRecordTest, AnOlderAnswerBringsNoCountBack) {
    using namespace HiddenObjects::Utils;
    struct Step {
        int64_t time;  // of the answer
        int told, added;
        int count;
    };
    // A told count of -1 changes nothing. A told count is dropped once a newer answer has changed
    // the number, as with time 20 after 30. An added count is dropped just when a newer answer has
    // told the whole number: 25 still adds to the count told at 10, but 35 comes after the one
    // told at 40.
    for (const auto& [time, told, added, count] : {Step{10, 8, 0, 8}, Step{30, -1, 5, 13}, Step{20, 8, 0, 13},
                                                   Step{25, -1, 1, 14}, Step{40, 14, 0, 14}, Step{35, -1, 3, 14}}) {
        // Lives until the end of the round, so both calls below belong to this answer.
        const AnswerTime answer(time);
        UpdateFinderCount(told);
        AddFinderCount(added, false);
        EXPECT_EQ(FinderCount(), count) << time;
    }
    AddFinderCount(-4, false);
    EXPECT_EQ(FinderCount(), 10) << "he has spent them himself";
}

TEST_F(PlayerRecordTest, ReportsTellWhatWasBackedUp) {
    Dictionary<std::string, Value> columns;
    Set("/me/userId", "ann");
    Set("/me/lifetimeSpend", 0.375);
    Set("/me/beforeLevel", 1);
    Set("/me/level", 2);
    // The report reads this copy, so the credit set afterwards doesn't show in it.
    BackUpMe();
    Set("/me/credit", int64_t{1});
    EXPECT_TRUE(AppendBackUpMeInfo(columns));
    EXPECT_EQ(columns["user_id"].Text(), "ann");
    EXPECT_EQ(columns["coin"].Text(), "10000");
    EXPECT_EQ(columns["level"].Text(), "1") << "the one before the level-up";
    // 0.375 is told in hundredths and rounded: 37.5 becomes 38.
    EXPECT_EQ(columns["ltv"].Text(), "38");
    EXPECT_EQ(columns["gem"].Text(), "0");
}

TEST_F(PlayerRecordTest, TheNewestSpeakerCountHolds) {
    const int64_t time = 1'900'000'000'000;
    UpdateGlobalChatSpeaker(5, time);
    // An update with a time already known is refused, so 5 stays. Spending doesn't open the way
    // again: 9 with the same time leaves the 4.
    UpdateGlobalChatSpeaker(3, time);
    EXPECT_EQ(GetGlobalChatSpeakerCount(), 5);
    SpendGlobalChatSpeaker(1);
    EXPECT_EQ(GetGlobalChatSpeakerCount(), 4);
    UpdateGlobalChatSpeaker(4, time);
    UpdateGlobalChatSpeaker(9, time);
    EXPECT_EQ(GetGlobalChatSpeakerCount(), 4);
}
