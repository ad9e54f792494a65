/*
 * Tests the "express" machine: its tours, its coin feature, and jackpots that depend on the bet.
 * Two tests measure instead of only playing. One counts components after features, the other reads
 * a jackpot before and after time and bet change.
 */
#include "machines/MachineTour.h"

namespace ZaruDovido::Slot {

namespace {

struct ExpressTour : MachineTour {
    ExpressTour() : MachineTour("express") {}
};

TEST_F(ExpressTour, PlaysTheBaseGame) {
    TourBaseGame(R"({"stops": [20, 3, 5, 20, 9]})", R"({"stops": [15, 16, 12, 18, 1]})");
}
TEST_F(ExpressTour, HasFairRounds) { ExpectFairRounds(); }
TEST_F(ExpressTour, TurnsTrainsIntoCoins) { TourFeature(R"({"feature": 0, "round": 3})", 2.5); }

TEST_F(ExpressTour, ShowsWhatEachRoundPays) {
    Sit();
    PlayEachRound(0);
}

TEST_F(ExpressTour, KeepsNoObjectsOfItsFeatures) {
    const auto countAfter = [&](int round) {
        Begin(fmt::format(R"({{"feature": 0, "round": {}}})", round));
        Finish([&] { Hurry(); });
        // Two plain turns follow the feature before the count, so what it cleans up late isn't
        // counted.
        for (int i = 0; i < 2; ++i) Play(R"({"stops": [20, 3, 5, 20, 9]})");
        return flow().sceneObject->GetAllBelow<Component>(true).size();
    };
    Sit();
    // The first feature sets the measure, so objects that are made once and kept are in both
    // counts.
    const size_t afterFewCoins = countAfter(0);
    EXPECT_EQ(countAfter(2), afterFewCoins);
}

TEST_F(ExpressTour, SurvivesBadAnswers) {
    Sit();
    ExpectToSurvive(R"({"damage": {"bonus_result": [{"bonus_id": 2, "respins": [[7]]}]}})");
    ExpectToSurvive(
        R"({"damage": {"bonus_result": [{"bonus_id": 2, "respins": [[{"column": 7, "row": 1, "symbol": 9}]]}]}})");
}

TEST_F(ExpressTour, JackpotsGrowAndFollowTheBet) {
    // This changes the answer to entering, so it comes before Sit. At a bet of 1000 the first
    // three jackpots are open, and the last needs 2000.
    Amend("machines/express",
          R"({"enter": {"jackpot_info": {"base_bet": 200, "eligible_min_bet_per_jackpot": [200, 200, 1000, 2000]}}})");
    const auto isLocked = [&](std::string_view path) { return Find(path)->Get<Animator>()->GetBool("Lock"); };
    const auto readGrand = [&] {
        std::string text = Find("Jackpots/3/Credit")->Get<Label>()->GetText();
        // Without this, stoll would stop at the first comma.
        std::erase(text, ',');
        return std::stoll(text);
    };
    Sit();
    const int64_t locked = readGrand();
    EXPECT_GE(locked, 500 * BET);
    EXPECT_FALSE(isLocked("Jackpots/2"));
    EXPECT_TRUE(isLocked("Jackpots/3"));
    SetBet(2 * BET);
    EXPECT_FALSE(isLocked("Jackpots/3"));
    const int64_t open = readGrand();
    // Twice the bet gives at least twice the jackpot, and growth in the meantime may add to it.
    EXPECT_GE(open, 2 * locked);
    Run(5);
    EXPECT_GT(readGrand(), open);
}

}

}
