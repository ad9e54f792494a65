/*
 * Plays video poker through the server's requests and checks what a hand leaves in the player's
 * credit, level, likes and records, and in two counters that a turn rule keeps for these tests. A
 * test wishes for the cards, deals, and then draws, doubles the win, or goes home with the hand
 * still open. The counters lie among the player's own numbers and are emptied by reading, so a
 * second reading shows only what came in between. Credit, level and the room are set up before a
 * test deals, as a deal needs all three.
 */
#include "local/PlayerFixture.h"
#include "local/features/Levels.h"
#include "local/features/Turns.h"
#include "local/features/games/Seat.h"
#include "wire/messages/Bonus.h"
#include "wire/messages/Lobby.h"
#include "wire/messages/Social.h"

namespace Korvane::Local {

namespace {

constexpr int POKER = 32;
constexpr int64_t BET = 20'000;

// What counts the player's bets and wins.
void Note(Call& call) {
    call.player.Number("tests/bets") += call.turn.bet;
    call.player.Number("tests/wins") += call.turn.win;
}
const TurnRule NOTED{Note};

struct VideoPokerTest : PlayerFixture {
    VideoPokerTest() {
        Visit([](Call& call) {
            call.player.me.credit = 1'000'000'000;
            call.player.me.level = 20;  // which opens every bet
        });
        Enter();
    }

    // A function of its own that returns nothing, because a failed ASSERT_EQ returns from where it
    // stands, which a constructor doesn't allow.
    void Enter() {
        ASSERT_EQ(Try("/v4/room/enter/random", RoomEnterRandomRequestV4{.contents = R"({"game_id": 32})"}), Error::OK);
    }
    void GoHome() { Ask<LobbyResponseV8>("/v8/main/lobby", LobbyRequest()); }

    VideoPokerDealResponseV3 Deal(std::string_view cards, int hands = 1, bool isFree = false) {
        Wish(cards);
        return Ask<VideoPokerDealResponseV3>(
            "/v3/video_poker/deal",
            VideoPokerDealRequestV2{.contents = fmt::format(R"({{"bet_per_hand": {}, "hand_count": {}}})", BET, hands),
                                    .gameId = POKER,
                                    .isGameDeal = isFree});
    }
    // With all cards held.
    void Draw() {
        ASSERT_EQ(
            Try("/v2/video_poker/draw",
                VideoPokerDrawRequestV2{.contents = R"({"helds": [true, true, true, true, true]})", .gameId = POKER}),
            Error::OK);
    }
    // Stakes the last win on red, which comes.
    void Double() {
        std::string ticket;
        Visit([&](Call& call) { ticket = OpenRound(call)["ticket"].Text(); });
        const std::string staked = fmt::format(R"({{"ticket_id": "{}"}})", ticket);
        ASSERT_EQ(Try("/v2/gamble/start", GambleStartRequestV2{.contents = staked}), Error::OK);
        // The wish is made between the start and the deal, so that it is the gamble's card that it
        // settles.
        Wish("[1]");
        ASSERT_EQ(Try("/v2/gamble/deal", GambleDealRequestV2{.contents = R"({"selected_index": 1})"}), Error::OK);
        ASSERT_EQ(Try("/v2/gamble/take", GambleTakeRequest{.contents = "{}"}), Error::OK);
    }

    int64_t Counted(const char* what) {
        int64_t count = 0;
        Visit([&](Call& call) { count = std::exchange(call.player.Number(std::string("tests/") + what), 0); });
        return count;
    }

private:
    void Wish(std::string_view cards) {
        Visit([&](Call& call) { WishRound(call, Json::Object{{"cards", Json::Parse(cards)}}, POKER); });
    }
};

constexpr const char *ROYAL_FLUSH = "[0, 36, 40, 44, 48]", *TWO_PAIRS = "[40, 41, 16, 17, 28]";

}

TEST_F(VideoPokerTest, AHandThatIsLeftUndrawnCountsAsAWin) {
    Deal(ROYAL_FLUSH);
    // Read after the deal, so that the stake doesn't come into the difference. The least that is
    // paid is 1050 * 20'000 = 21'000'000.
    const int64_t before = Me().credit;
    const int likes = Me().like;
    GoHome();
    const int64_t paid = Me().credit - before;
    EXPECT_GE(paid, 1050 * BET);
    EXPECT_EQ(Counted("wins"), paid);
    EXPECT_GT(Me().like, likes);
    const auto profile =
        Ask<UserInfoProfileResponse>("/v0/user/info/profile", UserInfoSimpleRequest{.targetUserId = Me().userId});
    ASSERT_FALSE(profile.recordList.empty());
    EXPECT_EQ(std::pair(profile.recordList[0].gameId, profile.recordList[0].maxWin), std::pair(POKER, paid));
}

TEST_F(VideoPokerTest, FreeHandsCountAsWhatTheyWouldCost) {
    Visit([](Call& call) { GiveFreeSpins(call, FreeSpin::Game, POKER, BET, 1); });
    const int64_t before = Me().credit;
    Deal(TWO_PAIRS, 5, true);
    EXPECT_EQ(Me().credit, before);
    // 100'000 coins are counted though the credit stood still. The paid deal then counts 100'000
    // and not 200'000, since this reading has emptied the counter.
    EXPECT_EQ(Counted("bets"), 5 * BET);
    Deal(TWO_PAIRS, 5);
    EXPECT_EQ(Counted("bets"), 5 * BET);
}

TEST_F(VideoPokerTest, ADoubledWinCountsOnceMoreAndItsLevelBringsAGift) {
    // The order matters: the gifts are first set to null and then to the one gift of this test.
    // The other way round, null would be what remains.
    server.Amend("mystery_gifts", Json::Parse(R"({"everyLevels": 5, "gifts": null})"));
    server.Amend("mystery_gifts", Json::Parse(R"({"gifts": [{"gems": 5}]})"));
    Visit([](Call& call) {
        SetLevel(call, 24);
        // One more than the stake of a single hand. The level that follows is 25, a multiple of
        // the 5 in everyLevels.
        call.player.me.requiredExp = BET + 1;
    });
    Deal(TWO_PAIRS);
    Draw();
    EXPECT_EQ(Counted("wins"), 2 * BET);
    Double();
    // Two pairs pay 40'000, and doubling makes 80'000 of them. Only the 40'000 that are new count
    // here.
    EXPECT_EQ(Counted("wins"), 2 * BET);
    EXPECT_EQ(Me().level, 25);
    GoHome();
    Enter();
    const auto next = Deal(TWO_PAIRS);
    ASSERT_TRUE(next.mysteryGiftInfo);
    EXPECT_EQ(next.mysteryGiftInfo->level, 25);
    EXPECT_FALSE(Deal(TWO_PAIRS).mysteryGiftInfo) << "once";
}

}
