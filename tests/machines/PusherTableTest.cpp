/*
 * Plays the coin pusher's table by itself, stepping a World by hand instead of running the whole
 * machine. Prizes are either taken from spins of the local rounds or made up by the test; the
 * table gets them through Begin and is then stepped, in two of the tests until IsOver. A World is
 * made before the table is added to it. Seeded generators make a run repeatable, which the
 * comparison of frame rates depends on.
 */
#include <gtest/gtest.h>

#include <fstream>

#include "TestFolders.h"
#include "engine/base/Random.h"
#include "engine/content/BundleOpening.h"
#include "engine/object/World.h"
#include "local/Messages.h"
#include "local/rounds/Rounds.h"
#include "machines/pusher/CoinPusherController.h"

namespace ZaruDovido::Slot::CDZ {

namespace {

namespace Rounds = Korvane::Local::Rounds;
using Korvane::Local::Whole;

constexpr int64_t BET = 1000;

std::string ReadProjectFile(std::string_view path) {
    std::ifstream file(InProject(path));
    return {std::istreambuf_iterator<char>(file), {}};
}

// The values are handed over by position, so their order must follow the fields of ICPSItemData:
// token, item, bets, charged coins, shake, big coin.
std::vector<ICPSItemData> ReadPrizes(const Json& bonus) {
    std::vector<ICPSItemData> prizes;
    for (const Json& each : bonus["result"]["added_item_list"].Items()) {
        const auto number = [](const Json& json) { return static_cast<int>(Whole(json)); };
        const Json& event = each["event_data"];
        prizes.push_back({number(each["token_id"]), number(each["item_id"]), number(event["bet_multiplier"]),
                          number(event["charge_coin_count"]), event["trigger_shake"] == true,
                          event["big_coin_spawn"] == true});
    }
    return prizes;
}

// Adds up worth in bets, not in credit. MeasureShares uses it for the caught and for the offered
// prizes, so the bet itself drops out of the share.
int CountBets(const std::vector<ICPSItemData>& prizes) {
    int bets = 0;
    for (const ICPSItemData& prize : prizes) bets += prize.betMultiplier;
    return bets;
}

// The machine's table alone, as its content has it.
struct PusherTableTest : testing::Test {
    // Content is read from the project, while data and cache go to folders of the test. The
    // folders must be set before the bundle is opened.
    PusherTableTest() {
        Random::Seed(1);
        Files::SetFolders({InProject("content"), folders.root / "data", folders.root / "cache"});
        bundle = OpenBundle(InProject("content/machines/pusher"));
    }
    Ref<CoinPusherController> AddTable() const {
        return Clone(*bundle->Load<SceneObject>("Table")).Get<CoinPusherController>();
    }

    // The shares of what the offered prizes are worth that a player gets who drops a coin here and there.
    std::vector<double> MeasureShares(int games) const {
        const World world;
        const Ref<CoinPusherController> table = AddTable();
        Json kept;
        std::mt19937_64 chance(1);
        std::vector<double> shares;
        // Counts games, not spins: a spin without a bonus is skipped and adds no share.
        while (std::ssize(shares) < games) {
            const Rounds::Table seat{machine, kept, chance};
            const Json spin = Rounds::Spin(seat, Json::Object{{"bet", BET}}, Json()).contents;
            if (spin["bonus_result"].Items().empty()) continue;
            const Json& bonus = spin["bonus_result"].Items()[0];
            const auto prizes = ReadPrizes(bonus);
            table->Begin(prizes, static_cast<int>(Whole(bonus["result"]["initial_coin_count"])));
            // A coin falls at step 0 and then at every 20th, which is one per 0.4 of table time,
            // until the table itself says that the game is over.
            for (int step = 0; !table->IsOver(); ++step) {
                World::Current().Frame(0.02);
                if (step % 20 == 0) table->DropCoin();
            }
            // With 30 bets caught out of 40 offered the share is 75. The 100.0 comes first so that
            // the division isn't one of whole numbers. Afterwards the table runs on while its bar
            // pushes fully, before the next game begins on it.
            shares.push_back(100.0 * CountBets(table->GetCaught()) / CountBets(prizes));
            while (table->bar->IsPushingFully()) World::Current().Frame(0.02);
        }
        return shares;
    }

