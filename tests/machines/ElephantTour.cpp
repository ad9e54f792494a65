/*
 * Checks the "elephant" machine, whose reels grow and keep their heights for each bet. Heights
 * reads the visible counts from the reel data, and the tests compare them before and after turns,
 * changes of bet and a bought bonus. The twists in the JSON decide whether reels expand, so tests
 * of something else turn that off.
 */
#include "engine/motion/animator/Animator.h"
#include "machines/MachineTour.h"

namespace ZaruDovido::Slot {

namespace {

struct ElephantTour : MachineTour {
    ElephantTour() : MachineTour("elephant") {}

    // Returns a copy, so a result stays as it was when the reels grow later.
    std::vector<int> Heights() const {
        const auto& heights = flow().reels().data().visibleCounts;
        return {heights.begin(), heights.end()};
    }
};

TEST_F(ElephantTour, PlaysTheBaseGame) {
    TourBaseGame(R"({"wins": false, "twists": {"expands": 0}})", R"({"wins": true, "twists": {"expands": 0}})");
}
TEST_F(ElephantTour, HasFairRounds) { ExpectFairRounds(); }

TEST_F(ElephantTour, WinsTheFeaturesAboveFullReels) {
    TourFeature(R"({"twists": {"expands": 100, "gold": 0, "tiles": [[1, 1]]}})", 2.5,
                R"({"twists": {"expands": 100, "gold": 100}})");
}

TEST_F(ElephantTour, KeepsTheReelsOfEachBet) {
    Sit();
    // Only the three middle reels grow. The ways are the product of the heights: 4 * 5 * 5 * 5 * 4
    // = 2,000 for the grown ones, which is the number awaited below.
    const std::vector<int> low{4, 4, 4, 4, 4}, grown{4, 5, 5, 5, 4}, full{4, 7, 7, 7, 4};
    EXPECT_EQ(Heights(), low);
    Begin(R"({"twists": {"expands": 100, "gold": 0}})");
    WaitUntil("higher reels", [&] { return Text("Stage/Reels/Ways Left").starts_with("2,000"); });
    Stop("grown");
    Finish();
    EXPECT_EQ(Heights(), grown);
    // The other bet starts low and is then filled up. Back at BET the heights must be those grown
    // there, neither low nor full.
    SetBet(2000);
    EXPECT_EQ(Heights(), low);
    Play(R"({"twists": {"expands": 100, "gold": 100}})");
    EXPECT_EQ(Heights(), full);
    SetBet(BET);
    EXPECT_EQ(Heights(), grown);
}

// On the reels as they are, with music of their own.
TEST_F(ElephantTour, PlaysFreeSpins) {
    Sit();
    Begin(R"({"twists": {"expands": 0, "scatters": 0}})");
    WaitUntil("free spins", [this] { return Text("Stage/Title").find("SPINS") != std::string::npos; });
    EXPECT_EQ(flow().music, "Free_Spins_Music");
    EXPECT_EQ(Heights(), std::vector<int>({4, 4, 4, 4, 4}));
    // Hurry runs while the turn is finishing. The music is checked again only after that, when the
    // base game is back.
    EXPECT_GT(Finish([this] { Hurry(); }), 0);
    EXPECT_EQ(flow().music, "Music");
}

// Two of them add spins there, where the base game needs three.
TEST_F(ElephantTour, OneDrumAwaitsAnotherInFreeSpins) {
    Sit();
    Begin(R"({"twists": {"expands": 0, "scatters": 0}, "spins": [{"stops": [36, 0, 0, 0, 0]}]})");
    WaitUntil("free spins", [this] { return Text("Stage/Title").find("SPINS") != std::string::npos; });
    // The size is checked first, so the list is never indexed while it is empty. Exactly one drum
    // may show, and its animator must have reached the state "Expect".
    WaitUntil("one drum to glow", [this] {
        const auto drums = flow().reels().FindShown(SymbolAttribute::Scatter1);
        return drums.size() == 1 &&
               drums[0]->sceneObject->Find("Anchor/Look")->Get<Animator>()->GetState().Is("Expect");
    });
    // The test ends here, with the free spins still running.
    Stop("suspense");
}

TEST_F(ElephantTour, SellsSuperSpins) {
    Sit();
    EXPECT_GT(PlayBoughtBonus(), 0);
    SetBet(BET);
    // The bonus must leave no reel higher at BET.
    EXPECT_EQ(Heights(), std::vector<int>({4, 4, 4, 4, 4}));
}

TEST_F(ElephantTour, SurvivesBadAnswers) {
    Sit();
    // Heights, reels and positions are given too high, too few or not at all. Expanding is off in
    // the twists, so the reels change only through the damage.
    for (const char* const damage :
         {R"("row_count_per_reel": [4, 9, 4, 4, 4])", R"("row_count_per_reel": [4])",
          R"("custom": {"expand": {"reels": [0], "expand_types": [0]}})",
          R"("custom": {"expand": {"reels": [9], "expand_types": [0]}})", R"("custom": {"expand": {"reels": [1]}})",
          R"("bonus_result": [{"bonus_id": 23208, "result": {"jackpot_index": 9}}])",
          R"("custom": {"rushes": [{"top_reel_idx": 7}]})",
          R"("custom": {"rushes": [{"added_h1_positions": [{"reel": 0, "row": 9}]}]})"})
        ExpectToSurvive(fmt::format(R"({{"wins": false, "twists": {{"expands": 0}}, "damage": {{{}}}}})", damage));
}

}

}
