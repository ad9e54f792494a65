/*
 * Plays season passes of three small levels and checks who gets which reward, what a restart costs
 * and what becomes of rewards left behind. The constructor lays down the same rules for both
 * passes. Play then gives the player points, and the tests send requests through Try, which leaves
 * the reply in answer. State carries on within a test, so the order of plays, claims and purchases
 * matters.
 */
#include <gtest/gtest.h>

#include "local/PlayerFixture.h"
#include "local/features/Ends.h"
#include "local/features/Inbox.h"
#include "local/features/Turns.h"
#include "wire/messages/Event.h"
#include "wire/messages/Lobby.h"
#include "wire/messages/Season.h"
#include "wire/messages/Shop.h"

namespace Korvane::Local {

// The rules of both season passes, with three levels of 10 and 20 points.
struct SeasonPassTest : PlayerFixture {
    // NOT_EARNED answers a level not reached, a paid reward without the pass and a reward already
    // taken. NO_PASS answers another event id and free points asked for at the wrong time.
    static constexpr Error NOT_EARNED = Error::INVALID_SEASON_PASS_LEVEL_OR_REWARD_CONDITION_ERROR,
                           NO_PASS = Error::INVALID_SEASON_PASS_REQUEST_ERROR;

    SeasonPassTest() {
        server.Amend("promotions", Json::Parse(R"({"isOn": false})"));
        for (const char* const pass : {"common", "always"}) {
            const auto amend = [&](const char* rules) {
                server.Amend("season_pass", Json::Object{{pass, Json::Parse(rules)}});
            };
            // Null takes away the rules that were there, so the three levels of the next call
            // stand alone.
            amend(R"({"points": null, "rewards": null})");
            amend(R"({"points": {"first": 10, "more": 10}, "freePoints": {"points": 30}, "restartGems": 70, "rewards": [
                [{"coins": 1}, {"coins": 10}], [{"gems": 2}, {"GAME_SPIN": {"gameId": 1, "spinCount": 9, "bet": 1000}}],
                [{"coins": 4}, {"coins": 40}]]})");
        }
        server.Amend("season_pass", Json::Parse(R"({"events": [{"info": {"id": 7, "type": "SEASON_PASS"}}]})"));
    }

    Error Claim(int level, bool isPaid, int event = 7) {
        return Try("/v0/season_pass/reward/claim",
                   SeasonPassRewardClaimRequest{.eventId = event, .level = level, .isPaidReward = isPaid});
    }
    // Returns the points that the player is told of.
    int64_t Play(int64_t bet, int64_t win = 0) {
        // The turn is counted straight on the player, without a spin, so bet and win are exact.
        // The points show up in the reply to the turn_end request that follows.
        Visit([&](Call& call) {
            call.turn = {.gameId = 1, .bet = bet, .win = win};
            CountPlay(call);
            call.turn = {};
        });
        Try("/v3/report/turn_end", ReportTurnEndRequestV3());
        const auto& info = answer.As<ReportTurnEndResponseV3>()->metaGameInfo;
        return info ? info->info.As<SeasonPassPointUpdateInfo>()->earnPoint : 0;
    }
    SeasonPassInfoResponse GetInfo() {
        EXPECT_EQ(Try("/v0/season_pass/info", SeasonPassInfoRequest{.eventId = 7}), Error::OK);
        return *answer.As<SeasonPassInfoResponse>();
    }
    void Buy() {
        // GetInfo sends a request of its own and overwrites answer, but it has finished before
        // this Try begins, so the id below comes from create_progress.
        Try("/v0/purchase/create_progress", PurchaseCreateProgressRequest{.productId = GetInfo().vivoDizuProduct->id});
        const int64_t id = answer.As<PurchaseCreateProgressResponse>()->purchaseProgressId;
        EXPECT_EQ(Try("/v2/purchase/complete", PurchaseCompleteRequestV2{.purchaseProgressId = id, .useBucks = true}),
                  Error::OK);
    }
};

