/*
 * Plays the boss raid and its deal through their request paths, and checks hits, rounds, the
 * club's feed and what is paid. The tests work inside a Visit, whose Call gives access to the
 * player. There they set energy, health or the next results of the wheel, spin, and read the
 * answers, so that the expected sums can be worked out. Moving the clock between visits lets the
 * other members play on.
 */
#include <gtest/gtest.h>

#include "local/CompetitionFixture.h"
#include "local/features/Inbox.h"
#include "local/features/Rewards.h"
#include "wire/enums/Event.h"

namespace Korvane::Local {

namespace {

struct BossRaidTest : CompetitionFixture {
    BossRaidTest() { Run(EventInfoType::BOSS_RAIDERS); }

    auto Enter(Call& call) {
        return Ask<DidaRuvevozEnterResponseV1>(call, "/v1/boss_raiders/enter",
                                               DidaRuvevozEnterRequest{.eventId = eventId});
    }
    auto Spin(Call& call, int64_t numerator = 100) {
        return Ask<DidaRuvevozSpinResponseV1>(
            call, "/v1/boss_raiders/spin",
            DidaRuvevozSpinRequest{.eventId = eventId, .maxBetMultiplyNumerator = numerator});
    }
    static auto SpinDeal(Call& call, const char* uuid) {
        return Ask<DidaRuvevozDealSpinResponse>(call, "/v0/boss_raiders_deal/spin",
                                                DidaRuvevozDealSpinRequest{.dealUuid = uuid});
    }
    // Gives a reference into the player's own state, so an assignment changes what the next spin
    // reads.
    static int64_t& Number(Call& call, const char* name) {
        return call.player.Number(std::string("boss_raid/") + name);
    }
    static size_t CountFallen(Call& call) {
        return Those(GetClubFeed(call, *FindMyClub(call)),
                     [](const ClubFeed& entry) { return entry.type == ClubFeedType::BOSS_RAIDERS_ROUND_COMPLETE; })
            .size();
    }
};

// Results of the wheel. A WEAK hit takes 30 at a numerator of 300, and the EPIC one adds 500 to
// the score at 200.
constexpr int EPIC = 0, WEAK = 1;

}

TEST_F(BossRaidTest, OneBossAfterTheOtherFalls) {
    Visit([this](Call& call) {
        const auto entered = Enter(call);
        EXPECT_EQ(entered.roundBalanceInfo->round, 1);
        const int hp = entered.roundBossInfo->hp;
        Number(call, "energy") = 300;
        call.player.Document("boss_raid/next") = Json::Parse(fmt::format("[{}, {}, {}]", WEAK, EPIC, WEAK));
        const auto weak = Spin(call, 300).wheelResultInfo->info;
        EXPECT_EQ(weak.As<DidaRuvevozAttackWheelResultInfo>()->attack, 30);
        EXPECT_EQ(weak.As<DidaRuvevozAttackWheelResultInfo>()->hp, hp - 30);
        const auto epic = Spin(call, 200).wheelResultInfo->info;
        const auto& fall = *epic.As<DidaRuvevozAttackWheelResultInfo>();
        EXPECT_EQ(fall.hp, 0);
        EXPECT_EQ(fall.nextRoundBalanceInfo->round, 2);
        EXPECT_EQ(fall.nextRoundBossInfo->hp, fall.nextRoundBalanceInfo->hp);
        EXPECT_EQ(CountFallen(call), 1u);
        // A fall is reported to a player who missed it, and this one dealt it himself.
        EXPECT_EQ(Enter(call).updatedTotalCompletedRound, 0) << "he was there";
        EXPECT_EQ(Number(call, "score"), 530);
        // A spin costs a tenth of its numerator: 300 less 30 and 20.
        EXPECT_EQ(Number(call, "energy"), 250);
    });
    now += 12 * HOUR;
    Visit([this](Call& call) {
        const auto later = Enter(call);
        EXPECT_GT(later.updatedTotalCompletedRound, 0) << "the others have hit on";
        // The counts go together: with three more fallen, the feed has four entries and the round
        // is 5.
        EXPECT_EQ(CountFallen(call), 1u + later.updatedTotalCompletedRound);
        EXPECT_EQ(later.roundBalanceInfo->round, 2 + later.updatedTotalCompletedRound);
    });
    // A day and a minute after the first visit a new event starts. Entering it begins at round 1
    // and leaves the old one's result.
    now += 12 * HOUR + MINUTE;
    Run(EventInfoType::BOSS_RAIDERS);
    Visit([this](Call& call) {
        EXPECT_EQ(Enter(call).roundBalanceInfo->round, 1);
        const auto& result = call.player.Kept<DidaRuvevozRewardPopupInfo>("boss_raid/result");
        EXPECT_GT(result.gem, 0);
        // The player himself dealt 530, so the sum has to include the hits of others.
        EXPECT_GT(result.totalAttack, 530);
    });
}

TEST_F(BossRaidTest, TheWheelStopsAsOftenAsItSays) {
    Visit([this](Call& call) {
        Enter(call);
        ExpectChances(call.catalogue["boss_raid"]["chances"], [&] {
            // Energy for one spin and fresh health are set each time, so that neither runs out
            // over many spins.
            Number(call, "energy") = 10;
            Number(call, "hp") = 1000;
            return Spin(call).wheelResultIndex;
        });
    });
}

TEST_F(BossRaidTest, ADealIsPaidHitByHitAndReturnsUntilItIsFinished) {
    Visit([](Call& call) {
        Grant(call, Json::Parse(R"({"BOSS_RAIDERS_DEAL": {"themeId": 1, "dealCount": 1, "spinPerDeal": 3}})"));
        EXPECT_EQ(GetInbox(call).size(), 1u);
        // Looks the letter up again at each call, as the deal comes back to the inbox after an
        // interruption. It takes the first one found, so there has to be one.
        const auto accept = [&] {
            const auto deals = Those(
                GetInbox(call), [](const InboxInfoV1& item) { return item.type == InboxTypes::BOSS_RAIDERS_DEAL; });
            const auto answer =
                Ask<InboxAcceptResponse>(call, "/v1/inbox/accept", InboxAcceptRequestV1{.inboxId = deals[0].id});
            return *answer.inboxResult.As<InboxResultDidaRuvevozDeal>();
        };
        EXPECT_EQ(accept().dealUuid, "1");
        EXPECT_EQ(ErrorOf([&] { SpinDeal(call, "2"); }), Error::BOSS_RAIDERS_DEAL_UUID_MISMATCH_ERROR);
        EXPECT_EQ(ErrorOf([&] { SpinDeal(call, "1 "); }), Error::BOSS_RAIDERS_DEAL_UUID_MISMATCH_ERROR);

        const int64_t before = call.player.me.credit;
        call.player.Document("boss_deal/next") = Json::Parse("[6, 6, 1]");
        EXPECT_EQ(SpinDeal(call, "1").wheelResultInfo->info.As<DidaRuvevozDealAttackWheelResultInfo>()->earnCredit,
                  10000);
        EXPECT_EQ(call.player.me.credit, before + 10000);

        // Asking for the list puts the unfinished deal back, with two of its three spins left.
        Ask<InboxListResponseV1>(call, "/v1/inbox/list", SimpleRequest());  // he was killed
        EXPECT_EQ(accept().spinCount, 2);
        // 10000 for the hit and 5000 for the fall; with the last 1000 the three spins pay 26000.
        const auto fall = SpinDeal(call, "1").wheelResultInfo->info;
        EXPECT_EQ(fall.As<DidaRuvevozDealAttackWheelResultInfo>()->earnCredit, 15000) << "with the bonus for the boss";
        EXPECT_EQ(fall.As<DidaRuvevozDealAttackWheelResultInfo>()->nextRoundBossIndex, 1);
        const auto last = SpinDeal(call, "1");
        EXPECT_EQ(last.endInfo->totalEarnCredit, 26000);
        EXPECT_EQ(call.player.me.credit, before + 26000);
        EXPECT_EQ(ErrorOf([&] { SpinDeal(call, "1"); }), Error::BOSS_RAIDERS_DEAL_NOT_EXIST_ERROR);
        // The same request that brought the deal back must not do so once it is finished.
        const auto left = Ask<InboxListResponseV1>(call, "/v1/inbox/list", SimpleRequest());
        for (const InboxInfoV1& item : left.inboxList) EXPECT_NE(item.type, InboxTypes::BOSS_RAIDERS_DEAL);
    });
}

}
