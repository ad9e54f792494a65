#include "local/rounds/Rounds.h"

#include <gtest/gtest.h>

#include <set>

#include "TestFolders.h"
#include "local/Catalogue.h"
#include "local/Messages.h"

namespace Korvane::Local::Rounds {

namespace {

// What a player sees of a bonus that takes its time. Empty for one that only names a prize or turns a wheel.
std::string StoryOf(const Json& bonus) {
    const auto isList = [](const auto& member) { return !member.second.Items().empty(); };
    if (std::ranges::none_of(bonus["result"].Members(), isList) && bonus["respins"].Items().empty()) return {};
    return bonus["result"].Write() + bonus["respins"].Write();
}

TEST(RoundsTest, NoEveningHasTheSameBonusTwice) {
    constexpr int EVENINGS = 20, BONUSES = 5;
    const Catalogue catalogue(InProject("content/server"));
    for (const auto& [id, machine] : catalogue.GetMachines())
        for (int64_t feature = 0; feature < std::ssize((*machine)["features"].Items()); ++feature) {
            if ((*machine)["features"].Items()[feature]["rounds"].Items().size() < 2) continue;
            std::mt19937_64 chance(1);
            int alike = 0;
            for (int evening = 0; evening < EVENINGS; ++evening) {
                Json kept;
                std::set<std::string> stories;
                bool isNew = true;
                for (int i = 0; i < BONUSES; ++i) {
                    const Json answer =
                        Spin({*machine, kept, chance}, Json::Object{{"bet", 1000}}, Json::Object{{"feature", feature}})
                            .contents;
                    const std::string story = StoryOf(answer["bonus_result"].Items().at(0));
                    isNew = isNew && (story.empty() || stories.insert(story).second);
                }
                alike += !isNew;
            }
            EXPECT_LE(alike, EVENINGS / 20) << (*machine)["game"]["gameTitle"].Text() << ", feature " << feature;
        }
}

// Two golden symbols would land in each window.
TEST(RoundsTest, MarksOnlySymbolsThatOpenAWindow) {
    const auto countMarks = [](int most) {
        const Json machine = Json::Parse(
            R"({"heights": [2], "wager": 20, "pays": [[], []], "strips": [["1"]], "features": [{"bonus_id": 1,
            "free_spins": {"count": 4, "windows": 1, "coins": [{"symbol": 1, "kinds": [[1, 0, 1]]}],
                           "twists": {"opening_windows": {"symbol": 1, "index": 1, "first": 1, "most": )" +
            std::to_string(most) + "}}}}]}");
        Json kept;
        std::mt19937_64 chance(1);
        const Json answer =
            Spin({machine, kept, chance}, Json::Object{{"bet", 200}}, Json::Object{{"feature", 0}}).contents;
        std::vector<int64_t> marks;
        for (const Json& spin : answer["bonus_result"].Items().at(0)["spins"].Items()) {
            Json::List windows = spin["windows"].Items();
            windows.push_back(spin);
            int64_t& count = marks.emplace_back();
            for (const Json& window : windows)
                for (const Json& entry : window["symbol_data"].Items()) count += Whole(entry["index"]);
        }
        return marks;
    };
    EXPECT_EQ(countMarks(4), (std::vector<int64_t>{2, 1, 0, 0})) << "all are open then";
    EXPECT_EQ(countMarks(100), (std::vector<int64_t>{2, 6, 18, 0})) << "no spin follows the last";
}

TEST(RoundsTest, NothingLandsOnTheDwarfsBoardThatOpensOrGrantsNothing) {
    const Catalogue catalogue(InProject("content/server"));
    const Json wish =
        Json::Parse(R"({"twists": {"finds": 0, "scatters": 0, "lands": 30, "symbols": [[12, 1], [19, 1], [20, 1]]}})");
    std::mt19937_64 chance(1);
    Json kept;
    for (int i = 0; i < 100; ++i) {
        const Json answer =
            Spin({catalogue["machines/dynamite"], kept, chance}, Json::Object{{"bet", 1000}}, wish).contents;
        int grants = 0;
        for (const Json& act : answer["bonus_result"].Items().at(0)["acts"].Items()) {
            EXPECT_TRUE(act.Find("open_rows") || act.Find("spins")) << act.Write();
            grants += act.Find("spins") != nullptr;
        }
        EXPECT_LE(grants, 1);
    }
}

TEST(RoundsTest, FreeSpinsNeverShowWhatWouldWinNothingInThem) {
    const Json machine =
        Json::Parse(R"({"heights": [1, 1, 1], "wager": 20, "pays": [[], []], "strips": [["01", "01", "01"]],
        "features": [{"bonus_id": 1, "symbol": 1, "needed": 3, "free_spins": {"count": 50}}]})");
    Json kept;
    std::mt19937_64 chance(1);
    const Json answer = Spin({machine, kept, chance}, Json::Object{{"bet", 20}}, Json::Object{{"feature", 0}}).contents;
    const Json::List& spins = answer["bonus_result"].Items().at(0)["spins"].Items();
    EXPECT_EQ(spins.size(), 50);
    for (const Json& spin : spins) EXPECT_NE(spin["result"]["reel_output_list"], Json::Parse("[1, 1, 1]"));
}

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
