#include "machines/GoldenMachine.h"

using namespace RedoDoror;

namespace {

// Places on the strips: no win, 58 and 460 times the bet of a line, and three scatters.
const List<int> NOTHING{2, 19, 1, 17, 30}, SMALL{26, 9, 1, 18, 27}, BIG{2, 9, 4, 11, 27}, SCATTERS{5, 26, 18, 26, 0};

}

TEST_F(GoldenMachine, PaysWhatTheReelsShow) {
    host->results = {NOTHING, SMALL, BIG};
    Play();
    EXPECT_EQ(Credit(), 999'000);
    Play();
    EXPECT_EQ(Credit(), 998'000 + 58 * 50);
    EXPECT_EQ(Get("./turn/earnCredit"), 58 * 50);
    Click("Less");
    Run("Ready");
    Play();
    EXPECT_EQ(Credit(), 998'000 + 58 * 50 - 400 + 460 * 20);
    for (const LogLine& line : log.lines) ADD_FAILURE() << line.text;
}

TEST_F(GoldenMachine, PlaysFreeSpinsAtDoublePay) {
    host->results = {SCATTERS, NOTHING, SMALL, SCATTERS};
    for (int i = 0; i < 13; ++i) host->results.push_back(NOTHING);
    Play();
    EXPECT_TRUE(host->results.empty()) << "8 spins, and 8 more for the scatters among them";
    EXPECT_EQ(Credit(), 999'000 + 2 * 58 * 50);
    EXPECT_EQ(Get("./turn/earnCredit"), 2 * 58 * 50);
}

TEST_F(GoldenMachine, SurvivesBadAnswers) {
    host->results = {{}, {-1, 99, 32, 1000, -500}, NOTHING};
    Play();
    EXPECT_EQ(Credit(), 1'000'000) << "the bet of a spin that failed comes back";
    Play();
    Play();
    EXPECT_EQ(Credit(), 998'000 + Get("./game/earnCredit"));
}

TEST_F(GoldenMachine, NobodyBetsMoreThanHeHas) {
    MetaSystem::AddUserCredit(500 - Credit());
    Click("Spin");
    EXPECT_EQ(GetState(), "Ready");
    EXPECT_EQ(Credit(), 500);
}
