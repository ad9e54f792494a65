/*
 * Plays bonus rounds from fixed random seeds and checks rules that hold over a whole round, or
 * over many. Spin gets a table, made of a machine, what it has kept and a source of chance,
 * together with the bet and a wish that picks the feature or bends its twists. The tests then walk
 * through the answer's contents. Some machines come from the server's content, others are tiny
 * ones written in place so that the result can be worked out by hand. Whether kept is made anew or
 * carried on decides what a machine remembers between rounds.
 */
#include "local/rounds/Rounds.h"

#include <gtest/gtest.h>

#include <map>
#include <set>
#include <span>

#include "TestFolders.h"
#include "local/Catalogue.h"
#include "local/Messages.h"

namespace Korvane::Local::Rounds {

namespace {

// What a player sees of a bonus that takes its time. Empty for one that only names a prize or turns a wheel.
std::string StoryOf(const Json& bonus) {
    // A round has a story if some member of its result is a list with entries, or if it has
    // respins. The story is then the written JSON of both, so two rounds are alike only if they
    // match in everything.
    const auto isList = [](const auto& member) { return !member.second.Items().empty(); };
    if (std::ranges::none_of(bonus["result"].Members(), isList) && bonus["respins"].Items().empty()) return {};
    return bonus["result"].Write() + bonus["respins"].Write();
}

TEST(RoundsTest, NoEveningHasTheSameBonusTwice) {
    constexpr int EVENINGS = 20, BONUSES = 5;
    const Catalogue catalogue(InProject("content/server"));
    for (const auto& [id, machine] : catalogue.GetMachines())
        for (int64_t feature = 0; feature < std::ssize((*machine)["features"].Items()); ++feature) {
            // A feature with fewer than two rounds to choose from is passed over.
            if ((*machine)["features"].Items()[feature]["rounds"].Items().size() < 2) continue;
            std::mt19937_64 chance(1);
            int alike = 0;
            for (int evening = 0; evening < EVENINGS; ++evening) {
                // Each evening begins with nothing kept, while the source of chance runs on, so
                // evenings differ from each other.
                Json kept;
                std::set<std::string> stories;
                bool isNew = true;
                for (int i = 0; i < BONUSES; ++i) {
                    const Json answer =
                        Spin({*machine, kept, chance}, Json::Object{{"bet", 1000}}, Json::Object{{"feature", feature}})
                            .contents;
                    const std::string story = StoryOf(answer["bonus_result"].Items().at(0));
                    // Rounds without a story never count as repeated. A set refuses a second equal
                    // entry, which marks the whole evening once, however many repeats follow.
                    isNew = isNew && (story.empty() || stories.insert(story).second);
                }
                alike += !isNew;
            }
            // 20 / 20 allows one evening with a repeat for each feature.
            EXPECT_LE(alike, EVENINGS / 20) << (*machine)["game"]["gameTitle"].Text() << ", feature " << feature;
        }
}

// Two golden symbols would land in each window.
TEST(RoundsTest, MarksOnlySymbolsThatOpenAWindow) {
    // The only reel is two high and its strip holds nothing but symbol 1, so each window shows two
    // of them and each mark opens one more window. With room for 100, one window gives 2 marks,
    // three give 6 and nine give 18. With room for 4, the second spin can mark only one, as three
    // windows are already open.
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
            // The spin's own window is not in its list of further windows, so it is added to be
            // counted too.
            windows.push_back(spin);
            int64_t& count = marks.emplace_back();
            // The twist gives marked symbols the index 1, so the sum of the indexes is the number
            // of marks.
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
    // The wish bends the twists toward the symbols under test, so that a hundred rounds are enough
    // to meet them. What is kept runs on from round to round.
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
            // An act may open rows or grant spins, but a second act that grants spins in the same
            // bonus fails the test below.
            grants += act.Find("spins") != nullptr;
        }
        EXPECT_LE(grants, 1);
    }
}

// How many jackpots coins have won on a board whose symbols act, and how many of these another one took away.
std::pair<int, int> CountJackpots(const Json& bonus) {
    std::map<std::pair<int64_t, int64_t>, Json> jackpots;  // by cell
    int won = 0, lost = 0;
    for (int64_t respin = 0; respin < std::ssize(bonus["respins"].Items()); ++respin) {
        // Puts the coin's jackpot into its cell and looks at what was there. From none to one
        // counts as won, from one to another or to none as lost, and reading the same jackpot
        // again counts as neither.
        const auto read = [&](const Json& coin) {
            const Json before = std::exchange(jackpots[{Whole(coin["column"]), Whole(coin["row"])}], coin["jackpot"]);
            won += before.IsNull() && !coin["jackpot"].IsNull();
            lost += !before.IsNull() && before != coin["jackpot"];
        };
        // The coins of a respin are read before the acts of that respin, because the acts change
        // coins that already lie on the board.
        std::ranges::for_each(bonus["respins"].Items()[respin].Items(), read);
        for (const Json& act : bonus["acts"].Items())
            if (act["respin"] == respin) std::ranges::for_each(act["targets"].Items(), read);
    }
    return {won, lost};
}

