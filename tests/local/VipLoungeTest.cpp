/*
 * Checks the lounge's gauge, badges, benefits and jackpot wheel by counting spins straight into
 * the player and moving the clock by hand. Qualifying spins fill the gauge, a full gauge becomes a
 * badge, and with two badges further points go to an excess that raises the wheel's prize. The
 * second badge also sets the time from which the wheel can be spun, so the tests of the wheel
 * first play at least ten spins and then let an hour pass. A win of the wheel is owed until it is
 * collected or the lobby turns it into a letter.
 */
#include "local/features/metagames/VipLounge.h"

#include <gtest/gtest.h>

#include "local/PlayerFixture.h"
#include "local/features/Inbox.h"
#include "local/features/Missions.h"
#include "local/features/Turns.h"
#include "wire/messages/Lobby.h"
#include "wire/messages/Play.h"
#include "wire/messages/Session.h"

namespace Korvane::Local {

// A gauge of 100 points, 40 of which come with each second spin of 2000 coins or more.
struct VipLoungeTest : PlayerFixture {
    static constexpr int64_t SECOND = 1000;  // each request comes a little later than the one before

    VipLoungeTest() {
        server.Amend("vip_lounge",
                     Json::Parse(R"({"gauge": 100, "coinsPerPoint": 1000, "answers": {"LoginResponse": {"values": {
            "misc": {"VIP_LOUNGE_MISC": {"CUMULATIVE_SPIN_MAX": 2, "CHALLENGE_VALUES": {"QUALIFIED_SPINS": 40}}}}}}})"));
        Visit([](Call& call) { call.player.me.level = 5; });
    }

    // Counts the turns without any spin request, so neither credit nor luck plays a part. With 0
    // spins it only reads how the lounge stands at the present moment.
    VipLoungeInfo Play(int spins, int64_t bet = 2000) {
        VipLoungeInfo info;
        Visit([&](Call& call) {
            for (int i = 0; i < spins; ++i) {
                call.turn = {.gameId = 1, .bet = bet};
                CountPlay(call);
            }
            info = DescribeLounge(call);
        });
        return info;
    }
    auto Spin() {
        return Ask<LoungeJackpotSpinResponse, LoungeJackpotSpinRequest>("/v0/vip_lounge/lounge_jackpot/spin");
    }
    auto Collect() { return Ask<LoungeJackpotCollectResponse>("/v0/vip_lounge/lounge_jackpot/collect"); }
    int64_t Coins() { return Me().credit; }
};

TEST_F(VipLoungeTest, PointsBringBadgesThatEndOneAfterTheOther) {
    EXPECT_EQ(Play(10, 1999).loungePoint, 0);
    // Two pairs of spins make 80 points, and the fifth spin waits for its partner. The next one
    // completes the third pair: 120 points are one badge and 20 left over.
    EXPECT_EQ(Play(5).loungePoint, 80);
    VipLoungeInfo info = Play(1);
    EXPECT_EQ(info.badgeCount, 1);
    EXPECT_EQ(info.loungePoint, 20);
    EXPECT_NEAR(info.benefitEndTimestamp, now + DAY, SECOND);
    EXPECT_EQ(info.loungeJackpotActivateTimestamp, 0);

    now += HOUR;
    // Two more pairs bring the 20 points to exactly 100, so the second badge leaves no excess.
    // Only the pair after that goes there.
    info = Play(4);
    EXPECT_EQ(info.badgeCount, 2);
    EXPECT_EQ(info.excessLoungePoint, 0);
    EXPECT_NEAR(info.loungeJackpotActivateTimestamp, now + HOUR, SECOND);
    EXPECT_EQ(Play(2).excessLoungePoint, 40);
    // One second past the end of the first badge. The second one runs for a whole day from that
    // end and not from when it was earned, an hour into the first.
    now += DAY - HOUR + SECOND;
    EXPECT_EQ(Play(0).badgeCount, 1);
    now += DAY + SECOND;
    EXPECT_EQ(Play(0).badgeCount, 0);
}

