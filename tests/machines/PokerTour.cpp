/*
 * Plays the poker machine, where a turn has two rounds: a deal, whose cards the player may hold,
 * and a draw, which replaces the others. A win can then be doubled by guessing a color until the
 * player takes it or loses it. The helpers follow this order, setting the wish for each round
 * before the tap that asks for it. Other tests run the machine's tasks one by one on a blackboard,
 * without a turn.
 */
#include <fmt/core.h>

#include "blackboard/BlackboardTree.h"
#include "engine/ui/graphic/Image.h"
#include "local/features/Levels.h"
#include "local/features/games/Slots.h"
#include "machines/TableGameTour.h"
#include "slot/engines2/cards/VideoPoker.h"

namespace ZaruDovido::Slot {

// A card is (number - 1) * 4 + suit: 0 to 3 are the aces, 48 to 51 the kings.
struct PokerTour : TableGameTour {
    PokerTour() : TableGameTour("poker") {}

    void Deal(std::string_view cards) {
        Begin(fmt::format(R"({{"cards": {}}})", cards));
        WaitFor("Text Draw");
    }
    // Places count from 1 on the left. A tap toggles a card, so naming a place twice leaves it as
    // it was.
    void Hold(std::initializer_list<int> places) {
        for (const int place : places) Tap(fmt::format("Master/{}/Card", place));
    }
    // The wish has to be set before the tap, as the tap asks the server for the round. It names
    // only the cards that replace those not held.
    int64_t Draw(std::string_view wish = "{}") {
        NextRound(wish);
        Tap("In Game/Button Spin");
        return Finish();
    }
    // Aces and kings are held without a tap, and card 12 replaces the 8. Two pairs pay 2,000,
    // which makes the player 1,000 richer after the stake. The offer to gamble stays open.
    void WinTwoBets() {
        Deal("[0, 1, 48, 49, 8]");
        ASSERT_EQ(Draw(R"({"cards": [12]})"), 2 * BET);
    }
    // Card 51 has suit 3, which counts as red, and card 0 has suit 0, which counts as black.
    void Guess(const char* button, int card) {
        NextRound(fmt::format(R"({{"cards": [{}]}})", card));
        Tap(button);
    }
    // Checks the player's credit and the one the program shows, once the gamble has closed.
    void ExpectCredit(int64_t credit) {
        WaitUntilGone("Gamble");
        EXPECT_EQ(Me().credit, credit);
        EXPECT_EQ(Get("/me/credit"), credit);
    }
};

TEST_F(PokerTour, HandsRepeatWhatIsHeldAndAFlushMultipliesTheNextWin) {
    Sit();
    Stop("entered");
    Deal("[36, 37, 4, 10, 23]");  // tens pay nothing
    // The third card is tapped twice and so isn't held, which leaves the two tens. Card 38 is
    // another ten, and three of a kind pay 3,000.
    Hold({1, 2, 3, 3});
    WaitForText("TAP CARDS TO HOLD");
    Stop("held");
    EXPECT_EQ(Draw(R"({"cards": [38, 44, 17]})"), 3 * BET);
    EXPECT_FALSE(Find("Stage/Hint"));
    Stop("three of a kind");

    // The button steps from one hand to three and then to five.
    Tap("Button Hands");
    Tap("Button Hands");
    Deal("[1, 9, 21, 33, 46]");
    Hold({1, 2, 3, 4});
    Stop("five hands");
    // The four held cards and 49 all have suit 1. A flush pays five bets in each of the five
    // hands: 25,000.
    EXPECT_EQ(Draw(R"({"cards": [49]})"), 5 * 5 * BET);
    Stop("flushes");

    Leave();
    Return();
    WaitForText("2X");
    const int hands = Get<int>("./handCount");
    Deal("[44, 45, 4, 10, 23]");  // the queens are held for him
    WaitForText("JACKS OR BETTER");
    // A pair of queens pays one bet in each hand, and the flush from before leaving doubles it.
    EXPECT_EQ(Draw(R"({"cards": [0, 13, 26]})"), hands * 2 * BET);
    Stop("multiplied");

    Tap("Button Hands");
    for (int round = 0; round < 20; ++round) {
        Begin("{}");
        Finish([&] { Hurry(); });
    }
}

TEST_F(PokerTour, ARoyalFlushWinsTheJackpotToo) {
    Sit();
    // One tap gives three hands, so what is expected below is counted three times.
    Tap("Button Hands");
    constexpr int64_t JACKPOT = 250 * BET, MOST_ADDED = 500;
    EXPECT_NEAR(Get<int64_t>("./jackpotList/0/prev") * BET / Get<int64_t>("./game/jackpotInfo/baseBet"), JACKPOT,
                MOST_ADDED);
    Deal("[36, 40, 44, 48, 5]");
    Hold({1, 2, 3, 4});
    NextRound(R"({"cards": [0]})");
    Tap("In Game/Button Spin");
    WaitForText("JACKPOT!");
    Stop("jackpot");
    // Each hand wins 800 bets and the jackpot of about 250. With three hands that is 3,150,000,
    // and what remains is the growth of the jackpot.
    const int64_t added = Finish() - 3 * (800 * BET + JACKPOT);
    EXPECT_GE(added, 3 * 5) << "each hand takes what the deal and the residents have added";
    EXPECT_LE(added, 3 * MOST_ADDED);
}

TEST_F(PokerTour, FreeDealsHaveTheMostHandsAtTheirOwnBet) {
    Prepare([](Korvane::Local::Call& call) {
        call.player.me.level = 500;
        // Two free deals for game 32 at 2,000 for each hand, whatever bet the player would choose.
        FreeSpinsLeft(call, Korvane::Local::FreeSpin::Game, 32, 2000) = 2;
    });
    Start();
    const int64_t before = Me().credit;
    Enter(title);
    WaitUntil("the machine", [&] { return game().IsReady(); });
    EXPECT_EQ(Get("./betPerHand"), 2000);
    EXPECT_EQ(Get("./totalBetCredit"), 5 * 2000);
    WaitForText("LUCKY DEAL");
    Stop("free deals");
    EXPECT_FALSE(CanTap("Button Hands"));
    for (int deal = 0; deal < 2; ++deal) {
        Deal("[0, 1, 48, 49, 8]");
        if (deal == 0) Stop("a free deal");
        EXPECT_EQ(Draw(R"({"cards": [12]})"), 5 * 2 * 2000);
    }
    // Two pairs in five hands pay 20,000 for each deal, and no stake is taken, so two deals make
    // exactly 40,000.
    EXPECT_EQ(Me().credit, before + 40'000);
    EXPECT_FALSE(Get<bool>("./isGameSpin"));
    EXPECT_EQ(Get("./totalBetCredit"), Get("./betPerHand")) << "one hand, as before them";
    Run(2);
    Stop("after free deals");
    EXPECT_TRUE(Find("Stage/Five Hands")) << "the last one can be looked at";
    Tap("Button Gamble");
    Guess("Button Red", 51);
    Run(2);
    Tap("Button Take");
    // Doubling the 20,000 of the last deal adds another 20,000 to the 40,000.
    ExpectCredit(before + 60'000);
    Deal("[0, 1, 48, 49, 8]");
    EXPECT_FALSE(Find("Stage/Five Hands"));
    Draw();
}

TEST_F(PokerTour, ALevelThatIsWonByDoublingIsToldAndItsFreeDealsArePlayedAtOnce) {
    Amend("mystery_gifts", R"({"everyLevels": 1, "gifts": null})");
    Amend("mystery_gifts",
          R"({"gifts": [{"GAME_DEAL": {"gameId": 32, "count": 2, "betPerHand": 2000, "handCount": 5}}]})");
    Prepare([](Korvane::Local::Call& call) {
        Korvane::Local::SetLevel(call, 12);
        call.player.me.credit = CREDIT;
        // The level needs 1,001, one more than the bet, and its popup is awaited only after the
        // doubled win has been taken.
        call.player.me.requiredExp = BET + 1;
    });
    Start();
    Return();
    WinTwoBets();
    Tap("Button Gamble");
    Guess("Button Red", 51);
    Run(2);
    Tap("Button Take");
    WaitFor("Popup Level Up");
    Stop("a level");
    EXPECT_EQ(Me().level, 13);
    WaitUntilGone("Popup Level Up");

    Deal("[0, 1, 48, 49, 8]");
    NextRound(R"({"cards": [12]})");
    Tap("In Game/Button Spin");
    Tap("Button Gamble");
    Run(3);
    // The gift has to wait as long as the gamble is open, and appears once the win is taken.
    EXPECT_FALSE(Find("Popup Mystery Gift")) << "he is choosing";
    Tap("Button Take");
    Tap("Popup Mystery Gift/Button Open");
    Tap("Popup Common Reward/Button Collect");
    WaitUntilGone("Popup Common Reward");
    WaitForText("LUCKY DEAL");
    Stop("its free deals");
    const int64_t before = Me().credit;
    Deal("[0, 1, 48, 49, 8]");
    // A free deal takes no stake, so the credit stands still until the draw pays.
    EXPECT_EQ(Me().credit, before);
    EXPECT_EQ(Draw(R"({"cards": [12]})"), 5 * 2 * 2000);
}

TEST_F(PokerTour, TasksPlayAGameOfThreeHands) {
    using namespace BlackboardUtils;
    Sit();
    // Replaces the decks on the board and then tells the stage to read them, so it has to run
    // before each deal or draw.
    const auto load = [&](List<List<int>> hands) {
        SetOrCreateList<List<int>>(&Board(), "decks", hands, [](Blackboard& deck, const List<int>& cards) {
            SetOrCreateValue(&deck, "cardList", cards);
        });
        Walk({{"VideoPoker_UpdateDecks"}});
    };
    Board().SetValue("videoPoker", Ref(Find("Stage")));
    Board().SetValue("multipliers", List<int64_t>{1, 3, 1});
    Walk({{"VideoPoker_SetHandsGroup", R"("handsGroup": 1)"}, {"VideoPoker_Reset"}});
    load({{0, 1, 10, 23, 30}});
    // An entry has a task, its fields and, where it matters, the result that is expected. A
    // question mark stands for the field that receives that result.
    Walk({{"VideoPoker_Deal"},
          {"CheckVideoPokerDraw", "", "false"},
          {"VideoPoker_UpdateMultiplier", R"("handsCount": 3, "updateCurrentMultiplier": true)"}});
    Run(1);
    EXPECT_EQ(FindAll("Multiplier/Current").size(), 1u);
    Walk({{"CheckVideoPokerDraw", "", "true"},
          {"VideoPoker_Holds", R"("handsCount": 3, "helds": [true, true])"},
          {"VideoPoker_SetClickable", R"("setTo": false)"}});
    EXPECT_FALSE(CanTap("Master/5/Card"));
    Walk({{"VideoPoker_GetHelds", R"("saveAs": ?)", "[true,true,false,false,false]"}});

    // The three hands begin with the same held aces and end as a pair, three of a kind and two
    // pairs.
    load({{0, 1, 11, 22, 31}, {0, 1, 20, 2, 33}, {0, 1, 40, 41, 5}});
    Blackboard* const jackpot = CreateBlackboard("Jackpot");
    // Hands count from 0 here, so this jackpot belongs to the third. The second result must keep
    // -1, which says that it has none.
    jackpot->SetValue("handIndex", 2);
    jackpot->SetValue("isJackpot", true);
    jackpot->SetValue("jackpotIndex", 4);
    jackpot->SetValue("jackpotAwardAmount", int64_t{900});
    AddToBlackboardList(&Board(), "jackpots", jackpot);
    Walk({{"CalcPokerWin", R"("betCredit": 600, "baseWager": 100, "handCount": 3, "saveAs": {"$": "winList"},
                              "payouts": [0, 0, 0, 0, 0, 0, 9, 2, 1])"},
          {"VideoPoker_UpdateWin"},
          {"VideoPoker_UpdateJackpot"},
          {"VideoPoker_Draw"},
          {"CheckVideoPokerReady", "", "false"}});
    Run(2);
    // The second hand has three aces, at places 0, 1 and 3, which are the hits. It pays 9, times 2
    // for 600 / (100 * 3), times its multiplier of 3: 54.
    Board().SetValue("win", Board().GetValue<List<PokerWin>>("winList").at(1));
    Walk({{"CheckVideoPokerReady", "", "true"},
          {"VideoPoker_GetHits", R"("saveAs": ?)", "[true,true,false,true,false]"},
          {"SetPokerWin", R"("pokerWin": {"$": "win"}, "earnCredit": ?)", "54"}});
    const auto results = FindAll("Three Hands/Result");
    EXPECT_EQ(Blackboard::Of(*results.at(1))->GetValue<int>("jackpotIndex"), -1);
    EXPECT_EQ(Blackboard::Of(*results.at(2))->GetValue<int64_t>("jackpotAwardAmount"), 900);
}

TEST_F(PokerTour, TasksDrawAndPictureCards) {
    Sit();
    // The card is drawn at random, so the check that only the third suit comes up is repeated.
    for (int i = 0; i < 20; ++i)
        Walk({{"CreateRandomCard", R"("includeSuits": [false, false, true, false], "saveAsCard": {"$": "cardNumber"})"},
              {"DecomposeCard", R"("saveAsSuit": ?)", "2"}});
    // The number counts from 0 here: 23 is 5 * 4 + 3, which gives 5 where the formula above would
    // call it 6.
    Walk({{"DecomposeCard", R"("cardNumber": 23, "saveAsNumber": ?)", "5"}});

    CardAssets& assets = *CustomCardData::Instance()->cardAssets;
    const auto& pictures = assets.suitSprites;
    assets.numberSprites =
        assets.imageSprites = {pictures[0], pictures[0], pictures[2], pictures[0], pictures[0], pictures[3]};
    const Ref shown = Find("Master/Back");
    for (const char* const name : {"image", "cardImage"}) Board().SetValue(name, shown);
    Board().SetValue("card", Ref<SceneObject>(game().sceneObject));
    // For suit 1 these lists hold the picture and color at index 0 of the assets, while the
    // assets' own lists give those at index 1. The result thus shows which source a task has read.
    Board().SetValue("sprites", List<Ref<Picture>>{pictures[3], pictures[0]});
    Board().SetValue("colors", List<Color>{assets.suitColors[1], assets.suitColors[0]});
    for (const auto& [task, picture, color] : {std::tuple{"CardSetSuitSprite", 1, 1},
                                               {"SuitCardSetSprite", 0, 0},
                                               {"CardSetSprite", 3, 0},
                                               {"CardSetNumberSprite", 2, 1}}) {
        Board().SetValue("number", 2);
        Walk({{task, R"("suit": 1)"}});
        EXPECT_EQ(shown->Get<Image>()->GetPicture(), pictures[picture].Get()) << task;
        EXPECT_EQ(shown->Get<Image>()->color, assets.suitColors[color]) << task;
    }
}

TEST_F(PokerTour, AWinIsDoubledOrLost) {
    Sit();
    WinTwoBets();
    Tap("Button Gamble");
    Guess("Button Red", 51);
    WaitForText("4,000</style> into");
    Stop("doubled");
    Guess("Button Black", 0);
    Tap("Button Take");
    // 2,000 is doubled twice to 8,000, less the stake of 1,000.
    ExpectCredit(CREDIT - BET + 8 * BET);
    EXPECT_FALSE(Find("Button Gamble"));

    // The button also ends the count of the win.
    Deal("[0, 1, 48, 49, 8]");
    NextRound(R"({"cards": [12]})");
    Tap("In Game/Button Spin");
    Tap("Button Gamble");
    Guess("Button Red", 0);
    // The wrong guess loses the whole win, so this turn costs its stake: 7 bets ahead become 6.
    ExpectCredit(CREDIT + 6 * BET);

    WinTwoBets();
    Tap("Button Gamble");
    // Five doublings turn 2,000 into 64,000. The fifth ends the gamble by itself, so there is no
    // tap on Take: 6 - 1 + 64 = 69 bets ahead.
    for (int doubles = 0; doubles < 5; ++doubles) Guess("Button Red", 51);
    WaitForText("You win <style=coin>64,000");
    ExpectCredit(CREDIT + 69 * BET);

    // The back key takes the win, and the next one leaves the game.
    WinTwoBets();
    Tap("Button Gamble");
    Guess("Button Red", 51);
    Run(2);
    Back();
    ExpectCredit(CREDIT + 72 * BET);
    Back();
    WaitFor("Main Canvas/Lobby");
}

TEST_F(PokerTour, WhatWasOpenWhenTheProgramEndedIsPaid) {
    Sit();
    WinTwoBets();
    Tap("Button Gamble");
    Guess("Button Red", 51);
    WaitForText("4,000</style> into");
    // Starting again in the middle of a gamble pays what has been won so far, 4,000 less the stake
    // of 1,000.
    Start();
    ExpectCredit(CREDIT + 3 * BET);

    Return();
    Deal("[0, 1, 2, 3, 8]");
    Start();
    // An open deal is paid for the cards that lie there. Four aces are worth 25 bets, less the
    // stake of this deal.
    ExpectCredit(CREDIT + (3 - 1 + 25) * BET);

    Return();
    Deal("[36, 40, 44, 48, 0]");
    Start();
    // The royal flush pays 800 bets and the jackpot at least 250. The jackpot grows, so this is
    // only a lower bound.
    EXPECT_GE(Me().credit, CREDIT + (3 - 1 + 25 - 1 + 800 + 250) * BET) << "with the jackpot";
}

TEST_F(PokerTour, CardsThatDoNotFitEndTheTurn) {
    Sit();
    Tolerate("The turn ends early");
    Tolerate("CalcPokerWin");
    const auto awaitEnd = [&] {
        WaitUntil("the end", [&] { return game().IsReady(); });
        EXPECT_EQ(Get("/me/credit"), Me().credit);
    };
    // No deck, a deck of three cards, and a card beyond 51, the last one. Each spoils the deal
    // first, and then the draw after a good deal.
    for (const char* const decks : {"[]", R"([{"card_list": [1, 2, 3]}])", R"([{"card_list": [1, 2, 3, 4, 52]}])"}) {
        const std::string wish = fmt::format(R"({{"damage": {{"decks": {}}}}})", decks);
        Begin(wish);
        awaitEnd();
        Deal("[0, 1, 48, 49, 8]");
        NextRound(wish);
        Tap("In Game/Button Spin");
        awaitEnd();
    }
    // A normal turn still has to work after all of these.
    WinTwoBets();

    const int64_t before = Me().credit;
    Tolerate("There is no card");
    Tap("Button Gamble");
    // The server draws 51, so red wins, and only the answer names a card that doesn't exist. The
    // first 2,000 are already in the credit, and the doubling adds as much again.
    NextRound(R"({"cards": [51], "damage": {"card": 52}})");
    Tap("Button Red");
    ExpectCredit(before + 2 * BET);
}

}
