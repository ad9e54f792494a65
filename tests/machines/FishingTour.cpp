/*
 * Tests the "fishing" machine, where a frame decides which symbols pay and tickets lead to a round
 * shared with others. The twists in the JSON set the frame and how often tickets come, so a test
 * can rule the shared round out or fill it. The ranking is compared with what the turn really
 * pays.
 */
#include "machines/MachineTour.h"

namespace ZaruDovido::Slot {

namespace {

// Stop 0 of the first reel shows bubbles at its top, and stop 10 a ticket.
constexpr const char* FULL_ROOM =
    R"({"stops": [10, 0, 0, 0, 0], "twists": {"frame": [0, 0, 1, 1], "tickets_in_100_spins": 6000}})";

struct FishingTour : MachineTour {
    FishingTour() : MachineTour("fishing") {}
};

TEST_F(FishingTour, PlaysTheBaseGame) {
    TourBaseGame(R"({"stops": [0, 0, 0, 0, 0], "twists": {"frame": [0, 0, 1, 1], "tickets_in_100_spins": 0}})",
                 R"({"stops": [0, 0, 0, 0, 0], "twists": {"frame": [0, 2, 5, 3], "tickets_in_100_spins": 0}})");
}
TEST_F(FishingTour, HasFairRounds) { ExpectFairRounds(); }
TEST_F(FishingTour, AllFishTogether) { TourFeature(FULL_ROOM, 5); }

// The player among them, with what the server has paid him.
TEST_F(FishingTour, RanksAllWhoHaveFished) {
    Sit();
    Begin(FULL_ROOM);
    // Hurry runs only until the ranking is there, so that it isn't hurried away before it has been
    // read.
    const auto isRanked = [this] {
        if (!Find("Ranking")) Hurry();
        return Find("Ranking") != nullptr;
    };
    WaitUntil("the ranking", isRanked, 120);
    Run(1);
    Stop("ranking");
    // It stays empty if none of the five places says YOU, and then the comparison below fails.
    std::string mine;
    for (int place = 1; place <= 5; ++place)
        if (Text(fmt::format("Ranking/{}/Text Name", place)) == "YOU")
            mine = Text(fmt::format("Ranking/{}/Text Coins", place));
    std::erase(mine, ',');
    // The text was read before this, as Finish ends the turn and gives the credit to compare with.
    EXPECT_EQ(mine, std::to_string(Finish()));
}

// Two equal symbols in the frame pay together, and the same ones outside of it nothing.
TEST_F(FishingTour, PaysOnlyWhatIsInTheFrame) {
    Rewrite(R"({"strips": [["111", "222", "333", "888", "099"], ["b", "b", "b", "b", "b"]]})");
    Sit();
    // A frame is column, row, width and height: [0, 1, 2, 2] covers two rows of the first two
    // reels.
    const auto play = [this](std::string_view frame) {
        return Play(fmt::format(R"({{"stops": [0, 0, 0, 0, 0], "twists": {{"frame": {}, "tickets_in_100_spins": 0}}}})",
                                frame));
    };
    // One pair pays 3,000 and the other 1,500, so 4,500 in all. The sign shows the first one
    // alone.
    EXPECT_EQ(play("[0, 1, 2, 2]"), 2 * 3 * BET / 2 + 2 * 3 * BET / 4);
    WaitUntil("the first win", [this] { return Text("Stage/Front/Sign") == "2 SYMBOLS PAY 3,000"; });
    EXPECT_EQ(play("[2, 2, 2, 1]"), BET / 2);
    EXPECT_EQ(play("[3, 2, 1, 3]"), 0);
    EXPECT_EQ(play("[4, 2, 1, 2]"), 0);
    WaitUntil("the stake of two tickets", [this] { return Text("Ashore/Stake/Text") == "33"; });
    EXPECT_GE(play("[4, 0, 1, 1]"), 10 * BET) << "a jackpot";
}

TEST_F(FishingTour, SurvivesBadAnswers) {
    Sit();
    // The first frame starts at column 3 and is 3 wide, so it would end beyond the fifth reel.
    for (
        const char* const damage :
        {R"("custom": {"frame": {"width": 3, "height": 1, "position": {"column": 3, "row": 0}}})", R"("custom": {})",
         R"("bonus_result": [{"bonus_id": 20601, "result": {}}])",
         R"("bonus_result": [{"bonus_id": 20601, "result": {"user_game_result_list": [{"enter_bet": 5}], "spin_list": [{"result": {"reel_output_list": [0, 0, 0, 0, 0]}}]}}])",
         R"("bonus_result": [{"bonus_id": 20600, "result": {"jackpot_index": 7}}])"})
        ExpectToSurvive(fmt::format(R"({{"damage": {{{}}}}})", damage));
}

}

}
