/*
 * Sends requests that ask for more than the player is due, such as a second rating, invented
 * likes, a huge extra bet or strangers as friends, and checks that nothing is paid for them. Each
 * test also makes the honest request, so that a server refusing everything would fail as well.
 */
#include "local/PlayerFixture.h"
#include "local/features/account/Login.h"
#include "local/features/games/Slots.h"
#include "wire/messages/Account.h"
#include "wire/messages/Play.h"
#include "wire/messages/Social.h"

namespace Korvane::Local {

// What a client of one's own making may say, and gets nothing for.
struct FromNothingTest : PlayerFixture {
    void LogIn(const LoginRequest& request) { Ask<LoginResponse>(LOGIN_PATH, request); }
};

TEST_F(FromNothingTest, ARatingPaysOnceAndALikeOnlyForNews) {
    LogIn({.clientNumberVersion = 0});
    const auto rate = [this] { return Ask<RateResponse>("/v0/main/rate", RateRequest{.rating = 5}).earnCredit; };
    EXPECT_GT(rate(), 0);
    EXPECT_EQ(rate(), 0);

    const auto like = [this](int id, const char* type) {
        return Ask<UserKudoResponse>("/v0/user/kudo", UserKudoRequest{.kudoId = id, .kudoType = type}).earnRp;
    };
    EXPECT_EQ(like(7, "made up"), 0);
    // A like pays for a kudo that the server has counted. With the count at 7, number 7 exists and
    // pays, where before the same number brought nothing.
    Visit([](Call& call) { call.player.Number("kudos/count") = 7; });
    EXPECT_GT(like(7, "kudo_jackpot"), 0);
    EXPECT_EQ(like(7, "made up"), 0);
}

TEST_F(FromNothingTest, AFreeSpinCountsForWhatItIsWorth) {
    Ask<RoomEnterResponseV4>("/v4/room/enter/random", RoomEnterRandomRequestV4{.contents = R"({"game_id": 1})"});
    Visit([](Call& call) {
        // One free spin at a bet of 1000 is all the player has. The extra bet of a billion must
        // not raise what the turn counts for.
        FreeSpinsLeft(call, FreeSpin::Game, 1, 1000) = 1;
        Ask<SlotSpinResponseV3>(
            call, "/v3/slot/spin",
            SlotSpinRequestV2{
                .contents = R"({"bet": 1000, "extra_bet": 1000000000})", .gameId = 1, .isGameSpin = true});
        EXPECT_EQ(call.turn.bet, 1000);
    });
}

TEST_F(FromNothingTest, OnlyFriendsWhomTheServerNamesPayAndOnce) {
    const auto befriend = [this](const char* userId) {
        return Try("/v0/friend/add_encourage_list", FriendAddEncourageListRequest{.targetUserIdList = {userId}});
    };
    const int64_t coins = Me().credit;
    // The first refusal must leave the coins alone. The last comes after a friend has been paid
    // for, so it shows that the reward isn't given twice.
    EXPECT_NE(befriend("resident-hugo"), Error::OK);
    EXPECT_EQ(Me().credit, coins);
    EXPECT_EQ(befriend("resident-dev"), Error::OK);
    EXPECT_GT(Me().credit, coins);
    EXPECT_NE(befriend("resident-emi"), Error::OK);
}

TEST_F(FromNothingTest, OnlyWhoKnowsThePlayerIsRemindedAndOnceADay) {
    const auto remind = [this] {
        return Try("/v0/user/nudge", UserInfoSimpleRequest{.targetUserId = "resident-farid"});
    };
    EXPECT_EQ(remind(), Error::TARGET_NOT_FRIEND_ERROR);
    Try("/v0/friend/add", FriendAddRequest{.targetUserId = "resident-farid"});
    EXPECT_EQ(remind(), Error::OK);
    EXPECT_EQ(remind(), Error::COOLTIME_NOT_YET_ERROR);
    // A whole day later the wait is over, and the same friend can be reminded again.
    now += DAY;
    EXPECT_EQ(remind(), Error::OK);
}

}
