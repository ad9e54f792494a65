/*
 * Checks the collecting game's queries against a blackboard that the tests fill with made-up data.
 * MakeScratcher and SetScratchers put the pieces on the board through the same serializer that
 * real messages use, and StartGame starts the event on which badges and pictures depend. The
 * queries then read the board back. The steps of a test build on one another, since an update
 * changes what later lines see, so their order matters.
 */
#include "state/metagames/CollectingGame.h"

#include <gtest/gtest.h>

#include "copiers/ClientAPI2Blackboard.h"
#include "engine/draw/Picture.h"
#include "state/ServerValues.h"
#include "state/TimedEvents.h"
#include "state/metagames/CollectingGameAssets.h"
#include "state/metagames/CollectingGameBadges.h"
#include "wire/messages/Event.h"
#include "wire/messages/Game.h"
#include "wire/messages/Reward.h"

using namespace Korvane;
using namespace Korvane::BlackboardQueryUtils;
using namespace Korvane::ClientModels;

namespace {

struct CollectingGameTest : testing::Test, Test::ServerValues, Test::TimedEvents {
    struct Piece {
        int id, possessions, requirement;
    };
    static CollectingGameScratcherInfo MakeScratcher(int id, std::initializer_list<Piece> pieces) {
        CollectingGameScratcherInfo scratcher;
        scratcher.scratcherId = id;
        for (const auto& [pieceId, possessions, requirement] : pieces) {
            ScratcherPieceInfo piece;
            piece.pieceId = pieceId;
            piece.possessions = possessions;
            piece.requirement = requirement;
            scratcher.pieceList.push_back(piece);
        }
        return scratcher;
    }
    // Writes the list under /collectingGameInfo, where the scratcher queries look for it. Going
    // through the serializer keeps the field names those of the message types.
    void SetScratchers(std::initializer_list<CollectingGameScratcherInfo> all) {
        MessageList<CollectingGameScratcherInfo> scratchers;
        for (const auto& scratcher : all) scratchers.push_back(scratcher);
        ClientAPI2Blackboard::SerializeList(BlackboardUtils::GetOrCreateBlackboard(&main, "collectingGameInfo"),
                                            "scratcherList", scratchers);
    }
    void StartGame(int id) {
        EventDataCollectingGame game;
        game.collectingGameId = id;
        StartEvent(EventInfoType::COLLECTING_GAME, 0, game);
    }
};

}

TEST_F(CollectingGameTest, ScratchersAreMadeOfPieces) {
    // With no list on the board the queries answer -1 instead of failing.
    EXPECT_EQ(GetScratcherCount(), -1);
    EXPECT_EQ(GetAdjacentScratcherId(1, true), -1);
    SetScratchers({MakeScratcher(1, {{11, 7, 3}, {12, 2, 1}}), MakeScratcher(2, {{12, 2, 2}}),
                   MakeScratcher(3, {{13, 5, 0}}), MakeScratcher(4, {})});
    // The scarcest piece decides, by whole division of possessions by requirement: 7/3 and 2/1
    // make 2, and 2/2 makes 1. A requirement of 0 gives 0 instead of a division by zero. A
    // scratcher with no pieces has nothing to limit it and stays at the int maximum.
    const int counts[] = {2, 1, 0, std::numeric_limits<int>::max()};
    for (int id = 1; id <= 4; ++id) EXPECT_EQ(GetMakableScratcherCount(id), counts[id - 1]) << id;
    EXPECT_EQ(GetMakableScratcherCount(5), -1);
    // Scratcher 4 is already at the int maximum, so adding the others' 2 and 1 would overflow. The
    // total has to stay at the maximum.
    EXPECT_EQ(GetAllMakableScratcherCount(), std::numeric_limits<int>::max());
    // Neighbours wrap round at both ends: 1 follows 4, and 4 comes before 1.
    EXPECT_EQ(GetAdjacentScratcherId(4, true), 1);
    EXPECT_EQ(GetAdjacentScratcherId(1, false), 4);
    // Piece 12 is in scratchers 1 and 2; the first in the list wins.
    EXPECT_EQ(GetScratcherByItem(12), GetScratcherOfIndex(0));
    EXPECT_EQ(GetScratcherFirstPieceId(), 11);

    // The message is for scratcher 2, but it takes piece 12 down to 0 for scratcher 1 as well,
    // whose count falls from 2 to 0/1 = 0.
    UpdateCollectingGameScratcher(2, MakeScratcher(2, {{12, 0, 2}}));
    EXPECT_EQ(GetMakableScratcherCount(1), 0) << "they share the piece";

    Set("/metaGameEnterInfo/type", EventInfoType::COLLECTING_GAME);
    SetScratchers({MakeScratcher(1, {{11, 7, 3}})});
    UpdateCollectingGameStatus();
    AddPackPossessions(99, 2);
    // 7 possessions at 3 apiece complete 2 scratchers.
    EXPECT_EQ(Get<int>("/metaGameEnterInfo/completeScratchers"), 2);
    EXPECT_EQ(Get<int>("/metaGameEnterInfo/totalPossessions"), 2) << "though it isn't known what pack it is";
}

