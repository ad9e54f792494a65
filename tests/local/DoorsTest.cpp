/*
 * Checks what is closed to a player and what opens it: his level, gifts, purchases, a loan, the
 * lounge or having played before. The tests change his state inside a Visit and then send the
 * client's requests, comparing the error, the list or the coins that come back. What a list shows
 * and what a request allows are checked apart, since the two have to agree. Where something runs
 * out with time, the test moves the clock itself.
 */
#include "local/features/Doors.h"

#include "local/PlayerFixture.h"
#include "local/features/Levels.h"
#include "local/features/account/Login.h"
#include "local/features/games/EarlyAccess.h"
#include "local/features/games/Slots.h"
#include "local/features/metagames/VipLounge.h"
#include "local/features/shop/Bucks.h"
#include "local/features/shop/Purchases.h"
#include "wire/messages/Bonus.h"
#include "wire/messages/Lobby.h"
#include "wire/messages/Shop.h"

namespace Korvane::Local {

// The numbers are those that players get.
struct DoorsTest : PlayerFixture {
    // Promotions are off, so that the coins of two purchases differ by the level alone.
    DoorsTest() : PlayerFixture(20'000 * DAY, true) { server.Amend("promotions", Json::Parse(R"({"isOn": false})")); }

    void Rise(int level) {
        Visit([&](Call& call) { SetLevel(call, level); });
    }
    LoginResponse LogIn() { return Ask<LoginResponse>(LOGIN_PATH, LoginRequest()); }
    // Counts what the lobby shows as open, which says nothing yet about whether Enter succeeds.
    size_t CountOpenMachines() {
        const auto lobby = Ask<LobbyResponseV8>("/v8/main/lobby", LobbyRequest());
        return std::ranges::count(lobby.gameInfoList, GameUnlockStatus::UNLOCKED, &GameInfo::unlockStatus);
    }
    // Hands back the error instead of throwing. The game is named inside the JSON text, while
    // early access is a field of the request beside it.
    Error Enter(int gameId, bool isEarlyAccess = false) {
        return Try("/v4/room/enter/random",
                   RoomEnterRandomRequestV4{.contents = fmt::format(R"({{"game_id": {}}})", gameId),
                                            .isEarlyAccess = isEarlyAccess});
    }
    // An ordinary bet on game 1, not one from a gift, which needs isGameSpin. The tests enter the
    // game before they call it.
    Error Bet(int64_t bet) {
        return Try("/v3/slot/spin", SlotSpinRequestV2{.contents = fmt::format(R"({{"bet": {}}})", bet), .gameId = 1});
    }
    // Measures by the change of the balance, so whatever take spends would be subtracted too.
    int64_t Earn(const std::function<void()>& take) {
        const int64_t before = Me().credit;
        take();
        return Me().credit - before;
    }

    static constexpr int LAST_MACHINE = 83;  // aurora
};

TEST_F(DoorsTest, MachinesAndFeaturesOpenLevelByLevel) {
    LogIn();
    EXPECT_EQ(CountOpenMachines(), 12);
    EXPECT_EQ(Enter(LAST_MACHINE), Error::FEATURE_NOT_UNLOCKED_ERROR);
    EXPECT_GE(LogIn().lockedFeatureList.size(), 6);
    // Level 36 has to open every machine of the catalogue and every feature, so adding one with a
    // higher level breaks this test.
    Rise(36);
    size_t all = 0;
    Visit([&](Call& call) { all = call.catalogue.GetMachines().size(); });
    EXPECT_EQ(CountOpenMachines(), all);
    EXPECT_TRUE(LogIn().lockedFeatureList.empty());
}

TEST_F(DoorsTest, GiftsOpenTheirMachine) {
    Visit([](Call& call) { GiveFreeSpins(call, FreeSpin::Game, LAST_MACHINE, 200, 1); });
    EXPECT_EQ(Enter(LAST_MACHINE), Error::OK);
    constexpr int LENT_MACHINE = LAST_MACHINE - 1;
    Visit([](Call& call) {
        LendGame(call, LENT_MACHINE);
        GiveFreeSpins(call, FreeSpin::Game, LENT_MACHINE, 200, 1);
        // The count is returned by reference, and setting it to 0 stands for having played the one
        // spin. Neither the used gift nor the loan then opens the machine to an ordinary entry.
        FreeSpinsLeft(call, FreeSpin::Game, LENT_MACHINE, 200) = 0;
    });
    EXPECT_EQ(Enter(LENT_MACHINE), Error::FEATURE_NOT_UNLOCKED_ERROR);
    Visit([](Call& call) { GiveFreeSpins(call, FreeSpin::Bought, LENT_MACHINE, 200, 1); });
    EXPECT_EQ(Enter(LENT_MACHINE), Error::OK);
}

TEST_F(DoorsTest, WhoHasPlayedBeforeThereWereAnyLosesNone) {
    // Only the count of logins changes and the level stays, so earlier logins alone must open the
    // doors.
    Visit([](Call& call) { call.player.me.loginCount = 5; });
    EXPECT_TRUE(LogIn().lockedFeatureList.empty());
    EXPECT_GT(CountOpenMachines(), 50);
    EXPECT_EQ(Enter(LAST_MACHINE), Error::OK);
}

TEST_F(DoorsTest, BetsGoByTheLevelAndTheLounge) {
    ASSERT_EQ(Enter(1), Error::OK);
    EXPECT_EQ(Bet(4000), Error::OK);
    EXPECT_EQ(Bet(10'000), Error::FEATURE_NOT_UNLOCKED_ERROR);
    // The gift covers just its own bet, and only in a spin that is marked as a game spin.
    Visit([](Call& call) { ++FreeSpinsLeft(call, FreeSpin::Game, 1, 10'000); });
    EXPECT_EQ(Try("/v3/slot/spin", SlotSpinRequestV2{.contents = R"({"bet": 10000})", .gameId = 1, .isGameSpin = true}),
              Error::OK)
        << "what was given";
    // With 2 here a bet of 20,000 is open and 50,000 still closed, though the level is the same.
    Visit([](Call& call) { call.player.Number("vipLounge/higherBets") = 2; });
    EXPECT_EQ(Bet(20'000), Error::OK);
    EXPECT_EQ(Bet(50'000), Error::FEATURE_NOT_UNLOCKED_ERROR);
}

TEST_F(DoorsTest, FreeSpinsCanBePlayedAtBetsThatNoLevelOpens) {
    constexpr int64_t BEYOND = 50'000'000;
    Rise(200);
    // Takes the last bet of the list, so it counts on the list ascending.
    const auto getHighestBet = [this] {
        return Ask<RoomEnterResponseV4>("/v4/room/enter/random",
                                        RoomEnterRandomRequestV4{.contents = R"({"game_id": 1})"})
            .betList.back();
    };
    EXPECT_LT(getHighestBet(), BEYOND);
    // The gift puts its bet into the list, yet an ordinary spin at it stays refused. Once the
    // single free spin is played, the bet is gone from the list again.
    Visit([](Call& call) { GiveFreeSpins(call, FreeSpin::Game, 1, BEYOND, 1); });
    EXPECT_EQ(getHighestBet(), BEYOND);
    EXPECT_EQ(Bet(BEYOND), Error::FEATURE_NOT_UNLOCKED_ERROR);
    EXPECT_EQ(
        Try("/v3/slot/spin", SlotSpinRequestV2{.contents = R"({"bet": 50000000})", .gameId = 1, .isGameSpin = true}),
        Error::OK);
    EXPECT_LT(getHighestBet(), BEYOND);
}

TEST_F(DoorsTest, WhatIsSoldAndGivenGrowsWithTheLevel) {
    const auto buy = [this](int productId) {
        return Earn([&] { Visit([&](Call& call) { GiveProduct(call, {.productId = productId}); }); });
    };
    // Each call moves the clock on by a day first, so that the bonus is ready.
    const auto collect = [this] {
        now += DAY;
        return Earn([&] { Ask<TimeBonusCollectResponse>("/v0/main/time_bonus/collect", TimeBonusCollectRequest()); });
    };
    // Both are taken before the level rises, as the base for the comparison.
    const int64_t pack = buy(100), bonus = collect();
    Rise(25);
    // The table gives a percentage for the level: with a coin value of 250, a pack of 1,000 would
    // become 1,000 * 250 / 100 = 2,500.
    const auto sections = LogIn().values->level->LEVEL_MULTIPLIER_NEW_NUMERATOR_TABLE;
    const auto section = std::ranges::find(sections, 25, &LevelMultiplierNewNumeratorInfo::level);
    ASSERT_NE(section, sections.end());
    EXPECT_GT(section->coin, 200);
    EXPECT_EQ(buy(100), pack * section->coin / 100) << "as the client multiplies what it shows";
    // The time bonus only has this lower bound, while the pack must match exactly.
    EXPECT_GE(collect(), bonus * section->coin / 100);
}

TEST_F(DoorsTest, MembersPlayTheNextMachinesBeforeTheirLevel) {
    Rise(12);
    const auto getEarly = [this] { return Ask<LobbyResponseV8>("/v8/main/lobby", LobbyRequest()).vipSlotList; };
    const MessageList<Slot> early = getEarly();
    ASSERT_EQ(early.size(), 2);
    EXPECT_EQ(Enter(early[0].gameId, true), Error::FEATURE_NOT_UNLOCKED_ERROR);
    Visit([](Call& call) { GiveProduct(call, {.productId = 15109}); });
    EXPECT_EQ(Enter(early[0].gameId, true), Error::OK);
    EXPECT_EQ(Enter(LAST_MACHINE, true), Error::FEATURE_NOT_UNLOCKED_ERROR);
    // The product lasts 14 days: one step before their end he still gets in, and at exactly 14
    // days he is refused.
    now += 14 * DAY - 1;
    EXPECT_EQ(Enter(early[0].gameId, true), Error::OK) << "his last day is a whole one";
    ++now;
    EXPECT_EQ(Enter(early[0].gameId, true), Error::FEATURE_NOT_UNLOCKED_ERROR);
    // Opening the first machine for good takes it off the list, and the second moves up to its
    // place.
    Visit([&](Call& call) { UnlockGame(call, early[0].gameId); });
    EXPECT_EQ(getEarly()[0].gameId, early[1].gameId) << "he needs no early access to what he has opened";
}

}