TEST_F(VipLoungeTest, BenefitsLastAsLongAsABadge) {
    const auto getCoins = [this] {
        int64_t coins = 0;
        Visit([&](Call& call) { coins = WithLounge(call, 1000, &VipLoungeBenefitInfo::LOBBY_BONUS); });
        return coins;
    };
    EXPECT_EQ(getCoins(), 1000);
    Play(6);
    // A badge adds half: 1000 coins become 1500.
    EXPECT_EQ(getCoins(), 1500);
    now += DAY + SECOND;
    EXPECT_EQ(getCoins(), 1000);
}

TEST_F(VipLoungeTest, TheClientsBetsStayUntilItIsToldOtherwise) {
    Play(6);
    const auto countBetsAfter = [this]<class Response>(Response answer) {
        int64_t bets = 0;
        Visit([&](Call& call) {
            // Sharing lets the features fill in the answer, and with it may change the number of
            // bets that the server takes the client to know.
            Feature::Share(call, answer);
            bets = GetLoungeBets(call);
        });
        return bets;
    };
    EXPECT_EQ(countBetsAfter(LobbyResponseV8()), 2);
    now += DAY + SECOND;
    EXPECT_EQ(countBetsAfter(RoomEnterResponseV4()), 2) << "it says nothing of them";
    EXPECT_EQ(countBetsAfter(LobbyResponseV8()), 0);
}

TEST_F(VipLoungeTest, TheWheelPaysOnceWhatItShows) {
    // Six pairs are 240 points: 200 for two badges and 40 in excess. At 1000 coins for a point the
    // wheel's base is 40'000.
    Play(12);
    EXPECT_THROW(Spin(), Refusal) << "before its time";
    now += HOUR + SECOND;
    const auto spin = Spin();
    EXPECT_EQ(spin.usedExcessLoungePoint, 40);
    EXPECT_EQ(spin.loungeJackpotInfo->baseWinCredit, 40'000);
    EXPECT_GE(spin.winCredit, spin.loungeJackpotInfo->wheelPreset[spin.wheelIndex].minValue);
    EXPECT_THROW(Spin(), Refusal);

    const int64_t before = Coins();
    EXPECT_EQ(Collect().winCredit, spin.winCredit);
    EXPECT_EQ(Coins(), before + spin.winCredit);
    EXPECT_THROW(Collect(), Refusal);
}

TEST_F(VipLoungeTest, AWinThatIsntCollectedGoesToTheInbox) {
    Play(10);
    now += HOUR + SECOND;
    const int64_t won = Spin().winCredit;
    const auto enter = [this] {
        LobbyResponseV8 lobby;
        Visit([&](Call& call) { lobby = Feature::Share(call, LobbyResponseV8()); });
        return lobby;
    };
    const LobbyResponseV8 lobby = enter();
    EXPECT_TRUE(lobby.loungeJackpotCompensation);
    bool isSent = false;
    Visit([&](Call& call) {
        // Looks for a letter with exactly the coins that were won, as other letters may lie in the
        // inbox too.
        for (const InboxInfoV1& item : GetInbox(call))
            if (const auto* const letter = item.extraData.As<InboxExtraDataReward>())
                if (const auto* const coins = letter->reward->value.As<RewardInfoValueCredit>())
                    isSent |= coins->credit == won;
    });
    EXPECT_TRUE(isSent);
    EXPECT_THROW(Collect(), Refusal);
    EXPECT_FALSE(enter().loungeJackpotCompensation);
}

TEST_F(VipLoungeTest, AmountsStopAtTheLargestNumber) {
    constexpr int64_t MOST = std::numeric_limits<int64_t>::max();
    Play(10);
    // Set only after both badges are there, because points go to the excess from then on. The next
    // pair would bring it 39 past the largest number, and the base multiplies it by 1000 once
    // more. A sum that wrapped round would be negative and fail the checks below.
    Visit([&](Call& call) { call.player.Number("vipLounge/excess") = MOST - 1; });
    EXPECT_EQ(Play(2).excessLoungePoint, MOST);
    now += HOUR + SECOND;
    const auto spin = Spin();
    EXPECT_EQ(spin.loungeJackpotInfo->baseWinCredit, MOST);
    EXPECT_GT(spin.winCredit, MOST / 10);
    Collect();
    EXPECT_GE(Coins(), spin.winCredit);
}

}