TEST_F(CollectingGameTest, BadgesLastAsLongAsTheEvent) {
    SetScratchers({MakeScratcher(1, {{11, 0, 1}, {12, 0, 1}})});
    InitCollectingGameNewBadgeInfoBlackboard();
    EXPECT_EQ(GetPieceNewBadge(12), nullptr) << "none is on";
    StartGame(1);
    // The same call made no entry before the event began; now piece 12 gets one.
    InitCollectingGameNewBadgeInfoBlackboard();
    ASSERT_TRUE(GetPieceNewBadge(12));
    GetPieceNewBadge(12)->SetValue("new", true);
    // A repeated call during the same event must keep the marks already set.
    InitCollectingGameNewBadgeInfoBlackboard();
    EXPECT_TRUE(CheckNewExistInScratcher(1));
    InitScratcherNewBadgeInfo(1);
    EXPECT_FALSE(CheckNewExistInScratcher(1));
    GetPieceNewBadge(12)->SetValue("new", true);
    // A stored eventId that isn't the running event's means that the marks are left over, so the
    // next call drops them.
    Set("/collectingGameNewBadgeInfo/eventId", 5);
    InitCollectingGameNewBadgeInfoBlackboard();
    EXPECT_FALSE(CheckNewExistInScratcher(1));
}

TEST_F(CollectingGameTest, TheGaugeShowsHowFarTheBetReaches) {
    EXPECT_EQ(GetCurrentGaugeLevelAsFloat(), 0);
    // Three bets share gauge level 1 and two share level 2, so one step is worth 1/3 on the first
    // level and 1/2 on the second.
    const std::pair<int64_t, int> levels[] = {{100, 1}, {200, 1}, {300, 1}, {400, 2}, {500, 2}};
    BlackboardUtils::SetOrCreateList(BlackboardUtils::GetOrCreateBlackboard(&main, "metaGameEnterInfo"),
                                     Name("gaugeLevelList"), "Level", std::size(levels),
                                     [&](Blackboard& entry, size_t i) {
                                         entry.SetValue("bet", levels[i].first);
                                         entry.SetValue("gaugeLevel", levels[i].second);
                                     });
    // The highest listed bet that isn't above the current one counts: 250 falls back to 200, the
    // second of three, giving 1 + 1/3. 900 falls back to 500, giving 2 + 1/2. A bet below the
    // whole list, such as 50, is answered like its last entry.
    for (const auto& [bet, gauge] : {std::pair(250, 4 / 3.0f), {100, 1.0f}, {400, 2.0f}, {900, 2.5f}, {50, 2.5f}}) {
        BlackboardUtils::SetOrCreateValue(&content, "betCredit", int64_t{bet});
        EXPECT_FLOAT_EQ(GetCurrentGaugeLevelAsFloat(), gauge) << bet;
    }
}

TEST_F(CollectingGameTest, PiecesHaveTheirPictures) {
    EXPECT_EQ(GetIndexOfItem(60), -1);
    StartGame(4);
    EXPECT_EQ(GetIndexOfItem(60), 3);
    EXPECT_EQ(GetAssetOfItem(60), nullptr);
    Picture picture;
    CollectingGameAssets assets;
    assets.itemAssets.resize(1);
    // Item 60 has index 3 while game 4 runs, so its picture goes into the fourth place.
    assets.itemAssets[0].assets = {nullptr, nullptr, nullptr, &picture};
    SceneObject::Create("Data").Add<CollectingGameCustomData>().collectingGameAssets = &assets;
    EXPECT_EQ(GetAssetOfItem(60), &picture);
    EXPECT_EQ(GetAssetOfItem(61), nullptr);
    EXPECT_EQ(GetAssetOfItem(1), nullptr) << "a piece of another game";
}
