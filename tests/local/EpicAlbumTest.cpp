/*
 * Plays big wins on slot machines and checks what becomes of them: the count and stars of each
 * machine, the picture that goes with a win, the album rewards paid in gems, and what the lobby,
 * the leaderboard and the profiles tell. The tests change the player's state directly through
 * Visit and then speak to the server by path, with Try where the error code matters and Ask where
 * the typed response does. Register plants a win before it asks for it to be counted, and Win and
 * Collect are the short forms that most of the tests build on.
 */
#include <fmt/core.h>
#include <gtest/gtest.h>

#include <set>

#include "local/PlayerFixture.h"
#include "local/features/Turns.h"
#include "local/features/account/Login.h"
#include "local/features/account/Pictures.h"
#include "local/features/games/Slots.h"
#include "local/features/social/Residents.h"
#include "wire/messages/Lobby.h"
#include "wire/messages/Notice.h"
#include "wire/messages/Play.h"
#include "wire/messages/Social.h"

namespace Korvane::Local {

// Two categories with names of their own, of which the first is full with its two machines.
struct EpicAlbumTest : PlayerFixture {
    EpicAlbumTest() {
        // The nulls have to go first: swapped, the second amendment would wipe the categories and
        // thresholds that the tests count on.
        server.Amend("epic_album", Json::Parse(R"({"categories": null, "winsForStars": null})"));
        // A machine earns its stars at 1, 2 and 4 wins, so category 1 with two machines ends at
        // six stars. At three stars a stage these are two stages, of which the first pays 5 gems
        // and the last 50.
        server.Amend("epic_album", Json::Parse(R"({"entryLimit": 2, "winsForStars": [1, 2, 4], "stageGems": 5,
                                                   "finalGems": 50, "categories": [[1, 2], [3]]})"));
    }

