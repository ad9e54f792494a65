/*
 * Plays whole turns on the "dingo" machine through the MachineTour fixture. Short tests hand JSON
 * to the shared tours, while longer ones sit down, begin a turn and watch reels or texts before
 * they finish it.
 */
#include <set>

#include "machines/MachineTour.h"

namespace ZaruDovido::Slot {

namespace {

struct DingoTour : MachineTour {
    DingoTour() : MachineTour("dingo") {}
};

TEST_F(DingoTour, PlaysTheBaseGame) {
    TourBaseGame(R"({"wins": false, "twists": {"pays": [], "prizes": [0, 0, 0, 0, 0, 0, 0]}})", R"({"wins": true})");
}
TEST_F(DingoTour, HasFairRounds) { ExpectFairRounds(); }

TEST_F(DingoTour, OpensDensInFreeSpins) { TourFeature(R"({"feature": 0})", 4); }

// The first two reels bring one each. The last one never does.
TEST_F(DingoTour, AwaitsOnlyReelsWithScatters) {
    Sit();
    Begin(R"({"stops": [21, 16, 0, 0, 0]})");
    std::set<int> awaited;
    // The awaited reels can change during the turn, so the set gathers every index that was seen.
    // They count from 0, which makes 2 and 3 the third and fourth reel.
    Finish([&] {
        const auto& reels = flow().reels().data().expectation.expectations;
        for (int i = 0; i < std::ssize(reels); ++i)
            if (reels[i]) awaited.insert(i);
    });
    EXPECT_EQ(awaited, (std::set{2, 3}));
}

// Four dingoes on the last reel show 25 bets each.
TEST_F(DingoTour, PaysWhatTheLastReelShows) {
    Rewrite(R"({"strips": [["1", "1", "1", "1", "1"], ["1", "1", "1", "1", "1"]], "features": [],
        "coins": [{"symbol": 1, "columns": [4], "kinds": [[5, 0, 1]]}]})");
    Sit();
    Begin(R"({"twists": {"pays": [[20, 7]]}})");
    WaitForText("DINGOES PAY 107,000");
    Stop("dingoes");
    // Four times 25 bets make 100, and the 7 in the pays brings the sum to 107.
    EXPECT_EQ(Finish(), 107 * BET);
}

}

}
