/*
 * Checks which total bet the in-game controller settles on for given coins, levels, free spins and
 * limits. The tests fill in the server values and the content first, then add the controller and
 * send it game and credit events, reading the outcome through query functions. InitGame opens the
 * game and must come before the bets are changed; later a turn's end makes the controller choose
 * again.
 */
#include <gtest/gtest.h>

#include "TestFolders.h"
#include "core/events/MessageDispatcher.h"
#include "core/files/PlayerPrefsUtils.h"
#include "engine/object/World.h"
#include "lobby/ingame/bet/InGameBetController.h"
#include "state/ServerValues.h"

namespace Test::OfBets {

using namespace Korvane;
using namespace BlackboardQueryUtils;

struct BetControllerTest : testing::Test, TestFolders, ServerValues {
    BetControllerTest() {
        // Tests speak of these bets by index, from 0 for 100 up to 4 for 2000.
        GetBetList.Set({100, 200, 500, 1000, 2000});
        Set("/me/level", 20);
        Set("/values/level/MAX_LEVEL", 500);
        Set("/values/misc/AUTO_BET_SELECT_MULTIPLIER_LOW_LEVEL", 10);
        Set("/values/misc/AUTO_BET_SELECT_MULTIPLIER_HIGH_LEVEL", 10);
        Set("/values/misc/AUTO_BET_SELECT_HIGH_LEVEL_START", 20);
        Set("/values/misc/ENABLE_GAME_SPIN", true);
        Set("/me/credit", int64_t{1000});
    }
    // Bars the bets from minBet upwards to players below minLevel; with 500 and 30, a player of
    // level 20 is left with 100 and 200.
    void Restrict(int64_t minBet, int minLevel) {
        Blackboard* const entry = BlackboardUtils::CreateBlackboard("restriction");
        SetState(*entry, "/minBet", minBet);
        SetState(*entry, "/minLevel", minLevel);
        BlackboardUtils::AddToBlackboardList(&content, "restrictionList", entry);
    }
    // The order of the calls matters, as an extra bet is chosen by its index in this list.
    void AddRatio(int numerator, int denominator) {
        Blackboard* const entry = BlackboardUtils::CreateBlackboard("ratio");
        SetState(*entry, "/numerator", numerator);
        SetState(*entry, "/denominator", denominator);
        BlackboardUtils::AddToBlackboardList(BlackboardUtils::GetOrCreateBlackboard(&content, "game"),
                                             "extraBetRatioList", entry);
    }
    static void Game(const char* name, Value value = {}) {
        MessageDispatcher::Dispatch("OnContentEvent", {name, 0, value});
    }
    static void Credit(const char* name, Value value = {}) {
        MessageDispatcher::Dispatch("OnCreditEvent", {name, 0, value});
    }