    // Members are destroyed in reverse order, so the bundle is gone before the folders are.
    const TestFolders folders;
    const Json machine = Json::Parse(ReadProjectFile("content/server/machines/pusher.json"));
    std::unique_ptr<Bundle> bundle;
};

// The payback of the machine rests on that. `PUSHER_GAMES=40` measures it closely.
TEST_F(PusherTableTest, PlayersCatchWhatTheServerReckonsWith) {
#ifdef __SANITIZE_ADDRESS__
    GTEST_SKIP() << "The figures are the same without the sanitizers.";
#endif
    const char* const wanted = std::getenv("PUSHER_GAMES");
    const int games = wanted ? std::atoi(wanted) : 8;
    const std::vector<double> shares = MeasureShares(games);
    const double usual = std::reduce(shares.begin(), shares.end()) / games;
    fmt::print("players catch {:.0f} of a hundred, {:.0f} in the worst game\n", usual, std::ranges::min(shares));
    const Json& rules = machine["features"].Items().at(0)["twists"]["pusher_prizes"];
    // The mean may be off by ten points either way, as a few games scatter widely.
    // PusherTour::Collect catches prizes by the same figure, so a change to it moves the payback
    // there too.
    EXPECT_NEAR(usual, rules["usual"].Number(), 10);
}

TEST_F(PusherTableTest, ATesterPutsPrizesOfAKindOnTheEdge) {
    World world;
    const Ref<CoinPusherController> table = AddTable();
    world.Frame(0);
    table->Begin({{1, 0}, {2, 1}, {3, 2}}, 100);
    for (int i = 0; i < 100; ++i) world.Frame(0.02);
    const CDZCoinSpawner& spawner = *table->spawner;
    spawner.MoveToEdge(ItemType::STAR);
    int prizes = 0;
    for (const CDZItem* const item : spawner.GetItems()) {
        if (item->type == ItemType::COIN) continue;
        ++prizes;
        // Works in both directions: the star must lie exactly at the edge and the other prizes
        // must not. Comparing floats exactly is fine here, as no frame runs between the move and
        // the check.
        EXPECT_EQ(item->sceneObject->transform.position.z == spawner.initialCoinStart.z, item->type == ItemType::STAR);
    }
    EXPECT_EQ(prizes, 3);
}

TEST_F(PusherTableTest, TheGameIsTheSameAtEachFrameRate) {
    std::vector<std::vector<std::pair<int, float>>> games;
    for (const int rate : {10, 60, 1000}) {
        // Seeding anew for each rate gives the three games the same random numbers to start from.
        Random::Seed(1);
        World world;
        const Ref<CoinPusherController> table = AddTable();
        // The reference is good for this pass alone, since the next emplace_back may move the
        // lists.
        auto& won = games.emplace_back();
        table->onWon = [&](const ICPSItemData& prize, float place) { won.emplace_back(prize.tokenId, place); };
        std::vector<ICPSItemData> prizes;
        // Twelve tokens go through the kinds in turn. Token 3 also shakes the table and token 4
        // brings a big coin, so both effects are part of the comparison.
        for (int token = 0; token < 12; ++token)
            prizes.push_back({token, token % PRIZES, 1, 0, token == 3, token == 4});
        world.Frame(0);
        table->Begin(prizes, 0);
        for (int i = 0; i < 25; ++i) table->spawner->SpawnCoinRandomPos();
        while (!table->IsOver()) world.Frame(1.0 / rate);
    }
    // Guards the comparisons below, which would also hold for three empty lists.
    EXPECT_GT(games[0].size(), 2);
    // Tokens, their order and the places must match exactly, floats included, so nothing on the
    // table may depend on the length of a frame.
    EXPECT_EQ(games[0], games[1]);
    EXPECT_EQ(games[0], games[2]);
}

}

}