TEST(RoundsTest, NoUpgradeTakesAwayAJackpotThatWasWon) {
    const Catalogue catalogue(InProject("content/server"));
    for (const auto& [title, wish] : std::initializer_list<std::pair<std::string, const char*>>{
             {"firework",
              R"({"twists": {"opens": 100, "first": 8, "coins": [[1, 1], [-1, 1]], "symbols": [[13, 2], [16, 1]]}})"},
             {"dynamite", R"({"twists": {"scatters": 0, "finds": 0, "lands": 20,
                 "symbols": [[12, 8], [15, 4], [18, 4], [21, 2], [22, 1]]}})"}}) {
        std::mt19937_64 chance(1);
        Json kept;
        int won = 0, lost = 0;
        for (int i = 0; i < 200; ++i) {
            // The list is copied, because the answer it belongs to ends with this statement.
            const Json::List bonuses =
                Spin({catalogue["machines/" + title], kept, chance}, Json::Object{{"bet", 1000}}, Json::Parse(wish))
                    .contents["bonus_result"]
                    .Items();
            for (const Json& bonus : bonuses) {
                const auto [wonThere, lostThere] = CountJackpots(bonus);
                won += wonThere;
                lost += lostThere;
            }
        }
        // Shows that there were jackpots to lose. Without enough of them, a loss of 0 would prove
        // nothing.
        EXPECT_GT(won, 50) << title;
        EXPECT_EQ(lost, 0) << title;
    }
}

// Of those that land behind a lock, and stay there, the next one to win gets all that has been added.
TEST(RoundsTest, OnlyAJackpotThatIsPaidBeginsAnew) {
    const Catalogue catalogue(InProject("content/server"));
    std::mt19937_64 chance(1);
    const Json wish = Json::Parse(R"({"feature": 0, "twists": {"lands": 1, "coins": [[-1, 1]],
        "values": [1, 1, 1, 1, 1, 1, 1, 1]}})");
    int paid = 0, passed = 0;
    for (int i = 0; i < 300; ++i) {
        // Every round starts from the same pot, so a change in its worth can only come from this
        // one spin.
        Json kept;
        const Table table{catalogue["machines/koi"], kept, chance};
        // Reads what the first jackpot is worth now, by entering the machine again.
        const auto worth = [&] { return Whole(Enter(table)["jackpot_list"].Items().at(0)["prev"]); };
        kept.Set("spins", 1000);  // which have added to it
        const int64_t before = worth();
        const Json answer = Spin(table, Json::Object{{"bet", 1000}}, wish).contents;
        const Json::List& respins = answer["bonus_result"].Items().at(0)["result"]["respin_list"].Items();
        bool isPaid = false, hasLanded = false;
        for (const Json& respin : respins)
            for (const Json& coin : respin["coins"].Items()) {
                // The fourth number of a coin names its jackpot, and 0 is the one that worth
                // reads.
                if (coin.Items().at(3) != 0) continue;
                hasLanded = true;
                // The first number is the coin's place. It is paid if the place is below the count
                // that is open at the end: with 8 open, place 7 is paid and place 8 stays locked.
                isPaid = isPaid || Whole(coin.Items()[0]) < Whole(respins.back()["open_count"]);
            }
        EXPECT_EQ(worth() < before, isPaid);
        paid += isPaid;
        passed += hasLanded && !isPaid;
    }
    // Both cases must come up more than 30 times in 300 rounds, or the comparison above would have
    // tested only one side.
    EXPECT_GT(std::min(paid, passed), 30);
}

TEST(RoundsTest, NoRoundEndsBeforeWhatItPromises) {
    const Catalogue catalogue(InProject("content/server"));
    std::mt19937_64 chance(1);
    Json kept;
    // Returns the first bonus by value, since the answer that holds it is gone once the lambda
    // returns.
    const auto play = [&](const std::string& title, std::string_view wish) {
        return Spin({catalogue["machines/" + title], kept, chance}, Json::Object{{"bet", 1000}}, Json::Parse(wish))
            .contents["bonus_result"]
            .Items()
            .at(0);
    };
    for (int i = 0; i < 2000; ++i) {
        const Json bonus = play("dragon", R"({"feature": 0})");
        // A row of eggs in one of the last three steps would not get its three respins. Taking the
        // last three requires that a round has at least that many steps.
        for (const Json& step : std::span(bonus["result"]["steps"].Items()).last(3))
            EXPECT_TRUE(step["win_symbol_positions"].IsNull()) << "three respins follow each row of eggs";
    }
    for (int i = 0; i < 300; ++i) {
        const Json bonus = play("medusa", R"({"feature": 1})");
        for (const Json& spin : bonus["spins"].Items()) {
            int64_t promised = 0;
            // Both lists of scatters announce spins, and their sum must be what the spin really
            // adds.
            for (const char* const list : {"scatter_before_medusa_power", "scatter_who_gets_medusa_power"})
                for (const Json& scatter : spin["custom"][list].Items()) promised += Whole(scatter["spin"]);
            EXPECT_EQ(Whole(spin["added_spin_count"]), promised);
        }
    }
}

TEST(RoundsTest, FreeSpinsNeverShowWhatWouldWinNothingInThem) {
    // Three of symbol 1 start the feature, but the free spins grant nothing for them. Each strip
    // holds 0 and 1, so by pure chance one window in eight would show all three, which is about
    // six in 50 spins.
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
    // Bet 400 is kept in both the old and the new form. The newer value 5 must stay, and the older
    // 3 must go.
    Json kept = Json::Parse(R"({"progress": {"200": 14, "400": 3}, "bets": {"400": {"progress": 5}},
        "frames": {"600": {"spin_count_for_end": 2}}, "custom": {"wilds_per_bet": [{"bet": 800, "ghosts": 1, "skeletons": 4}]}})");
    std::mt19937_64 chance(1);
    // The second visit finds the state already converted and must leave it as it is.
    for (int visit = 0; visit < 2; ++visit) {
        Enter({machine, kept, chance});
        EXPECT_EQ(kept["bets"], Json::Parse(R"({"400": {"progress": 5}, "200": {"progress": 14},
            "600": {"custom": {"frames": {"spin_count_for_end": 2}}}, "800": {"custom": {"ghosts": 1, "skeletons": 4}}})"));
    }
}

}

}