    SceneObject& bar = SceneObject::Create("Bar");
};

TEST_F(BetControllerTest, OpensWithTheLastBetOrElseWithAShareOfTheCoins) {
    Restrict(1000, 20);
    bar.Add<InGameBetController>();
    // A last bet is lowered to one that is listed, affordable and allowed: 400 coins turn 500 into
    // 200, level 19 turns 2000 into 500, and the unlisted 700 becomes 500. With no last bet the
    // coins decide, and without coins the lowest bet is left.
    const struct {
        int level;
        int64_t coins, last, expected;
    } cases[] = {{20, 3000, 500, 500},   {20, 99'000, 1000, 1000}, {20, 400, 500, 200},   {19, 99'000, 2000, 500},
                 {20, 99'000, 700, 500}, {20, 3000, 0, 200},       {20, 11'000, 0, 2000}, {20, 0, 0, 100}};
    for (const auto& [level, coins, last, expected] : cases) {
        Set("/me/level", level);
        Set("/me/credit", coins);
        PlayerPrefsUtils::SetInt64("LAST_BET_CREDIT", last);
        Game("InitGame");
        EXPECT_EQ(GetTotalBet(), expected) << level << " " << coins;
        // A stored bet stays as it was even when the game opens with a lower one; the opening bet
        // is stored only where there was none.
        EXPECT_EQ(PlayerPrefsUtils::GetInt64("LAST_BET_CREDIT", 0), last > 0 ? last : expected);
    }
}

TEST_F(BetControllerTest, ABoughtBonusIsNotTheLastBet) {
    bar.Add<InGameBetController>();
    Game("InitGame");
    Credit("UpdateBetIndex", 1);
    Credit("BuyABonus", int64_t{2000});
    EXPECT_EQ(GetTotalBet(), 2000);
    Game("InitGame");
    // Opening again goes back to the 200 chosen before the purchase, not to the price of the
    // bonus.
    EXPECT_EQ(GetTotalBet(), 200);
}

TEST_F(BetControllerTest, TheLoungeAllowsBetsAboveTheLevel) {
    Restrict(500, 30);
    bar.Add<InGameBetController>();
    Game("InitGame");
    Credit("UpdateBetIndex", 4);
    // The 2000 asked for is barred, so the bet stops at the highest allowed one and the level
    // needed for more is reported.
    EXPECT_EQ(std::tuple(GetTotalBet(), LevelRestriction()), std::tuple(200, 30));

    ExtendedBetCount.Set(2);
    Game("EndTurn");
    Credit("BetMax");
    // Two extra bets above 200 are 500 and 1000, so the highest is now 1000 and no level is
    // reported.
    EXPECT_EQ(std::tuple(GetTotalBet(), LevelRestriction(), Get<bool>("/isExtendedBetIndex")),
              std::tuple(1000, 0, true));
    // An index beyond the list leads to the first bet, not the last.
    Credit("UpdateBetIndex", 9);
    EXPECT_EQ(std::tuple(GetTotalBet(), Get<bool>("/isExtendedBetIndex")), std::tuple(100, false));
}

TEST_F(BetControllerTest, ThePlayersOwnHighestBetsAreNotTheLounges) {
    bar.Add<InGameBetController>();
    ExtendedBetCount.Set(2);
    Game("InitGame");
    Credit("BetMax");
    // No level limit applies here, so the highest bet is the player's own and the extra count
    // changes nothing.
    EXPECT_FALSE(IsExtendedBet());
}

TEST_F(BetControllerTest, FreeSpinsAboveTheLevelAreFoundAgain) {
    Restrict(500, 30);
    GameSpinsByBet.Set({{1000, 3}});
    bar.Add<InGameBetController>();
    Game("InitGame");
    // The waiting spins open a bet that level 20 would otherwise not reach.
    EXPECT_EQ(GetTotalBet(), 1000);
    // Index 2 is the barred 500; on the way down from 1000 the bet passes over it to 200 without
    // reporting a level.
    Credit("UpdateBetIndex", 2);
    EXPECT_EQ(std::tuple(GetTotalBet(), LevelRestriction()), std::tuple(200, 0));
    Credit("UpdateBetIndex", NextBetIndex());
    // The next index skips 500 and leads back to 1000. From there it stays the same, since 2000 is
    // barred and has no spins.
    EXPECT_EQ(std::tuple(GetTotalBet(), NextBetIndex()), std::tuple(1000, GetBetIndex()));
}

TEST_F(BetControllerTest, BonusSpinsGoBeforeGameSpins) {
    SetState(content, "/isEarlyAccess", true);
    // No listed bet matches 7777, so its nine spins must not be picked.
    GameSpinsByBet.Set({{1000, 3}, {7777, 9}});
    BonusSpinsByBet.Set({{200, 1}});
    bar.Add<InGameBetController>();
    Game("InitGame");
    EXPECT_EQ(std::tuple(GetTotalBet(), CurrentSpinType()), std::tuple(200, SpinType::BonusSpin));
    AutoSpin.Set(true);
    Game("BeginTurn");
    // The last bonus spin is used up during the turn, so the change to game spins shows at its
    // end, and auto spin is switched off with it.
    UpdateBonusSpinCountPerBet(200, 0, BonusSpinsByBet.path);
    Game("EndTurn");
    EXPECT_EQ(std::tuple(GetTotalBet(), CurrentSpinType(), GameSpinsLeft(), AutoSpin()),
              std::tuple(1000, SpinType::GameSpin, 3, false));
}

TEST_F(BetControllerTest, AWaitingTicketTellsTheSecondExtraBet) {
    AddRatio(0, 1);
    AddRatio(1, 2);
    SetState(content, "/ticketBonus/prepareData/baseBet", int64_t{200});
    SetState(content, "/ticketBonus/prepareData/extraBet", int64_t{100});
    bar.Add<InGameBetController>();
    Game("InitGame");
    Credit("UpdateBetCredit", int64_t{200});
    // The ticket's extra 100 is half of its base bet of 200, which is the second ratio, so the
    // total is 200 + 100.
    EXPECT_EQ(GetTotalBet(), 300);
    Credit("UpdateExtraBetRatioIndex", 7);
    // Index 7 is beyond the two ratios; the total is now 100 and its half.
    EXPECT_EQ(GetTotalBet(), 150);
}

TEST_F(BetControllerTest, VideoPokerStakesEachHandAndDealsFreeOnesWithAll) {
    SetState(content, "/game/handList", List<int>{1, 3, 10});
    // Both controllers are found by class name and sit on one object: one sets the bet per hand,
    // the other the number of hands.
    bar.Add(*Class::Find("Korvane.VideoPokerInGameBetController"));
    bar.Add(*Class::Find("Korvane.VideoPokerHandController"));
    Game("InitGame");
    Credit("UpdateBetIndex", 1);
    EXPECT_EQ(GetTotalBet(), 200);

    GameSpinsByBet.Set({{500, 2}});
    Credit("UpdateBetIndex", 2);
    // Free spins use the largest entry of the hand list, so the total is 500 * 10, though only one
    // hand was played before.
    EXPECT_EQ(std::tuple(GetTotalBet(), Get<int64_t>("./betPerHand"), Get<int>("./handCount")),
              std::tuple(5000, 500, 10));
    GameSpinsByBet.Set({});
    Credit("UpdateBetIndex", 1);
    EXPECT_EQ(GetTotalBet(), 200) << "he has chosen one hand";
}

}
