/*
 * Moves the player's clock ahead, back and across time zones, and checks that gifts, daily rewards
 * and seasons neither pay twice nor stay locked. Start sets now, logs in and opens the lobby, so a
 * test reads as a series of starts at chosen moments, and the requests after a start happen at its
 * moment. The player is kept from one start to the next, which is how a start in the past meets
 * what one in the future has left behind.
 */
#include "HeldTimeZone.h"
#include "local/PlayerFixture.h"
#include "local/features/Levels.h"
#include "local/features/Rewards.h"
#include "local/features/account/Login.h"
#include "local/features/club/Clubs.h"
#include "local/features/shop/Bucks.h"
#include "wire/messages/Bonus.h"
#include "wire/messages/Event.h"
#include "wire/messages/Inbox.h"
#include "wire/messages/Lobby.h"
#include "wire/messages/Lounge.h"
#include "wire/messages/Play.h"
#include "wire/messages/Season.h"
#include "wire/messages/Shop.h"

namespace Korvane::Local {

// A machine whose clock was ahead for one start of the game.
struct ClockTest : PlayerFixture {
    ClockTest() {
        Visit([](Call& call) { SetLevel(call, 30); });
    }

    LoginResponse Start(int64_t moment) {
        now = moment;
        LoginResponse login = Ask<LoginResponse>(LOGIN_PATH, LoginRequest());
        Ask<LobbyResponseV8>("/v8/main/lobby", LobbyRequest());
        return login;
    }

    void Buy(int productId) {
        PurchaseCreateProgressRequest request{.productId = productId};
        // The order needs the id of the mission deal that the player has now, so it is read from
        // his state first. It goes along with whatever product is bought.
        Visit([&](Call& call) {
            request.missionDealEventId = call.player.Kept<MissionDealChallenge>("missionDeals/GAME").eventId;
        });
        const auto order = Ask<PurchaseCreateProgressResponse>("/v0/purchase/create_progress", request);
        // The payment refers to the order by the id that the order's answer gave. It is made in
        // bucks, so the player must have enough of them before Buy is called.
        const PurchaseCompleteRequestV2 payment{.purchaseProgressId = order.purchaseProgressId, .useBucks = true};
        EXPECT_EQ(Try("/v2/purchase/complete", payment), Error::OK);
    }

    // As the version before has left its seasons.
    static void ForgetEnds(Call& call) {
        for (const char* const season : {"seasonPass/common", "seasonPass/always", "missionDeals/GAME",
                                         "missionDeals/season", "dreamBuilding", "collectingGame"})
            call.player.Number(std::string(season) + "/end") = 0;
    }

