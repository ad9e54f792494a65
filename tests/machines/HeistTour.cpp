/*
 * Plays the heist machine through MachineTour's steps, on strips rewritten before sitting down
 * where a test needs certain symbols. It covers added reels, prizes that follow the bet, jackpots
 * and tall wilds that are nudged into view.
 */
#include "machines/MachineTour.h"
#include "slot/machine/symbols/SymbolLook.h"

namespace ZaruDovido::Slot {

namespace {

struct HeistTour : MachineTour {
    HeistTour() : MachineTour("heist") {}
};

TEST_F(HeistTour, PlaysTheBaseGame) { TourBaseGame(); }
TEST_F(HeistTour, HasFairRounds) { ExpectFairRounds(); }

// As many reels as there is room for, beside a tall wild.
TEST_F(HeistTour, AddsReels) {
    Rewrite(R"({"strips": [["000", "d56", "d67", "d78", "b89"], ["5b617b829c36b4a57b281963b74a8c952"]]})");
    TourFeature(
        R"({"stops": [0, 0, 0, 0, 0], "twists": {"goes_on": 100, "symbols": [[5, 12], [6, 12], [11, 4], [12, 3]]}})",
        4);
}

// The bet was changed while they were hidden.
TEST_F(HeistTour, PrizesOnReelsThatJoinFollowTheBet) {
    constexpr int PRIZE = 11;
    Sit();
    // Changed before the feature begins, so labels written for the old bet would show up below.
    SetBet(2 * BET);
    Begin(R"({"feature": 0})");
    WaitUntil("the long reels", [&] { return Hurry(), Text("Stage/Title").starts_with("LOOT"); });
    // A set keeps each text once, however many prizes are on the reels.
    std::set<std::string> prizes;
    flow().reels().machine().Visit([&](BaseSymbol& symbol) {
        if (symbol.symbolIndex() == PRIZE) prizes.insert(symbol.Get<SymbolLook>()->text->GetText());
    });
    EXPECT_FALSE(prizes.empty());
    for (const std::string& prize : prizes)
        EXPECT_TRUE((std::set<std::string>{"1,000", "2,000", "4,000", "6,000", "10.0K"}.contains(prize))) << prize;
    Finish([&] { Hurry(); });
}

// Two wheels or more. At this bet, the last jackpot can't be won.
TEST_F(HeistTour, MultipliesAndWinsJackpots) {
    Sit();
    // Only the joined wheel differs between the calls; the other twists are fixed, so the least
    // win depends on the wheel alone.
    const auto play = [this](std::string_view wheel) {
        return Play(fmt::format(
            R"({{"feature": 0, "twists": {{"goes_on": 0, "symbols": [[12, 1]], "values": [0, 0, 0, 0, 0], "joined_wheel": {}}}}})",
            wheel));
    };
    EXPECT_GE(play("[[2, 1]]"), 2 * 10 * BET);
    EXPECT_GE(play("[[6, 1], [9, 1000]]"), 2 * 100 * BET);
}

// The wild of the first reel comes to its rest in one piece, and pays as such.
TEST_F(HeistTour, NudgesTallWilds) {
    Rewrite(R"({"strips": [["00056789", "5", "5", "7", "8"], ["5"]]})");
    Sit();
    // The wild fills places 0 to 2 of eight. Stops 1 and 2 show its lower part, with two rows and
    // one row of it; stops 6 and 7 show its upper part, with one and two. After the nudge all
    // three rows must be wild.
    for (const int stop : {1, 2, 6, 7}) {
        Begin(fmt::format(R"({{"stops": [{}, 0, 0, 0, 0]}})", stop));
        Finish();
        Stop(fmt::format("stopped at {}", stop));
        for (int row = 0; row < 3; ++row) EXPECT_EQ(flow().reels().SymbolAt({0, row}).symbolIndex(), 0) << stop;
    }
}

TEST_F(HeistTour, SurvivesBadAnswers) {
    Sit();
    // The damage ranges from a nudge on column 5 to reels with one cell or none and a jackpot
    // index of 7.
    for (const char* const damage :
         {R"("custom": {"nudges": [{"column": 5, "rows": 1}]})",
          R"("bonus_result": [{"bonus_id": 23801, "result": {"reels": [[[5, 0], [5, 0], [5, 0]]]}}])",
          R"("bonus_result": [{"bonus_id": 23801, "result": {"reels": [[[12, 10], [5, 0], [5, 0]]]}}])",
          R"("bonus_result": [{"bonus_id": 23801, "result": {"reels": [[[5, 0]], [], [], [], []]}}])",
          R"("bonus_result": [{"bonus_id": 23802, "result": {"jackpot_index": 7}}])"})
        ExpectToSurvive(fmt::format(R"({{"wins": false, "damage": {{{}}}}})", damage));
}

}

}