TEST_F(SeasonPassTest, TurnsEarnByBetAndWin) {
    EXPECT_EQ(Play(999), 0);
    EXPECT_EQ(Play(1000), 5);
    EXPECT_EQ(Play(1000, 10'000), 15) << "a big win counts three times";
    SeasonPassInfoResponse info = GetInfo();
    // 5 and 15 make 20 points: 10 complete the first level, and 10 lie in the second, which takes
    // 20.
    EXPECT_EQ(info.level, 2);
    EXPECT_EQ(info.requiredPointMax - info.requiredPoint, 10);
    EXPECT_EQ(Play(1000, 1'000'000), 105);
    EXPECT_EQ(Play(1000), 0) << "the last level is the end";
    info = GetInfo();
    EXPECT_EQ(info.level, 3);
    EXPECT_EQ(info.requiredPoint, 0);
}

TEST_F(SeasonPassTest, GivesEachRewardOnceToWhoHasEarnedIt) {
    Play(1000, 10'000);
    // The 15 points reach level 2 but not 3. The order counts: level 1 is refused the second time
    // because the first claim took it. Levels outside the three get the same plain refusal.
    const std::tuple<int, bool, Error> cases[] = {
        {1, false, Error::OK},  {1, false, NOT_EARNED},  {1, true, NOT_EARNED},  {3, false, NOT_EARNED},
        {0, false, NOT_EARNED}, {-1, false, NOT_EARNED}, {99, false, NOT_EARNED}};
    for (const auto& [level, isPaid, error] : cases) EXPECT_EQ(Claim(level, isPaid), error) << level << isPaid;
    EXPECT_EQ(Claim(2, false, 8), NO_PASS) << "another season's";
    const SeasonPassRewardCollectAllRequest all{.eventId = 7};
    // The free reward of level 2 is still waiting here, so it is the unbought pass that stands in
    // the way of collecting everything.
    EXPECT_EQ(Try("/v0/season_pass/reward/collect/all", all), NOT_EARNED);

    Buy();
    int64_t coins = 0;
    Visit([&](Call& call) { coins = call.player.me.credit; });
    ASSERT_EQ(Try("/v0/season_pass/reward/collect/all", all), Error::OK);
    // Left are the paid coins of level 1 and both rewards of level 2. Of these only the 10 coins
    // raise the credit.
    EXPECT_EQ(answer.As<SeasonPassRewardCollectAllResponse>()->rewardResultList.size(), 3u);
    Visit([&](Call& call) {
        EXPECT_EQ(call.player.me.credit, coins + 10);
        EXPECT_EQ(GetInbox(call).size(), 1u) << "the spins";
    });
    EXPECT_EQ(Try("/v0/season_pass/reward/collect/all", all), Error::OK);
    EXPECT_TRUE(answer.As<SeasonPassRewardCollectAllResponse>()->rewardResultList.empty());
}

TEST_F(SeasonPassTest, BeginsAnewForGemsAndSendsWhatWasLeft) {
    const SeasonPassResetRequest restart{.eventId = 7};
    EXPECT_EQ(Try("/v0/season_pass/reset", restart), NOT_EARNED);
    Play(1000, 1'000'000);
    Claim(1, false);
    Visit([](Call& call) { call.player.me.gem = 69; });
    EXPECT_EQ(Try("/v0/season_pass/reset", restart), Error::NOT_ENOUGH_GEM_ERROR);
    Visit([](Call& call) { call.player.me.gem = 70; });
    EXPECT_EQ(Try("/v0/season_pass/reset", restart), Error::OK);
    // The free rewards of levels 2 and 3 were left. They go to the inbox, so the 2 gems among them
    // don't show in the balance, which falls from 70 to 0.
    EXPECT_EQ(answer.As<SeasonPassResetResponse>()->rewardResultList.size(), 2u);
    EXPECT_EQ(GetInfo().level, 1);
    EXPECT_EQ(Claim(1, false), Error::OK);
    Visit([](Call& call) {
        EXPECT_EQ(call.player.me.gem, 0);
        EXPECT_EQ(GetInbox(call).size(), 2u);
    });
}

TEST_F(SeasonPassTest, ASeasonThatNoOtherFollowsSendsWhatWasLeft) {
    const auto events = [this](const char* rules) {
        server.Amend("season_pass", Json::Parse(R"({"events": null})"));
        server.Amend("season_pass", Json::Parse(rules));
    };
    events(R"({"events": [{"hours": 24, "info": {"id": 7, "type": "SEASON_PASS"}}]})");
    Play(1000, 10'000);
    events(R"({"events": []})");
    now += DAY;
    // Settling a second time must still find 2 and not 4, as each reward left behind is sent once.
    for (int visits = 0; visits < 2; ++visits)
        Visit([](Call& call) {
            SettleEnds(call);
            EXPECT_EQ(std::ranges::count(GetInbox(call), RewardCauseType::SEASON_PASS, &InboxInfoV1::rewardCauseType),
                      2);
        });
}

TEST_F(SeasonPassTest, FreePointsComeBackAfterARest) {
    const SeasonPassAdsClaimRequest claim{.eventId = 7};
    const SeasonPassAdsViewRequest view{.eventId = 7};
    EXPECT_EQ(Try("/v0/season_pass/acls/claim", claim), NO_PASS) << "nobody has seen anything";
    GetInfo();
    EXPECT_EQ(Try("/v0/season_pass/acls/claim", claim), Error::OK);
    // The 30 free points are just the 10 and 20 that the first two levels take, so they lead from
    // level 1 to 3.
    EXPECT_EQ(answer.As<SeasonPassAdsClaimResponse>()->updateInfo->level, 3);
    EXPECT_EQ(Try("/v0/season_pass/acls/view", view), NO_PASS);

    // The view refused above is accepted after two changes: the rules ask for a video, and two
    // hours have passed.
    server.Amend("season_pass", Json::Parse(R"({"common": {"freePoints": {"needsVideo": true}}})"));
    now = now + 2 * HOUR;
    const SeasonPassInfoResponse info = GetInfo();
    EXPECT_GE(info.lastAdsClaimTimestamp, info.lastAdsViewTimestamp);
    EXPECT_EQ(Try("/v0/season_pass/acls/view", view), Error::OK);
}

}
