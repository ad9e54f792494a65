/*
 * Plays the medusa machine through whole tours, through turns that are followed frame by frame
 * between Begin and Finish, and through answers that are damaged on purpose. PowerUps and
 * WheelWith write the JSON for these turns: the first asks for a respin with a chosen power-up,
 * the second puts a hand-made result into the answer itself. The last test needs no running
 * program and checks FindMergedRuns on a fixed board.
 */
#include "machines/MachineTour.h"
#include "machines/medusa/MDUBoard.h"

namespace ZaruDovido::Slot::MDU {

namespace {

struct MedusaTour : MachineTour {
    MedusaTour() : MachineTour("medusa") {}

    // One respin with many power-ups of a kind. Wheels stop on the minor jackpot and on the medusa.
    static std::string PowerUps(PowerUp kind) {
        // Doubled braces are literal ones for fmt, and only the single pair takes the number of
        // the kind. Each wheel is given one entry to stop on, 4 on the left and 11 on the right,
        // so a test can name the text under each pointer.
        return fmt::format(R"({{"feature": 0, "twists": {{"respins": 1, "symbols": [[11, 5], [1, 2], [12, 3]],
            "power_ups": [[{}, 1]], "left_wheel": [[4, 1]], "right_wheel": [[11, 1]]}}}})",
                           static_cast<int>(kind));
    }
    // An answer whose one respin brings a wheel, and these further results.
    static std::string WheelWith(std::string_view results, int symbol = POWER_UP) {
        // The board is blank but for one symbol, which a caller can replace with an unknown one
        // such as 99. The further results are pasted right behind the first one, so they have to
        // be empty or begin with a comma.
        Json::List outputs(COLUMNS * MOST_ROWS, BLANK);
        outputs[IndexOf({1, 0})] = symbol;
        return fmt::format(R"({{"wins": false, "damage": {{"bonus_result": [{{"bonus_id": 2, "result": {{
            "respin_reel_output_table": [{}], "power_up_table": [{{"power_up_type_list": [3]}}]}}}}{}]}}}})",
                           Json(outputs).Write(), results);
    }
    std::string Pointed(const std::string& wheel) const { return TextUnderPointer("Wheels/" + wheel, "Segments"); }
};

