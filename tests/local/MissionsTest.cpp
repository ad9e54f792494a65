/*
 * Checks how missions count, how their targets and rewards grow, and when a challenge can be
 * claimed. Some tests call the functions for missions inside a visit, with a turn filled in by
 * hand; others ask by path as the client does. Finish links the two: it replaces the day's
 * missions in the player's save and reports a turn, after which GetDaily and Claim show what came
 * of it.
 */
#include "local/features/Missions.h"

#include <gtest/gtest.h>

#include "HeldTimeZone.h"
#include "local/PlayerFixture.h"
#include "local/features/Ends.h"
#include "local/features/club/Clubs.h"
#include "wire/messages/Event.h"
#include "wire/messages/Reward.h"
#include "wire/messages/Session.h"

namespace Korvane::Local {

namespace {

struct MissionsTest : PlayerFixture {
    ChallengeInfoV1 GetDaily() {
        // The daily challenge is the first in the list.
        return Ask<ChallengeInfoResponseV1, ChallengeInfoRequest>("/v1/challenge/info", {}).challengeInfoList[0];
    }
    ChallengeClaimAllDoneResponseV1 Claim(ChallengeType type) {
        return Ask<ChallengeClaimAllDoneResponseV1, ChallengeClaimAllDoneRequest>("/v1/challenge/claim_all_done",
                                                                                  {.challengeType = type});
    }
    // Does so many of the day's missions.
    void Finish(size_t missions) {
        // Asked for its effect alone: the day's challenge must be there before its missions are
        // replaced.
        GetDaily();
        Visit([&](Call& call) {
            auto& list = call.player.Kept<ChallengeInfoV1>("challenges/DAILY").missionList;
            list = {};
            for (size_t i = 0; i < 4; ++i)
                list.push_back(
                    {.missionType = ChallengeMissionType::SPIN_ANY, .completeCount = i < missions ? 1 : 1000});
            call.turn = {.gameId = 1, .bet = 1000};
            Tell(call, {Deed::TURN});
        });
    }
};

}

TEST_F(MissionsTest, EachKindCountsWhatItAsksFor) {
    const Deed turn{Deed::TURN};
    // Each case names a deed, a mission and the step by which that deed should move it. 0 means
    // that the deed doesn't count for the mission.
    const struct {
        Deed deed;
        MissionTerms mission;
        int64_t step;
    } cases[] = {
        {turn, {.type = "SPIN_ANY"}, 1},
        {turn, {.type = "SPIN_TARGETED", .gameId = 2}, 0},
        {turn, {.type = "WIN_TARGETED", .gameId = 1}, 1},
        {turn, {.type = "WIN_BIG_WIN_ANY", .winType = "BIG"}, 1},
        {turn, {.type = "WIN_BIG_WIN_ANY", .winType = "MEGA"}, 0},
        {turn, {.type = "WIN_BIG_WIN_ANY", .winType = "NONE_SUCH"}, 0},
        {turn, {.type = "WIN_CREDIT_MORE_THAN_ANY", .least = 12'001}, 0},
        {turn, {.type = "ACHIEVE_TOTAL_WIN_CREDIT_ANY"}, 12'000},
        {turn, {.type = "ACHIEVE_TOTAL_WIN_CREDIT_BY_BIG_WIN_ANY", .winType = "MEGA"}, 0},
        {turn, {.type = "ACHIEVE_TOTAL_WIN_CREDIT_BY_FREE_SPIN_ANY"}, 7000},
        {turn, {.type = "ACHIEVE_TOTAL_WIN_CREDIT_BY_BONUS_TARGETED", .gameId = 1}, 3000},
        {turn, {.type = "ACHIEVE_TOTAL_LP_BY_BIG_WIN_ANY", .winType = "MEGA"}, 0},
        {turn, {.type = "WIN_BONUS_GAME_TARGETED", .gameId = 1}, 1},
        {turn, {.type = "ENTER_FREE_SPIN_TARGETED", .gameId = 1}, 2},
        {turn, {.type = "ACHIEVE_TOTAL_WAGER_CREDIT_ANY_WITH_BET_LIMIT", .betLimit = 1001}, 0},
        {turn, {.type = "ACHIEVE_TOTAL_WAGER_CREDIT_ANY_WITH_BET_LIMIT", .betLimit = 1000}, 1000},
        {turn, {.type = "USD_SPEND"}, 0},
        {{Deed::PURCHASE, 499}, {.type = "USD_SPEND"}, 499},
        {{Deed::PURCHASE, 499}, {.type = "PURCHASE_PRICE_MORE_THAN", .least = 500}, 0},
        {{Deed::PURCHASE, 499}, {.type = "PURCHASE_ANY"}, 1},
        {{Deed::GEMS_SPENT, 40}, {.type = "GEM_SPEND"}, 40},
    };
    Visit([&](Call& call) {
        // The turn that the cases share wins 12 times its bet, which makes a BIG win but no MEGA
        // one. Its win of 12'000 just misses a least of 12'001, and its bet of 1000 meets a limit
        // of 1000 but not one of 1001.
        call.turn = {
            .gameId = 1, .bet = 1000, .win = 12'000, .freeSpinSeries = 2, .freeSpinWin = 7000, .bonusWin = 3000};
        for (const auto& [deed, mission, step] : cases) EXPECT_EQ(GetStep(call, deed, mission), step) << mission.type;
    });
}

TEST_F(MissionsTest, ATargetAndTheLeastBetRiseWithTheLevel) {
    // From level 12 the stake is 300 instead of 100, so amounts of coins become three times as
    // large: 5000 turns into 15'000 and 4000 into 12'000. The gameId beside them must stay as it
    // is.
    server.Amend("levels", Json::Parse(R"({"stakes": [[1, 100], [12, 300]]})"));
    const Json mission = Json::Parse(R"({"missionType": "WIN_CREDIT_MORE_THAN_TARGETED", "completeCount": 1,
                                         "info": {"gameId": 4, "targetCredit": 5000}, "progressExtraData": {"betLimit": 4000}})");
    Visit([&](Call& call) {
        call.player.me.level = 12;
        const Json raised = RaiseTargets(call, mission);
        EXPECT_EQ(raised["info"], Json::Parse(R"({"gameId": 4, "targetCredit": 15000})"));
        EXPECT_EQ(raised["progressExtraData"], Json::Parse(R"({"betLimit": 12000})"));
    });
}

TEST_F(MissionsTest, AChallengeWaitsForItsClaimAndPaysOnce) {
    // Days are counted in a time zone, so it is held at UTC, where the fixture's clock starts
    // exactly at the beginning of a day.
    const HeldTimeZone utc("UTC0");
    // Two missions of four are too few, and three are enough, as the next round shows.
    Finish(2);
    EXPECT_FALSE(GetDaily().done);
    EXPECT_THROW(Claim(ChallengeType::DAILY), Refusal);
    EXPECT_THROW(Claim(ChallengeType::UNKNOWN), Refusal);
    now += DAY;
    EXPECT_EQ(GetDaily().challengeProgress, 0) << "what wasn't done is gone with its day";

    Finish(3);
    // A finished challenge outlives its day, unlike the unfinished one above, and can be claimed
    // three days later.
    now += 3 * DAY;
    EXPECT_TRUE(GetDaily().done);
    const ChallengeInfoV1 next = *Claim(ChallengeType::DAILY).nextChallengeInfo;
    EXPECT_EQ(next.startTimestamp, now) << "the player has missed days enough";
    EXPECT_THROW(Claim(ChallengeType::DAILY), Refusal);

    // This time it is claimed on the day it was done, so the next one begins only tomorrow.
    Finish(3);
    EXPECT_EQ(Claim(ChallengeType::DAILY).nextChallengeInfo->startTimestamp, now + DAY);
    // All four missions would be met by the turn, but it comes before the challenge's start and so
    // doesn't count.
    Finish(4);
    EXPECT_FALSE(GetDaily().done) << "it has yet to begin";
}

TEST_F(MissionsTest, EachDayOfPlayCountsOnceFromTheFirstOn) {
    server.Amend("days", Json::Parse(R"({"events": [{"info": {"id": 1, "type": "MISSION_DEAL_GAME"}}]})"));
    // Does what counts a day of play, settling what has ended and then sharing a login response,
    // and returns the progress of the fifth mission. A second login on the same day must leave it
    // alone.
    const auto logIn = [this] {
        Visit([](Call& call) {
            SettleEnds(call);
            Feature::Share(call, LoginResponse());
        });
        const auto answer = Ask<MissionDealChallengeListResponse, MissionDealChallengeListRequest>(
            "/v0/mission_deal/list", {.challengeType = MissionDealChallengeType::GAME});
        return answer.challenge->missionList[4].progress;
    };
    EXPECT_EQ(logIn(), 1);
    EXPECT_EQ(logIn(), 1);
    now += DAY;
    EXPECT_EQ(logIn(), 2);
}

// Who bets more is asked for more and gets more, but pays no other price.
TEST_F(MissionsTest, CoinsGoAlongWithTheLevel) {
    server.Amend("days", Json::Parse(R"({"events": [{"info": {"id": 1, "type": "MISSION_DEAL_GAME"}},
                                                    {"info": {"id": 2, "type": "MISSION_DEAL_USD_SPEND"}}]})"));
    // Fixes the stake and the share of coin gifts from level 1 on, so the sums below don't depend
    // on the shipped tables for levels.
    server.Amend("levels",
                 Json::Parse(R"({"stakes": [[1, 1000]], "gifts": [{"kinds": ["coin"], "percent": [[1, 300]]}]})"));
    const auto ask = [this](MissionDealChallengeType type) {
        return Ask<MissionDealChallengeListResponse, MissionDealChallengeListRequest>("/v0/mission_deal/list",
                                                                                      {.challengeType = type})
            .challenge->missionList;
    };
    const auto coinsOf = [](const RewardInfo& reward) { return reward.value.As<RewardInfoValueCredit>()->credit; };
    const auto deal = ask(MissionDealChallengeType::GAME), shopping = ask(MissionDealChallengeType::USD_SPEND);
    // The count of 20 is no sum of coins and doesn't follow the level, while the reward beside it
    // does. The same goes for the 499 to be spent below.
    EXPECT_EQ(std::pair(deal[0].completeCount, coinsOf(deal[0].rewardList[0])), std::pair(20L, 2'400'000L));
    // This target is itself a sum of coins, so it rises along with the stake.
    EXPECT_EQ(deal[1].completeCount, 5'000'000);
    EXPECT_EQ(std::pair(shopping[0].completeCount, coinsOf(shopping[0].rewardList[0])), std::pair(499L, 750'000L));

    // The challenge of a club is only for a member, so the player is put into club 1 by hand,
    // without joining by a request.
    Visit([](Call& call) {
        FindClub(call, call.player.me.clubId = 1)->myClubInfo = ClubMember{.authority = ClubAuthority::MEMBER};
    });
    const auto club = *Ask<ClubChallengeInfoResponse>("/v0/club/challenge/info").clubChallengeInfo;
    EXPECT_EQ(std::pair(club.missionList[0].completeCount, coinsOf(*club.missionList[0].reward)),
              std::pair(60L, 40'000L));
    EXPECT_EQ(club.missionList[2].completeCount, 1'500'000);
    EXPECT_EQ(coinsOf(*club.totalReward), 1'400'000);
}

}
