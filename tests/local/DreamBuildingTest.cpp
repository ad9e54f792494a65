/*
 * Plays through a building season: spins bring depots, opened depots and puzzle pieces give
 * buildings experience, and rising levels pay coins and chests. Once all buildings are complete, a
 * prize is paid and a Rivod building takes further experience; its level decides the rank and the
 * gems at the season's end. The season is kept with the player as a BuildDreamEnterResponse, which
 * the tests edit through Change to reach a late state quickly. Everything else goes through the
 * requests under one path, and waiting times pass by moving the clock.
 */
#include <gtest/gtest.h>

#include <numeric>

#include "local/PlayerFixture.h"
#include "local/features/Ends.h"
#include "local/features/Rewards.h"
#include "wire/messages/Lobby.h"
#include "wire/messages/Lounge.h"
#include "wire/messages/Play.h"
#include "wire/messages/Session.h"

namespace Korvane::Local {

struct DreamBuildingTest : PlayerFixture {
    // The season lasts 336 hours, which are the 14 days that tests below step over. With oneIn at
    // 1 the depots come without chance, so they can be counted exactly. The ticket opens the
    // lounge for one day only, and later entries need a new one.
    DreamBuildingTest() {
        server.Amend("dream_building", Json::Parse(R"({"oneIn": 1, "events": [
            {"hours": 336, "info": {"id": 921, "type": "BUILD_DREAM_SEASON", "constraints": {"seasonThemeId": 2}}}]})"));
        Visit([](Call& call) {
            call.player.me.level = 5;
            Grant(call, Json::Parse(R"({"VIP_LOUNGE_OPEN_TICKET": {"openDays": 1}})"));
        });
    }

    // Hides the fixture's Ask to put the common path in front and to allow a call without a
    // request. The call inside has to name PlayerFixture, or it would find this template again.
    template <class Response, class Request = SimpleRequest>
    Response Ask(const std::string& path, const Request& request = {}) {
        return PlayerFixture::Ask<Response>("/v0/build_dream/" + path, request);
    }
    auto Enter() { return Ask<BuildDreamEnterResponse>("enter"); }
    auto OpenAll() { return Ask<BuildDreamOpenDepotResponse>("open_depot/all"); }
    auto UsePuzzle(int target) {
        return Ask<BuildDreamCollectWildPuzzleResponse>(
            "collect_wild_puzzle", BuildDreamCollectWildPuzzleRequest{.targetBuildingIndex = target});
    }
    void GrantDepots(const char* kind, int count) {
        Visit([&](Call& call) {
            Grant(call, Json::Object{{"DEPOT", Json::Object{{"depotType", kind}, {"count", int64_t{count}}}}});
        });
    }
    // Writes straight into the stored season, so no coins, chests or prizes are handed out for
    // what it sets.
    void Change(const std::function<void(BuildDreamEnterResponse&)>& change) {
        Visit([&](Call& call) { change(call.player.Kept<BuildDreamEnterResponse>("dreamBuilding/season")); });
    }
    // Enter comes first, so that there are buildings to go through. Level 5 is a complete
    // building.
    void FinishAllBut(int last) {
        Enter();
        Change([last](BuildDreamEnterResponse& season) {
            for (BuildingValues& building : season.buildingList)
                if (building.buildingIndex != last) building.level = 5;
        });
    }
};

TEST_F(DreamBuildingTest, SpinsBringDepotsAndTheseExperience) {
    // No round is played: the turn is only described, and the features add their part to an empty
    // answer. That is enough to bring a depot.
    const auto spin = [this](int64_t bet) {
        SlotSpinResponseV3 answer;
        Visit([&](Call& call) {
            call.turn = {.gameId = 1, .bet = bet};
            answer = Feature::Share(call, SlotSpinResponseV3());
        });
        return answer.vipLoungeCompositeInfo->buildDreamInfo->totalDepotCount;
    };
    // The smallest bet that brings a depot is 2000.
    EXPECT_EQ(spin(1999), 0);
    EXPECT_EQ(spin(2000), 1);
    EXPECT_EQ(spin(2000), 2);

    GrantDepots("RARE", 5);
    Enter();
    const int64_t before = Me().credit;
    const auto opened =
        Ask<BuildDreamOpenDepotResponse>("open_depot", BuildDreamOpenDepotRequest{.depotType = DepotType::RARE});
    // At least 5, because the depots from the two spins may be rare as well. The sum below
    // therefore goes by the number used: 5 give 600 experience, 7 give 840.
    EXPECT_GE(opened.usedDepot->rare, 5);
    EXPECT_EQ(opened.depot->rare, 0);
    int64_t experience = 0, coins = 0;
    for (const DepotOpenResult& result : opened.depotOpenResultList) {
        experience += result.earnedExp;
        coins += result.earnedCredit;
    }
    EXPECT_EQ(experience, 120 * opened.usedDepot->rare);
    EXPECT_EQ(Me().credit, before + coins);
    // The first request has opened all of the rare ones, so a second has nothing to open.
    EXPECT_THROW(
        Ask<BuildDreamOpenDepotResponse>("open_depot", BuildDreamOpenDepotRequest{.depotType = DepotType::RARE}),
        Refusal);
    EXPECT_THROW(Ask<BuildDreamOpenDepotResponse>("open_depot", BuildDreamOpenDepotRequest()), Refusal) << "of no kind";
}

