/*
 * Plays the machine "wildfire": its base game, the wheel and the two kinds of spins that follow
 * from it, chosen by their round. One test burns trees and looks at the symbols both as they are
 * shown and as the deck keeps them.
 */
#include "machines/MachineTour.h"

namespace ZaruDovido::Slot {

namespace {

struct WildfireTour : MachineTour {
    WildfireTour() : MachineTour("wildfire") {}
};

TEST_F(WildfireTour, PlaysTheBaseGame) { TourBaseGame(R"({"wins": false, "twists": {"wild": 99}})"); }
TEST_F(WildfireTour, HasFairRounds) { ExpectFairRounds(); }

// Each round of the wheel ends as the server has decided, whatever burns on the way.
TEST_F(WildfireTour, TurnsItsWheel) {
    Sit();
    PlayEachRound(0);
}
TEST_F(WildfireTour, PlaysFreeSpinsThatDoubleWins) { TourFeature(R"({"feature": 0, "round": 1})", 5); }
TEST_F(WildfireTour, PlaysSuperSpins) { TourFeature(R"({"feature": 0, "round": 2})", 5); }

// They pay as wilds, but can still be told from them.
TEST_F(WildfireTour, TreesBurnBesideWilds) {
    Rewrite(R"({"strips": [["2", "0222", "1112", "5678", "5678"]], "features": []})");
    Sit();
    Begin(R"({"stops": [0, 0, 0, 0, 0]})");
    int pictures = 0;
    double next = 0;
    EXPECT_GT(Finish([&] {
                  // Finish calls this again and again, but a picture is due at most every 0.7
                  // seconds of the world's clock, the first at once, and twelve are enough.
                  if (World::Current().clock.time < next || pictures == 12) return;
                  Stop(fmt::format("burning {}", ++pictures));
                  next = World::Current().clock.time + 0.7;
              }),
              0);
    EXPECT_EQ(flow().reels().SymbolAt({2, 0}).symbolIndex(), 1);
    // The reel shows a tree, 1, while the deck has the wild, 0, in the same place. Both have to
    // hold for the win to be paid and the tree to be seen.
    EXPECT_EQ(flow().reels().data().deck->GetOriginalSymbol(2, 0)->symbol, 0);
}

TEST_F(WildfireTour, SurvivesBadAnswers) {
    Sit();
    ExpectToSurvive(
        R"({"damage": {"custom": {"fires": [{"kind": 1, "window": 0, "column": 0, "rows": [0], "multiplier": 1}]}}})");
    ExpectToSurvive(
        R"({"damage": {"custom": {"fires": [{"kind": 0, "window": 2, "column": 1, "rows": [9], "multiplier": 1}]}}})");
}

}

}