    Error Register(int game, int64_t win) {
        Visit([&](Call& call) {
            // The request below names neither a machine nor an amount, so the win has to stand in
            // the player's latest record before it is sent.
            call.player.Kept<WallOfEpicInfo>("boards/latest") = {.winCredit = win, .gameId = game, .betCredit = 100};
        });
        return Try("/v1/wall_of_epic/register", WallOfEpicRegisterRequestV1());
    }
    WallOfEpicInfo Win(int game, int64_t win) {
        EXPECT_EQ(Register(game, win), Error::OK);
        // Reads the answer that Register has just left in the fixture, so nothing else may be
        // asked in between.
        return *answer.As<WallOfEpicRegisterResponseV1>()->woeInfo;
    }
    Error Collect(int category, int stage) {
        return Try("/v0/epic_album/collect_reward",
                   EpicAlbumCollectRewardRequest{.category = category, .rewardStage = stage});
    }
    int64_t Gems() { return Me().gem; }
};

TEST_F(EpicAlbumTest, AMachineKeepsItsGreatestWinAndCountsThemAll) {
    EXPECT_EQ(Win(1, 9000).starCount, 1);
    // A smaller win leaves the record at 9000 but still counts: two wins make two stars, and the
    // third star waits for the fourth win.
    const WallOfEpicInfo second = Win(1, 7000);
    EXPECT_EQ(second.winCredit, 9000);
    EXPECT_EQ(second.starCount, 2);
    EXPECT_EQ(second.prevEpicWinCount, 2);
    EXPECT_EQ(second.nextRequiredEpicWinCount, 4);
    Win(1, 5000);
    // The fourth win brings the last star, and the fifth adds none.
    EXPECT_EQ(Win(1, 10'000).starCount, 3);
    EXPECT_EQ(Win(1, 5000).starCount, 3);
    EXPECT_EQ(Win(9, 8000).starCount, 1) << "a machine that no category names";
    // The 5000 just above was taken at the same bet, so the limit lies exactly between these two.
    EXPECT_EQ(Register(1, 4999), Error::INVALID_PARAM_FORMAT_ERROR) << "too small for the wall";
}

TEST_F(EpicAlbumTest, AWinCountsAlsoForWhoClosesTheGameOverIt) {
    Visit([](Call& call) {
        // The win is only played and counted here. The turn is then emptied without a register
        // request, as if the game had been closed over the win.
        call.turn = {.gameId = 1, .bet = 100, .win = 9000};
        CountPlay(call);
        call.turn = {};
    });
    // Two starts show that the win left behind is counted at one of them and not again at the
    // next.
    for (int starts = 0; starts < 2; ++starts) Ask<LoginResponse>(LOGIN_PATH, LoginRequest());
    const auto lobby = Ask<LobbyResponseV8>("/v8/main/lobby", LobbyRequest());
    ASSERT_EQ(lobby.woeInfoList.size(), 1u);
    EXPECT_EQ(lobby.woeInfoList[0].epicWinCount, 1);
}

TEST_F(EpicAlbumTest, AWinCountsAlsoForWhoClosesTheGameInItsBonus) {
    server.Amend("machines/golden", Json::Parse(R"({"features": null})"));
    // With a single feature and a single round, the wished round surely pays 90 times the bet: 90
    // x 1000 = 90'000. The checks below ask for at least that much, since the spin itself may win
    // something too.
    server.Amend("machines/golden", Json::Parse(R"({"features": [
        {"bonus_id": 7, "claim": true, "rounds": [{"weight": 1, "win": "90x", "result": {}}]}]})"));
    Visit([](Call& call) { WishRound(call, Json::Parse(R"({"feature": 0, "round": 0})")); });
    Try("/v4/room/enter/random", RoomEnterRandomRequestV4{.contents = R"({"game_id": 1})"});
    EXPECT_EQ(Try("/v3/slot/spin", SlotSpinRequestV2{.contents = R"({"bet": 1000})", .gameId = 1}), Error::OK);
    const auto begin = [this] {
        Ask<LoginResponse>(LOGIN_PATH, LoginRequest());
        return Ask<LobbyResponseV8>("/v8/main/lobby", LobbyRequest());
    };
    // The first start settles the bonus that was never played out, and its lobby is ignored. The
    // second must still list the machine just once.
    begin();
    const auto lobby = begin();
    ASSERT_EQ(lobby.woeInfoList.size(), 1u);
    EXPECT_GE(lobby.woeInfoList[0].winCredit, 90'000);
    const LeaderboardRequest today{.periodType = PeriodTypes::TYPE_DAILY, .sortType = SortTypes::TYPE_MAX_WIN};
    EXPECT_GE(Ask<LeaderboardResponse>("/v1/main/leaderboard", today).userValue, 90'000);
}

TEST_F(EpicAlbumTest, OnlyTheGreatestWinKeepsItsPicture) {
    const auto send = [&](int id, std::string picture) {
        return Try("/v0/wall_of_epic/upload_image",
                   WallOfEpicUploadImageRequest{.id = id, .screenshot = std::move(picture)});
    };
    // Without a win on the machine there is nothing a picture could belong to.
    EXPECT_EQ(send(1, "early"), Error::INVALID_PARAM_FORMAT_ERROR);
    Win(1, 9000);
    EXPECT_EQ(send(1, ""), Error::INVALID_PARAM_FORMAT_ERROR);
    ASSERT_EQ(send(1, "first"), Error::OK);
    const std::string first = answer.As<WallOfEpicUploadImageResponse>()->screenshotUrl;
    // The smaller win leaves the picture with the record of 9000, while the greater one takes its
    // place and starts without any.
    EXPECT_EQ(Win(1, 8000).screenshotUrl, first);
    EXPECT_EQ(Win(1, 10'000).screenshotUrl, "");
    ASSERT_EQ(send(1, "second"), Error::OK);
    EXPECT_NE(answer.As<WallOfEpicUploadImageResponse>()->screenshotUrl, first) << "or the old one would be seen";
    Visit([&](Call& call) {
        // The first address now yields the second picture too, as a machine keeps just one. Paths
        // that lead to no picture give an empty string instead of an error.
        EXPECT_EQ(GetPicture(call, first.substr(SERVER_URL.size())), "second");
        for (const char* const path : {"/picture/", "/picture/none/1", "/me", ""})
            EXPECT_EQ(GetPicture(call, path), "");
    });
}

TEST_F(EpicAlbumTest, EveryThreeStarsPayOnce) {
    const int64_t before = Gems();
    // Two errors are told apart. A stage that isn't the next one due is a wrong stage, whether it
    // was skipped or already paid; the right stage without enough stars is a refused collection.
    EXPECT_EQ(Collect(1, 1), Error::INVALID_EPIC_ALBUM_COLLECT_REWARD_ERROR);
    for (int i = 0; i < 4; ++i) Win(1, 5000);
    EXPECT_EQ(Collect(1, 2), Error::INVALID_REWARD_STAGE_ERROR);
    EXPECT_EQ(Collect(1, 1), Error::OK);
    EXPECT_EQ(Collect(1, 1), Error::INVALID_REWARD_STAGE_ERROR);
    EXPECT_EQ(Collect(1, 2), Error::INVALID_EPIC_ALBUM_COLLECT_REWARD_ERROR);
    EXPECT_EQ(Gems(), before + 5);
    // The second machine's three stars make six in the category, so stage 2 is due and pays 50 on
    // top of the 5.
    for (int i = 0; i < 4; ++i) Win(2, 5000);
    EXPECT_EQ(Collect(1, 2), Error::OK);
    EXPECT_EQ(Gems(), before + 55) << "the last stage of a full category";
    // Categories count from 1, so 0 and 3 lie just outside the two there are.
    for (const int category : {-1, 0, 3})
        EXPECT_EQ(Collect(category, 1), Error::INVALID_EPIC_ALBUM_COLLECT_REWARD_ERROR);
}

TEST_F(EpicAlbumTest, ProfilesKnowTheWinsThatShowWhileAMachineLoads) {
    const auto lobby = Ask<LobbyResponseV8>("/v8/main/lobby", LobbyRequest());
    ASSERT_FALSE(lobby.bigwinRankList.empty());
    const BigwinRankInfo& game = lobby.bigwinRankList[0];
    std::set<std::string> told;
    Visit([&](Call& call) {
        for (const UserProfile& each : GetEveryone(call)) {
            const auto profile = Ask<UserInfoProfileResponse>(call, "/v0/user/info/profile",
                                                              UserInfoSimpleRequest{.targetUserId = each.userId});
            for (const Record& record : profile.recordList)
                if (record.gameId == game.gameId) told.insert(fmt::format("{} {}", each.name, record.maxWin));
        }
    });
    std::set<std::string> winners;
    // Someone may be listed more than once for a game, while a profile holds one greatest win for
    // it, so only the first entry of each name is compared.
    for (const BigwinRankEntry& win : game.rankList)
        if (winners.insert(win.name).second)
            EXPECT_TRUE(told.contains(fmt::format("{} {}", win.name, win.bigwinCredit))) << win.name;
}

}
