/*
 * Plays the "royals" machine with its merging lions, its crowns that count for the king and its
 * table of gems. Tests of the reels wish "opens": 0 and those of the gems 100, which keeps the two
 * apart. Strips are rewritten where certain symbols have to land.
 */
#include "machines/MachineTour.h"
#include "slot/engine/reels/movement/ReelMovement.h"
#include "slot/machine/show/Lamps.h"

namespace ZaruDovido::Slot {

namespace {

struct RoyalsTour : MachineTour {
    RoyalsTour() : MachineTour("royals") {}
};

TEST_F(RoyalsTour, PlaysTheBaseGame) {
    TourBaseGame(R"({"wins": false, "twists": {"opens": 0, "stack": 99}})",
                 R"({"wins": true, "twists": {"opens": 0}})");
}
TEST_F(RoyalsTour, HasFairRounds) { ExpectFairRounds(); }

// Two reels show some lions, which come to fill them. The third shows them all.
TEST_F(RoyalsTour, MergesWilds) {
    Sit();
    Begin(R"({"stops": [0, 9, 11, 10, 0], "twists": {"opens": 0}})");
    // Long enough to be in the midst of the merging for the picture; the symbols are checked after
    // Finish.
    Run(4);
    Stop("merging");
    EXPECT_GT(Finish(), 0);
    Stop("merged");
    // Reels count from 0, so these are the three middle ones, and their nine places must hold
    // symbol 0.
    for (int column = 1; column <= 3; ++column)
        for (int row = 0; row < 3; ++row) EXPECT_EQ(flow().reels().SymbolAt({column, row}).symbolIndex(), 0);
}

// They don't wait for the last reel.
TEST_F(RoyalsTour, SendsCrownsToTheKingAsTheyLand) {
    Rewrite(R"({"strips": [["a", "5", "6", "7", "8"], ["d"]]})");
    Sit();
    Begin(R"({"twists": {"opens": 0}})");
    WaitUntil("the crowns", [&] { return Text("Stage/King").starts_with("3"); });
    // Reel 4 is the last. The king already shows 3 while it still turns, so the crowns can't have
    // waited for it.
    EXPECT_FALSE(flow().reels().machine().GetReel(4).movement->IsStopped());
    Finish();
}

TEST_F(RoyalsTour, RevealsGems) {
    Rewrite(R"({"strips": [["a", "5", "a", "6", "7"], ["d"]]})");
    TourFeature(R"({"twists": {"opens": 100, "lands": 12, "symbols": [[11, 2], [12, 2], [14, 1], [15, 2], [10, 3]]}})",
                4);
}

// What a prize may be at last, and what a full table wins.
TEST_F(RoyalsTour, WinsEveryJackpot) {
    Rewrite(R"({"strips": [["a", "5", "a", "6", "7"], ["d"]]})");
    Sit();
    SetBet(4 * BET);
    Begin(R"({"twists": {"opens": 100, "lands": 20, "symbols": [[12, 1], [10, 2]], "values": [[-5, 1]]}})");
    // Remembers that all five lamps were lit at some moment, since the table may be gone once the
    // round is over.
    bool isLit = false;
    EXPECT_GE(Finish([&] {
                  if (const SceneObject* const table = Find("Stage/Gem Table"))
                      isLit = isLit || table->Get<Lamps>()->CountLit() == 5;
              }),
              635 * 4 * BET);
    EXPECT_TRUE(isLit);
}

TEST_F(RoyalsTour, SurvivesBadAnswers) {
    Sit();
    // Column 5 lies past the last reel, which is 4.
    ExpectToSurvive(R"({"damage": {"custom": {"nudges": [{"window": 0, "column": 5, "rows": 1}]}}})");
    ExpectToSurvive(R"({"wins": false, "damage": {"bonus_result": [{"bonus_id": 24700, "open_rows": 3,
        "respins": [[{"column": 0, "row": 5, "symbol": 12}]], "acts": [{"row": 5, "effect": 0, "targets": [{"column": 0, "row": 5, "symbol": 12, "jackpot": 8, "credit": 5}]}]}]}})");
}

}

}