    // Both are fixed when the fixture is made, and setting now later doesn't move them.
    const int64_t today = now, ahead = now + 400 * DAY;
};

TEST_F(ClockTest, WhatWasTakenAheadMayBeTakenAgainAfterItsWait) {
    const std::pair<const char*, AnyMessage> GIFTS[] = {
        {"/v0/main/time_bonus/collect", TimeBonusCollectRequest()},
        {"/v0/main/vip_daily_bonus/collect", VipDailyBonusCollectRequest()},
        {"/v0/main/daily_bonus_wheel/spin", DailyBonusWheelSpinRequest()},
        {"/v0/event_collection/collect", SimpleRequest()},
    };
    // The gifts are taken 400 days ahead. Back at today they have to wait, but two days are
    // enough: a wait counted from the moment ahead would lock them for more than a year.
    Start(ahead);
    for (const auto& [path, request] : GIFTS) EXPECT_EQ(Try(path, request), Error::OK) << path;
    Start(today);
    for (const auto& [path, request] : GIFTS)
        EXPECT_EQ(Try(path, request), Error::COOLTIME_NOT_YET_ERROR) << path << " pays for an earlier day";
    Start(today + 2 * DAY);
    for (const auto& [path, request] : GIFTS) EXPECT_EQ(Try(path, request), Error::OK) << path;
}

TEST_F(ClockTest, ADayGivesOnceHoweverTheClockGoes) {
    Start(today);
    EXPECT_TRUE(Start(today + DAY).dailyBonusResult);
    const int64_t coins = Me().credit;
    // The clock goes back a day, on by half a day and back again. None of these starts may pay,
    // and the credit must be what it was after the second day's bonus.
    for (const int64_t moment : {today, today + DAY / 2, today}) EXPECT_FALSE(Start(moment).dailyBonusResult);
    EXPECT_EQ(Me().credit, coins);
}

TEST_F(ClockTest, EachDayBringsASpinOfTheWheelAlsoToWhoHasKeptOne) {
    Start(today);
    Start(today + DAY);
    // The two starts on two days have brought a spin each, and the first one wasn't lost by
    // waiting. The third try has nothing left.
    for (const Error expected : {Error::OK, Error::OK, Error::COOLTIME_NOT_YET_ERROR})
        EXPECT_EQ(Try("/v0/main/daily_bonus_wheel/spin", DailyBonusWheelSpinRequest()), expected);
}

TEST_F(ClockTest, ADayBeginsAtHisMidnightWhereverHeIs) {
    const auto collect = [this] { return Try("/v0/main/daily_boost/collect", DailyBoostCollectRequest()); };
    // Half an hour off, and where summer begins and ends on the way: the 20,000th day was the 4th of October, and the
    // others come to theirs a year later each.
    int64_t begin = today;
    // In these POSIX zones a minus means ahead of UTC: "XXX-5:30" is five and a half hours ahead,
    // and the other two are one hour ahead, or two in summer. The second zone begins its summer on
    // the first Sunday of October and the third ends it then, so the values beside them, 2 hours
    // and 1, are those after the change.
    for (const auto& [zone, ahead] : {std::pair("XXX-5:30", 5 * HOUR + HOUR / 2),
                                      {"XXX-1YYY-2,M10.1.0/2,M3.5.0", 2 * HOUR},
                                      {"XXX-1YYY-2,M3.5.0,M10.1.0/3", HOUR}}) {
        const HeldTimeZone there(zone);
        now = begin;
        Ask<LoginResponse>(LOGIN_PATH, LoginRequest());
        Visit([](Call& call) {
            // Clears the boost of the zone before, so that each zone begins with five days of its
            // own.
            call.player.Kept<DailyBoost>("dailyBoost") = {};
            Grant(call, Json::Parse(R"({"DAILY_BOOST": {"baseCreditPerDay": 1000, "totalDayCount": 5}})"));
        });
        // Midnight there comes earlier than in UTC by as much as the zone is ahead: for 5:30 it is
        // 18:30 UTC on the day before. The sum takes begin to be a midnight in UTC.
        const int64_t midnight = begin + 3 * DAY - ahead;
        // 364 days are 52 weeks, so the next zone also begins on a Friday, and the Sunday of its
        // change lies before the midnight that is tried.
        begin += 364 * DAY;
        // The last moment of the old day gives once, and the very next moment gives again. A wait
        // of 24 hours from the last collection would fail here.
        now = midnight - 1;
        for (const Error expected : {Error::OK, Error::COOLTIME_NOT_YET_ERROR}) EXPECT_EQ(collect(), expected) << zone;
        now = midnight;
        for (const Error expected : {Error::OK, Error::COOLTIME_NOT_YET_ERROR}) EXPECT_EQ(collect(), expected) << zone;
    }
}

TEST_F(ClockTest, ASeasonOfAnOlderSaveGoesOnAndIsClosedOnce) {
    server.Amend("promotions", Json::Parse(R"({"isOn": false})"));
    // 672 hours are 28 days, so the seasons that run today are over at today + 28 * DAY.
    server.Amend("events", Json::Parse(R"({"events": [
        {"hours": 672, "info": {"id": 1, "type": "SEASON_PASS"}},
        {"hours": 672, "info": {"id": 2, "type": "MISSION_DEAL_GAME"}},
        {"hours": 672, "info": {"id": 3, "type": "SEASON_SYMBOL"}},
        {"hours": 672, "info": {"id": 5, "type": "COLLECTING_GAME", "constraints": {"collectingGameId": 1}}},
        {"hours": 672, "info": {"id": 4, "type": "BUILD_DREAM_SEASON", "constraints": {"seasonThemeId": 2}}}]})"));
    // What he has from five seasons, gathered from their separate places so that one comparison
    // covers it all.
    struct Owned {
        bool hasPass, hasOtherPass, hasDeal;
        int level, building;
        int64_t symbols;
        int pieces;
        auto operator<=>(const Owned&) const = default;
    };
    const auto look = [this](int64_t moment) {
        // The start has to come before the reading, because it is what closes an ended season and
        // begins the next.
        Start(moment);
        Owned owned;
        Visit([&](Call& call) {
            owned = {
                .hasPass = call.player.Number("seasonPass/common/paid") != 0,
                .hasOtherPass = call.player.Number("seasonPass/always/paid") != 0,
                .hasDeal = call.player.Kept<MissionDealChallenge>("missionDeals/GAME").isPurchased,
                .level = static_cast<int>(call.player.Number("seasonPass/common/level")),
                .building = call.player.Kept<BuildDreamEnterResponse>("dreamBuilding/season").buildingList[0].level,
                .symbols = call.player.Kept<SeasonSymbolPersonal>("missionDeals/season").userSymbol,
                .pieces = GetSharedPieces(call)[0].possessions};
        });
        return owned;
    };
    Start(today);
    // Written straight into his state, with values that a new season wouldn't have, so that a
    // reset of any of them shows.
    Visit([](Call& call) {
        Bucks(call) = 100'000;
        call.player.Number("seasonPass/common/level") = 5;
        call.player.Kept<SeasonSymbolPersonal>("missionDeals/season").userSymbol = 70;
        call.player.Kept<BuildDreamEnterResponse>("dreamBuilding/season").buildingList[0].level = 3;
        GetSharedPieces(call)[0].possessions = 75;
    });
    for (const int product : {15601, 15602, 800}) Buy(product);
    const Owned owned{true, true, true, 5, 3, 70, 75};
    EXPECT_EQ(look(today), owned);
    // The season is still running when its ends are wiped. An hour later all must be as it was,
    // and no letters may have come: a missing end isn't an end that has passed.
    Visit(ForgetEnds);
    EXPECT_EQ(look(today + HOUR), owned);

    const auto countLetters = [this](std::string_view title) {
        return std::ranges::count(Ask<InboxListResponseV1>("/v1/inbox/list").inboxList, title, &InboxInfoV1::title);
    };
    constexpr std::string_view PASS = "SEASON PASS", SYMBOLS = "LUCKY CLOVERS";
    EXPECT_EQ(countLetters(PASS) + countLetters(SYMBOLS), 0);
    // The fields that aren't named are zero or false: a new season begins at level 1 with nothing
    // bought, built or collected.
    EXPECT_EQ(look(today + 28 * DAY), Owned{.level = 1});
    // How many letters the pass sends depends on its rewards, so the number is kept and compared a
    // day later, when the closed season must not pay again.
    const auto sent = countLetters(PASS);
    EXPECT_GT(sent, 0) << "what he hadn't taken";
    EXPECT_EQ(countLetters(SYMBOLS), 1) << "they have become coins";
    look(today + 29 * DAY);
    EXPECT_EQ(countLetters(PASS), sent);
    EXPECT_EQ(countLetters(SYMBOLS), 1);
}

}