TEST_F(MedusaTour, PlaysTheBaseGame) { TourBaseGame(); }
TEST_F(MedusaTour, HasFairRounds) { ExpectFairRounds(300'000); }
TEST_F(MedusaTour, NudgesAndRespins) { TourFeature(R"({"feature": 0})", 3); }
TEST_F(MedusaTour, CountsFreeSpinsOnItsScatters) {
    TourFeature(R"({"feature": 1, "twists": {"added_spins": [[2, 1]]}, "spins": [{"wins": true}]})", 1.5);
}

TEST_F(MedusaTour, AwaitsTheThirdScatter) {
    Sit();
    // Samples the count in each frame and keeps the highest, so a count that has dropped again by
    // the end of the turn is still noticed.
    const auto countAwaited = [&](std::string_view stops) {
        int most = 0;
        Begin(fmt::format(R"({{"stops": {}}})", stops));
        Finish([&] { most = std::max(most, flow().reels().data().expectation.expectationCount()); });
        return most;
    };
    EXPECT_EQ(countAwaited("[0, 12, 0, 20, 0]"), 0) << "the first fills three cells";
    EXPECT_EQ(countAwaited("[0, 12, 0, 13, 0]"), 1);
}

TEST_F(MedusaTour, ScattersBringMoreOfTheFreeSpins) {
    Sit();
    Begin(R"({"feature": 1, "twists": {"spins": [[1, 1]], "added_spins": [[0, 1]]},
              "spins": [{"twists": {"chance": 100, "spins": [[2, 1]], "added_spins": [[1, 1]]}}]})");
    // The order of the waits is part of the test: the counter has to read 2 before the message and
    // 10 after it.
    WaitForText("FREE SPINS: 2");
    WaitForText("MORE FREE SPINS");
    Stop("more");
    WaitForText("FREE SPINS: 10");
    EXPECT_GT(Finish([&] { Hurry(); }), 0);
}

TEST_F(MedusaTour, PaysEachPowerUpToItsLimit) {
    Sit();
    for (int kind = 0; kind < 3; ++kind) {
        Begin(PowerUps(PowerUp(kind)));
        // This kind is expected to open a popup, which has to be awaited here, before Finish
        // begins to hurry the turn along.
        if (PowerUp(kind) == PowerUp::LevelUp) {
            WaitFor("Upgrade Popup");
            Run(0.6);
            Stop("level up");
        }
        bool hasSeenGain = false, hasSeenPay = false;
        Finish([&] {
            // The meters may be absent in a frame, so they are looked up before their text is
            // read. Below, std::exchange runs only when the condition before it holds, so each
            // Stop happens once, in the first frame that shows its subject.
            const std::string meters = Find("Stage/Meters") ? Text("Stage/Meters") : "";
            const bool hasGained = meters.find("×2") != meters.npos || meters.find("80 LINES") != meters.npos;
            if (hasGained && !std::exchange(hasSeenGain, true)) Stop(fmt::format("board {}", kind));
            if (Find("Stage/Tall Reels") && !std::exchange(hasSeenPay, true)) Stop(fmt::format("merged {}", kind));
            Hurry();
        });
        // Random positions raise neither the multiplier nor the number of lines, so neither text
        // may appear for them.
        EXPECT_EQ(hasSeenGain, PowerUp(kind) != PowerUp::RandomPosition);
    }
}

TEST_F(MedusaTour, SpinsItsWheelsToTheirOwnMusic) {
    TourFeature(PowerUps(PowerUp::Wheel), 4);
    Begin(PowerUps(PowerUp::Wheel));
    WaitFor("Stage/Wheels");
    EXPECT_EQ(flow().music, "Wheel Game BGM");
    WaitFor("Jackpot Banner");
    // These texts belong to the entries 4 and 11 that PowerUps sets for the wheels.
    EXPECT_EQ(Pointed("Left"), "MINOR");
    EXPECT_EQ(Pointed("Right"), "🐍 ×5");
    WaitFor("Wheel Result Popup");
    Run(1.7);
    Stop("wheel win");
    WaitUntilGone("Stage/Wheels");
    EXPECT_EQ(flow().music, "Bonus_Music");
    // The snake's ×5 has to show in the win: it must exceed 5 * 25 * 1000 = 125,000.
    EXPECT_GT(Finish([&] { Hurry(); }), 5 * 25 * BET);
}

TEST_F(MedusaTour, SurvivesBadAnswers) {
    Sit();
    ExpectToSurvive(R"({"damage": {"custom": {"base_final_output_list": [[1, 1]]}}})");
    ExpectToSurvive(
        R"({"damage": {"bonus_result": [{"bonus_id": 2, "result": {"respin_reel_output_table": [[1]]}}]}})");
    ExpectToSurvive(
        R"({"damage": {"bonus_result": [{"bonus_id": 1, "result": {"scatter_before_medusa_power": [{"col": 9}]}}]}})");

    // The wheel symbol comes first without any wheel result, then with a result for the right
    // wheel alone. The music has to be that of the base game again after both.
    for (const char* const wheel : {"", R"(, {"bonus_id": 3, "result": {"right_wheel_index": 12}})"}) {
        ExpectToSurvive(WheelWith(wheel));
        EXPECT_EQ(flow().music, "Music");
    }
    ExpectToSurvive(WheelWith("", 99));
    ExpectToSurvive(
        WheelWith(R"(, {"bonus_id": 3, "uid": "unknown", "needs_claim": true, "earn_credit": 5, "result": {}})"));
}

TEST(MedusaBoardTest, MergesTheRunsThatAWinningLineTouches) {
    constexpr int M = MEDUSA, W = WHEEL_MEDUSA, _ = BLANK;
    // Rows run downwards and columns across. The first column is full of medusas, the second has
    // them in rows 0, 1 and 4 with a wheel in row 3, and the third in rows 3 and 4.
    const BoardRows rows = {{M, M, _, M, _}, {M, M, _, _, _}, {M, _, _, _, _}, {M, W, M, _, _}, {M, M, M, _, _}};
    const auto merged = [&](LineRows line) { return FindMergedRuns(rows, {line}); };
    using Runs = std::vector<MergedRun>;
    EXPECT_EQ(merged({2, 2, 2, 2, 2}), Runs()) << "one medusa wins nothing";
    // A run is named by its column, its last row and its length: rows 0 and 1 of column 1 give
    // {{1, 1}, 2}. The medusa in column 3 lies behind a blank, so it adds no run.
    EXPECT_EQ(merged({0, 0, 0, 0, 0}), (Runs{{{0, 4}, 5}, {{1, 1}, 2}})) << "not beyond the gap";
    EXPECT_EQ(merged({3, 3, 3, 3, 3}), (Runs{{{0, 4}, 5}, {{2, 4}, 2}})) << "a wheel's cell leads on, but isn't merged";
}

}

}
