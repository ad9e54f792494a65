/*
 * Tests the "fairground" machine and its wheel, including a push by the showman that happens only
 * in some turns and so needs several tries.
 */
#include "machines/MachineTour.h"

namespace ZaruDovido::Slot {

namespace {

struct FairgroundTour : MachineTour {
    FairgroundTour() : MachineTour("fairground") {}
};

TEST_F(FairgroundTour, PlaysTheBaseGame) { TourBaseGame(); }
TEST_F(FairgroundTour, HasFairRounds) { ExpectFairRounds(); }
TEST_F(FairgroundTour, TurnsTheWheel) { TourFeature(R"({"feature": 0, "round": 9})", 4); }

// About half of the rich prizes come after a poor one.
TEST_F(FairgroundTour, PushesTheWheelOnAfterAPoorPrize) {
    Sit();
    const auto isPushed = [this] {
        Begin(R"({"feature": 0, "round": 5})");
        // The state passes before the turn ends, so the flag stays set once it has been seen.
        bool isPushed = false;
        EXPECT_GE(Finish([&] {
                      if (const SceneObject* const showman = Find("Wheel Stage/Showman"))
                          isPushed = isPushed || showman->Get<Animator>()->GetState().Is("Blue In");
                  }),
                  50 * BET);
        return isPushed;
    };
    bool seen[2]{};
    // The bool serves as index: 0 for no push, 1 for a push. With even chances, 12 turns show only
    // one kind in 2 of 4096 cases.
    for (int i = 0; i < 12 && !(seen[0] && seen[1]); ++i) seen[isPushed()] = true;
    EXPECT_TRUE(seen[0] && seen[1]);
}

TEST_F(FairgroundTour, SurvivesBadAnswers) {
    Sit();
    for (const int segment : {-1, 12})
        ExpectToSurvive(fmt::format(
            R"({{"wins": false, "damage": {{"bonus_result": [{{"bonus_id": 23801, "result": {{"target_segment_index": {}}}}}]}}}})",
            segment));
}

}

}
