/*
 * Runs the request tasks of the club arena, the gem jackpot, the collecting game and the season
 * pass in the order a graph would. Each test opens its event, sets the player's state on the
 * server, and then checks both the status of a task and the values it leaves on the blackboard.
 * The enter or info request has to come first, as the later steps build on what it brings.
 */
#include "local/features/scratchers/Scratchers.h"
#include "meta/GraphTour.h"
#include "state/metagames/CollectingGame.h"

namespace Korvane {

using GraphsOfMetaGamesTour = GraphTour;

TEST_F(GraphsOfMetaGamesTour, CompeteInTheArena) {
    Begin("club_arena", "CLUB_ARENA");
    BeMember();
    // Set before the start, so that there is energy for the spin to take.
    Prepare([](Local::Call& call) { call.player.Number("club_arena/energy") = 500; });
    StartWithAgent();
    ASSERT_EQ(Do("RequestClubArenaEnter", R"("contextID": "a")", {"saveAsSuccess", "isFirstEnter"}), Status::Success);
    EXPECT_TRUE(Out<bool>("isFirstEnter"));
    Prepare([](Local::Call& call) { call.player.Document("club_arena/next") = Json::Parse("[7]"); });
    // Read between entering and spinning, so the drop that is checked can only come from the spin.
    const int64_t energy = Get("/metaGameEnterInfo/energy");
    ASSERT_EQ(Do("RequestClubArenaSpin", "", {"saveAsSuccess"}), Status::Success);
    EXPECT_LT(Get("/metaGameEnterInfo/energy"), energy);
    // Taken anew after the spin, which keeps any points of the spin out of the attack's gain.
    const int64_t points = Get("/metaGameEnterInfo/myState/point");
    ASSERT_EQ(Do("RequestClubArenaAttack", "", {"saveAsSuccess"}), Status::Success);
    EXPECT_GT(Get("/metaGameEnterInfo/myState/point"), points);
    // No revenge has the index 99, so Failure is the right answer here.
    EXPECT_EQ(Do("RequestClubArenaRevenge", R"("selectRevengeIndex": 99)"), Status::Failure);
    // A failure has to show twice: in the status, and as false in the variable that the earlier
    // tasks have written to as well.
    EXPECT_EQ(Do("RequestDidaRuvevozSpin", "", {"saveAsSuccess"}), Status::Failure) << "the raid isn't on";
    EXPECT_FALSE(Out<bool>("saveAsSuccess"));
}

TEST_F(GraphsOfMetaGamesTour, ClimbTheGoldTower) {
    Begin("gem_jackpot", "GEM_JACKPOT");
    Prepare([](Local::Call& call) {
        call.player.me.gem = 1000;
        // One inner list for the one spin of this test, with five numbers for the five outputs
        // checked below.
        call.player.Document("gemJackpot/nextStops") = Json::Parse("[[3, 0, 1, 0, 0]]");
    });
    StartWithAgent();
    ASSERT_EQ(Do("RequestGemJackpotEnter", "", {"saveAsSuccess"}), Status::Success);
    ASSERT_EQ(Do("InitGemJackpot"), Status::Success);
    ASSERT_EQ(Do("GetGemJackpotInitSlotReelSetIndexList", "", {"saveAs"}), Status::Success);
    EXPECT_EQ(Out<List<int>>("saveAs").size(), 5u);
    ASSERT_EQ(Do("RequestGemJackpotSpin", "", {"saveAsSuccess"}), Status::Success);
    EXPECT_EQ(Get<List<int>>("/gemJackpotEnterInfo/outputList").size(), 5u);
    EXPECT_GT(Get<int>("/gemJackpotEnterInfo/nextProgress"), 0);
    // Taken after the spin, so that only the collected reward counts as a gain.
    const int64_t before = Me().credit;
    ASSERT_EQ(Do("RequestGemJackpotCollectReward", "", {"saveAsSuccess"}), Status::Success);
    EXPECT_GT(Me().credit, before);
    EXPECT_EQ(Get("/me/credit"), Me().credit);
}

TEST_F(GraphsOfMetaGamesTour, OpenChestsAndRedeemACard) {
    Begin("collecting_game", "COLLECTING_GAME", R"({"collectingGameId": 1})");
    StartWithAgent();
    Prepare([](Local::Call& call) {
        // Nine of each piece make sure that a card can be made later. This changes the server
        // alone, so it has to come before the info request that tells the client.
        for (ClientModels::ScratcherPieceInfo& piece : Local::GetSharedPieces(call)) piece.possessions = 9;
    });
    ASSERT_EQ(Do("RequestCollectingGameInfo"), Status::Success);
    const int chests = BlackboardQueryUtils::GetAllPackPossessions();
    ASSERT_EQ(Do("RequestFreePack"), Status::Success);
    EXPECT_EQ(BlackboardQueryUtils::GetAllPackPossessions(), chests + 1);
    const int chest = Get<int>("/collectingGameInfo/freePackInfo/packId");
    // Starts at 0, so that a task which succeeds without writing the variable is caught by the
    // check for at least 1.
    agent->GetBlackboard().SetValue("chestCount", 0);
    ASSERT_EQ(Do("RequestOpenPack", fmt::format(R"("chestId": {})", chest), {"chestCount"}), Status::Success);
    EXPECT_GE(Out<int>("chestCount"), 1);
    EXPECT_FALSE(BlackboardQueryUtils::GetResultPieceList().empty());

    const int card = BlackboardQueryUtils::GetScratcherOfIndex(0)->GetValue<int>("scratcherId");
    // Redeeming uses up the pieces of one card, so the count has to fall by exactly one.
    const int before = BlackboardQueryUtils::GetMakableScratcherCount(card);
    ASSERT_EQ(Do("RequestRedeemScratcher", fmt::format(R"("scratcherId": {})", card)), Status::Success);
    EXPECT_EQ(BlackboardQueryUtils::GetMakableScratcherCount(card), before - 1);
    EXPECT_EQ(Get("/me/credit"), Me().credit);
}

TEST_F(GraphsOfMetaGamesTour, TakeWhatASeasonPassGives) {
    Begin("season_pass", "SEASON_PASS");
    // The 15 free points are more than the first 10, so claiming them once is enough to have
    // something to collect.
    Amend("season_pass", R"({"common": {"points": {"first": 10, "more": 0}, "freePoints": {"points": 15}}})");
    StartWithAgent();
    // Comes before the info request, so that its answer already counts the pass as paid.
    Prepare([](Local::Call& call) { call.player.Number("seasonPass/common/paid") = 1; });
    ASSERT_EQ(Do("RequestSeasonPassInfo", "", {"saveAsImageUrlList"}), Status::Success);
    ASSERT_EQ(Do("RequestSeasonPassAdsClaim", "", {"saveAsSuccess"}), Status::Success);
    EXPECT_TRUE(Out<bool>("saveAsSuccess"));
    ASSERT_EQ(Do("RequestCollectAllSeasonPassReward", "", {"saveAsSuccess", "saveAsRewardResultList"}),
              Status::Success);
    EXPECT_TRUE(Out<bool>("saveAsSuccess"));
    EXPECT_FALSE(Out<BlackboardList>("saveAsRewardResultList").empty());
    EXPECT_EQ(Get("/me/credit"), Me().credit);
}

}
