#include "local/PlayerFixture.h"
#include "local/features/Levels.h"
#include "local/features/account/Login.h"
#include "wire/messages/Bonus.h"
#include "wire/messages/Lobby.h"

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

    const int64_t today = now, ahead = now + 400 * DAY;
};

TEST_F(ClockTest, WhatWasTakenAheadMayBeTakenAgainAfterItsWait) {
    const std::pair<const char*, AnyMessage> GIFTS[] = {
        {"/v0/main/time_bonus/collect", TimeBonusCollectRequest()},
        {"/v0/main/vip_daily_bonus/collect", VipDailyBonusCollectRequest()},
        {"/v0/main/daily_bonus_wheel/spin", DailyBonusWheelSpinRequest()},
        {"/v0/event_collection/collect", SimpleRequest()},
    };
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
    for (const int64_t moment : {today, today + DAY / 2, today}) EXPECT_FALSE(Start(moment).dailyBonusResult);
    EXPECT_EQ(Me().credit, coins);
}

TEST_F(ClockTest, EachDayBringsASpinOfTheWheelAlsoToWhoHasKeptOne) {
    Start(today);
    Start(today + DAY);
    for (const Error expected : {Error::OK, Error::OK, Error::COOLTIME_NOT_YET_ERROR})
        EXPECT_EQ(Try("/v0/main/daily_bonus_wheel/spin", DailyBonusWheelSpinRequest()), expected);
}

TEST_F(ClockTest, JackpotsGoOnGrowing) {
    Start(ahead);
    now = today;
    const auto lobby = Ask<LobbyResponseV8>("/v8/main/lobby", LobbyRequest());
    ASSERT_FALSE(lobby.jackpotInfoForLobbyList.empty());
    for (const auto& machine : lobby.jackpotInfoForLobbyList)
        for (const JackpotInfo& jackpot : machine.jackpots) {
            EXPECT_TRUE(0 < jackpot.deltaMs && jackpot.deltaMs <= DAY) << "of machine " << machine.gameId;
            EXPECT_TRUE(0 < jackpot.prev && jackpot.prev <= jackpot.current);
        }
}

}
