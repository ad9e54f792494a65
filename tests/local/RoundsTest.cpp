#include "local/rounds/Rounds.h"

#include <gtest/gtest.h>

namespace Korvane::Local::Rounds {

namespace {

TEST(RoundsTest, TakesWhatOlderSaveFilesHaveKeptAtEachBet) {
    const Json machine = Json::Parse(R"({"heights": [1], "wager": 20, "pays": [[]], "strips": [["0"]]})");
    Json kept = Json::Parse(R"({"progress": {"200": 14, "400": 3}, "bets": {"400": {"progress": 5}},
        "frames": {"600": {"spin_count_for_end": 2}}, "custom": {"wilds_per_bet": [{"bet": 800, "ghosts": 1, "skeletons": 4}]}})");
    std::mt19937_64 chance(1);
    for (int visit = 0; visit < 2; ++visit) {
        Enter({machine, kept, chance});
        EXPECT_EQ(kept["bets"], Json::Parse(R"({"400": {"progress": 5}, "200": {"progress": 14},
            "600": {"custom": {"frames": {"spin_count_for_end": 2}}}, "800": {"custom": {"ghosts": 1, "skeletons": 4}}})"));
    }
}

}

}