TEST_F(DreamBuildingTest, OnceAllAreCompleteThePrizeIsPaidOnceAndTheRivodRises) {
    FinishAllBut(1);
    Change([](BuildDreamEnterResponse& season) { season.wildPuzzleCount = 25; });
    auto used = UsePuzzle(1);
    // A use costs 10 pieces, 25 - 10 = 15, and gives the target 500 experience. Three levels take
    // 60 + 120 + 200 = 380 of it, and the remaining 120 don't reach the fourth.
    EXPECT_EQ(used.wildPuzzleCount, 15);
    ASSERT_EQ(used.depotOpenResultList.size(), 1u);
    EXPECT_EQ(used.depotOpenResultList[0].updatedBuilding->level, 3) << "60, 120 and 200 of the 500";
    EXPECT_EQ(used.depotOpenResultList[0].earnedCredit, 20'000 + 40'000 + 80'000);
    EXPECT_EQ(used.dailyChestList.size(), 1u);
    EXPECT_FALSE(used.createdRivodBuilding);

    // The whole entry is replaced, which also drops the experience left over from the first use.
    // One more level then completes the last building.
    Change([](BuildDreamEnterResponse& season) { season.buildingList[0] = {.buildingIndex = 1, .level = 4}; });
    const UserInfoMe before = Me();
    used = UsePuzzle(1);
    EXPECT_TRUE(used.createdRivodBuilding);
    EXPECT_EQ(used.finalRewardCredit, 5'000'000);
    // Besides the final prize of 5,000,000 the last level pays its own 300,000.
    EXPECT_EQ(Me().credit, before.credit + 5'000'000 + 300'000);
    EXPECT_EQ(Me().gem, before.gem + 200);
    GrantDepots("LEGENDARY", 1);
    // With all complete, the depot goes to the Rivod building, which has index 9. It rises twice
    // for 360 + 420 = 780 of the 800, and neither the prize nor the 200 gems come again.
    const auto opened = OpenAll();
    EXPECT_FALSE(opened.createdRivodBuilding);
    EXPECT_EQ(opened.depotOpenResultList[0].updatedBuilding->buildingIndex, 9);
    EXPECT_EQ(opened.depotOpenResultList[0].updatedBuilding->level, 3) << "360 and 420 of the 800";
    EXPECT_GT(opened.newRivodRankPercentile->rank, 0);
    EXPECT_EQ(Me().gem, before.gem + 200);
    EXPECT_THROW(UsePuzzle(1), Refusal) << "5 pieces are left";
}

TEST_F(DreamBuildingTest, AnyNumberOfDepotsIsOpened) {
    constexpr int MOST = std::numeric_limits<int>::max();
    GrantDepots("LEGENDARY", MOST);
    // Twice the largest int would overflow, so the count has to stop there and not wrap around.
    // Opening them all must not take a step or a result for each depot, or the test would hardly
    // end.
    GrantDepots("LEGENDARY", MOST);
    EXPECT_EQ(Enter().buildDreamInfo->totalDepotCount, MOST);
    const auto opened = OpenAll();
    EXPECT_EQ(opened.usedDepot->legendary, MOST);
    EXPECT_GT(opened.depotOpenResultList[opened.depotOpenResultList.size() - 1].updatedBuilding->level, 100'000);
}

TEST_F(DreamBuildingTest, ChestsAndTheFreeDepotWaitForTheirTime) {
    const auto collect = [this](int building) {
        return Ask<BuildDreamCollectDailyChestResponse>("collect_daily_chest",
                                                        BuildDreamCollectDailyChestRequest{.buildingIndex = building});
    };
    Enter();
    EXPECT_THROW(collect(4), Refusal) << "it has no chest yet";
    // The chests are put in by hand, since no building has risen here.
    Change([](BuildDreamEnterResponse& season) {
        season.dailyChestList.push_back({.buildingIndex = 4});
        season.dailyChestList.push_back({.buildingIndex = 7});
    });
    const int64_t before = Me().credit;
    auto chest = collect(4);
    EXPECT_EQ(chest.earnedDepot->rare, 1);
    EXPECT_EQ(chest.newWildPuzzleCount, 1);
    EXPECT_EQ(Me().credit, before + 40'000);
    EXPECT_THROW(collect(4), Refusal);
    EXPECT_THROW(collect(0), Refusal);
    // Building 4 has just been emptied and is waiting, so only the 80,000 of building 7 come.
    chest = Ask<BuildDreamCollectDailyChestResponse>("collect_daily_chest/all");
    EXPECT_EQ(chest.earnedCredit, 80'000) << "only the one that is ready";
    EXPECT_THROW(Ask<BuildDreamCollectDailyChestResponse>("collect_daily_chest/all"), Refusal);
    // After the wait both are ready again, 40,000 + 80,000 = 120,000.
    now += 20 * HOUR + MINUTE;
    EXPECT_EQ(Ask<BuildDreamCollectDailyChestResponse>("collect_daily_chest/all").earnedCredit, 120'000);

    EXPECT_EQ(Ask<BuildDreamCollectFreeDepotResponse>("collect_free_depot").depot->legendary, 0);
    EXPECT_THROW(Ask<BuildDreamCollectFreeDepotResponse>("collect_free_depot"), Refusal);
    // The free depot has a shorter wait of its own, counted from when it was last taken.
    now += 4 * HOUR + MINUTE;
    Ask<BuildDreamCollectFreeDepotResponse>("collect_free_depot");
}

TEST_F(DreamBuildingTest, TheRivodsAreRankedAroundThePlayer) {
    const auto list = [this](std::string user) {
        return Ask<BuildDreamRivodRankListResponse>(
                   "rivod_rank_list",
                   BuildDreamRivodRankListRequest{
                       .referenceUserId = user, .aboveCount = 3, .belowCount = 3, .matchTotalCount = true})
            .rivodRankList;
    };
    // Lands 12 days into a stretch of 14, wherever the clock stood: from 5 days into one it moves
    // 26 - 5 = 21 days, which is day 12 of the next.
    now += 26 * DAY - now % (14 * DAY);
    Ask<BuildDreamInfoResponse>("info");
    EXPECT_THROW(list(Me().userId), Refusal) << "he has none";
    // A low, a middling and a very high level. Three above, three below and he himself make 7, and
    // where one side runs short the other has to fill the list up. The ranks must follow each
    // other without gaps, and he may appear only once.
    for (const int level : {1, 20, 1000}) {
        Change([&](BuildDreamEnterResponse& season) { season.rivodBuilding = RivodBuilding{.level = level}; });
        const auto ranks = list(Me().userId);
        ASSERT_EQ(ranks.size(), 7u);
        for (size_t i = 0; i < ranks.size(); ++i) EXPECT_EQ(ranks[i].rank, ranks[0].rank + static_cast<int>(i));
        EXPECT_EQ(std::ranges::count_if(
                      ranks, [&](const RivodRankListItem& item) { return item.profile->userId == Me().userId; }),
                  1);
    }
}

TEST_F(DreamBuildingTest, ASeasonEndsWithGemsAndGoesToTheExhibitionHall) {
    // Building 1 is thus complete, which the exhibition has to show later.
    FinishAllBut(2);
    Change([](BuildDreamEnterResponse& season) {
        season.rivodBuilding = RivodBuilding{.level = 1000};
        season.wildPuzzleCount = 3;
    });
    const int64_t before = Me().gem;
    now += 14 * DAY;
    const auto lobby = [this] {
        LobbyResponseV8 answer;
        Visit([&](Call& call) {
            // The ends have to be settled before the answer is shared, so that it can carry the
            // reward. The second call finds nothing left to settle and pays no more gems.
            SettleEnds(call);
            answer = Feature::Share(call, LobbyResponseV8());
        });
        return answer;
    };
    const auto reward = lobby().rivodFinalReward;
    ASSERT_TRUE(reward);
    EXPECT_EQ(reward->rank, 1);
    EXPECT_EQ(reward->seasonName, "Winter Lights");
    EXPECT_EQ(Me().gem, before + 1000);
    EXPECT_FALSE(lobby().rivodFinalReward) << "it is told once";
    EXPECT_EQ(Me().gem, before + 1000);

    EXPECT_THROW(Enter(), Refusal) << "the badge's time is over";
    // The first ticket was for a single day and ran out during the 14.
    Visit([](Call& call) { Grant(call, Json::Parse(R"({"VIP_LOUNGE_OPEN_TICKET": {"openDays": 1}})")); });
    const auto season = Enter();
    // The new season starts with empty buildings and no Rivod, but the 3 puzzle pieces are carried
    // over.
    EXPECT_EQ(season.buildingList[0].level, 0);
    EXPECT_FALSE(season.rivodBuilding);
    EXPECT_EQ(season.wildPuzzleCount, 3);
    ASSERT_EQ(season.exhibitionSeasonList.size(), 1u);
    const auto past = Ask<BuildDreamExhibitionResponse>(
        "exhibition", BuildDreamExhibitionRequest{.seasonId = season.exhibitionSeasonList[0].id});
    EXPECT_EQ(past.buildingList[0].level, 5);
    EXPECT_EQ(past.season->preset->buildingPresetList[0].name, "Cocoa House");
    // Only seasons from his own list can be looked at, and 1 isn't among them.
    EXPECT_THROW(Ask<BuildDreamExhibitionResponse>("exhibition", BuildDreamExhibitionRequest{.seasonId = 1}), Refusal);
}

}
