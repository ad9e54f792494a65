/*
 * Plays video poker with wished cards: Deal brings five, Hold marks some, Draw replaces the rest
 * and gives the win, and Guess doubles or loses it. A wish has to be made before the tap that asks
 * the server for cards. Wins are written in bets, and the credit is compared on the screen's side
 * and on the server's. Ends of the program and card lists that don't fit are played as well.
 */
#include <fmt/core.h>

#include "machines/MachineTour.h"

namespace ZaruDovido::Slot {

// A card is (number - 1) * 4 + suit: 0 to 3 are the aces, 48 to 51 the kings.
struct PokerTour : MachineTour {
    PokerTour() : MachineTour("poker") {}

    void Deal(std::string_view cards) {
        Begin(fmt::format(R"({{"cards": {}}})", cards));
        WaitFor("Text Draw");
    }
    // Places count from 1, and a second tap lets the card go: {1, 2, 3, 3} holds only the first
    // two.
    void Hold(std::initializer_list<int> places) {
        for (const int place : places) Tap(fmt::format("Master/{}/Card", place));
    }
    int64_t Draw(std::string_view wish = "{}") {
        NextRound(wish);
        Tap("In Game/Button Spin");
        return Finish();
    }
    void WinTwoBets() {
        Deal("[0, 1, 48, 49, 8]");
        // Aces and kings, two pairs, are held without a tap, so the wish needs only one card for
        // the last place.
        ASSERT_EQ(Draw(R"({"cards": [12]})"), 2 * BET);
    }
    // The card is wished for first, then guessed: 51 has suit 3, which is red, and 0 has suit 0,
    // which is black.
    void Guess(const char* button, int card) {
        NextRound(fmt::format(R"({{"cards": [{}]}})", card));
        Tap(button);
    }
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
    Hold({1, 2, 3, 3});
    Stop("held");
    // 38 is the third ten; 44 and 17 add nothing.
    EXPECT_EQ(Draw(R"({"cards": [38, 44, 17]})"), 3 * BET);
    Stop("three of a kind");

    Tap("Button Hands");
    Tap("Button Hands");
    // Four cards of suit 1 and one of suit 2. Card 49 has suit 1 again and completes the flush,
    // which pays 5 bets in each of five hands.
    Deal("[1, 9, 21, 33, 46]");
    Hold({1, 2, 3, 4});
    Stop("five hands");
    EXPECT_EQ(Draw(R"({"cards": [49]})"), 5 * 5 * BET);
    Stop("flushes");

    Leave();
    Return();
    WaitForText("2X");
    // Asked for, not assumed, as the machine has been left and entered again.
    const int hands = Get<int>("./handCount");
    Deal("[44, 45, 4, 10, 23]");  // the queens are held for him
    WaitForText("JACKS OR BETTER");
    EXPECT_EQ(Draw(R"({"cards": [0, 13, 26]})"), hands * 2 * BET);
    Stop("multiplied");

    Tap("Button Hands");
    for (int round = 0; round < 20; ++round) {
        Begin("{}");
        Finish([&] { Hurry(); });
    }
}

TEST_F(PokerTour, AWinIsDoubledOrLost) {
    Sit();
    WinTwoBets();
    Tap("Button Gamble");
    Guess("Button Red", 51);
    WaitForText("4,000</style> into");
    Stop("doubled");
    // The win of 2 bets became 4 by the first guess and becomes 8 by this one.
    Guess("Button Black", 0);
    Tap("Button Take");
    ExpectCredit(CREDIT - BET + 8 * BET);
    EXPECT_FALSE(Find("Button Gamble"));

    WinTwoBets();
    Tap("Button Gamble");
    Guess("Button Red", 0);
    // The second round costs its bet and the wrong guess takes its win: 7 - 1 = 6 bets above the
    // start.
    ExpectCredit(CREDIT + 6 * BET);
}

TEST_F(PokerTour, WhatWasOpenWhenTheProgramEndedIsPaid) {
    Sit();
    WinTwoBets();
    Tap("Button Gamble");
    Guess("Button Red", 51);
    WaitForText("4,000</style> into");
    Start();
    // The 4 bets that stood in the gamble are paid, less the bet of the round.
    ExpectCredit(CREDIT + 3 * BET);

    Return();
    Deal("[0, 1, 2, 3, 8]");
    Start();
    // Four aces were dealt and never drawn to. They pay 25 bets, less one for the round.
    ExpectCredit(CREDIT + (3 - 1 + 25) * BET);
}

TEST_F(PokerTour, CardsThatDoNotFitEndTheTurn) {
    Sit();
    Tolerate("The turn ends early");
    Tolerate("CalcPokerWin");
    const auto awaitEnd = [&] {
        WaitUntil("the end", [&] { return game().IsReady(); });
        EXPECT_EQ(Get("/me/credit"), Me().credit);
    };
    // No deck, a deck of three cards, and a card 52 where 51 is the last.
    for (const char* const decks : {"[]", R"([{"card_list": [1, 2, 3]}])", R"([{"card_list": [1, 2, 3, 4, 52]}])"}) {
        const std::string wish = fmt::format(R"({{"damage": {{"decks": {}}}}})", decks);
        Begin(wish);
        awaitEnd();
        Deal("[0, 1, 48, 49, 8]");
        // The same damage again, now in the answer to the draw and no longer to the deal.
        NextRound(wish);
        Tap("In Game/Button Spin");
        awaitEnd();
    }
    // A proper round still plays after the broken ones.
    WinTwoBets();
}

}
