/*
 * Plays the orbit machine and checks that two views of a round agree. After a turn, however it was
 * hurried or damaged, the symbols on the reels have to be those that the win calculation reads.
 * Separately, thousands of rounds are drawn directly from the local server's rules, and the
 * program's own line and scatter wins are held against what those rounds pay.
 */
#include "engine/ui/canvas/Canvas.h"
#include "local/Messages.h"
#include "local/rounds/Rounds.h"
#include "machines/MachineTour.h"
#include "machines/orbit/ORBWins.h"
#include "slot/engines2/stack/SlotMediator.h"
#include "slot/machine/Answers.h"
#include "slot/machine/MachineEvents.h"

namespace ZaruDovido::Slot {

namespace {

struct OrbitTour : MachineTour {
    OrbitTour() : MachineTour("orbit") {}

    ORB::ORBWins& wins() const { return *Ref(game().Get<ORB::ORBWins>()); }

    // Compares all 15 cells, five columns by three rows, with the symbols that the line wins are
    // counted on.
    void ExpectTheReelsToShowTheOutput() const {
        const auto& slot = *Ref(game().sceneObject->GetBelow<Zerad::SlotInstance>());
        for (int x = 0; x < 5; ++x)
            for (int y = 0; y < 3; ++y)
                EXPECT_EQ(slot.GetSymbol({x, y})->symbol.GetValue(), wins().lineWins->GetSymbol(x, y, 0).GetValue());
    }
};

TEST_F(OrbitTour, PlaysTheBaseGame) { TourBaseGame(); }
TEST_F(OrbitTour, PaysScatters) { TourFeature(R"({"feature": 1})", 1); }

// Each reel that may have a rocket gets one, and holds it.
TEST_F(OrbitTour, HoldsRocketsInFreeSpins) {
    TourFeature(
        R"({"feature": 3, "spins": [{"stops": [0, 18, 0, 0, 0]}, {"stops": [0, 0, 21, 0, 0]}, {"stops": [0, 0, 0, 22, 0]}]})",
        2.5);
}
TEST_F(OrbitTour, HasFairRounds) { ExpectFairRounds(); }

TEST_F(OrbitTour, IsEnteredByItsTile) {
    Start();
    // Gives the place of the tile's label once it lies left of x = 1200, and nothing as long as
    // the label is missing or too far to the right. The loop below drags the list until there is a
    // place.
    const auto placeOfTile = [&]() -> std::optional<Vector2> {
        for (const Label* const name : Find("Slot List")->GetAllBelow<Label>())
            if (const Vector2 place = Canvas::LocalToScreen(*name->sceneObject, {});
                name->GetText() == "STAR\nORBIT" && place.x < 1200)
                return place;
        return {};
    };
    for (int drags = 0; !placeOfTile(); ++drags) {
        // Bounds the search, so a tile that never appears fails the test instead of dragging
        // forever.
        ASSERT_LT(drags, 40);
        Drag("Slot List", {-250, 0});
        Run(1);
    }
    Stop("tile");
    TapAt(*placeOfTile());
    WaitFor("In Game");
    EXPECT_EQ(Get<int>("/enterGameInfo/gameId"), 30);
}

TEST_F(OrbitTour, ShowsItsResultWatchedOrHurried) {
    Sit();
    Play(R"({"stops": [8, 8, 27, 16, 3]})");
    ExpectTheReelsToShowTheOutput();
    Stop("rockets");
    WaitForText("LINE ");
    Stop("one line");
    // Each spin is left alone a little longer before it is hurried, from 0 to 1.1 seconds, and the
    // last three also run in turbo. The button is then pressed in every frame until the turn ends.
    for (int spin = 0; spin < 12; ++spin) {
        Noted<bool>("isTurbo").Set(spin >= 9);
        Begin("{}");
        Run(spin * 0.1);
        Finish([&] { MachineEvents::Channel{MachineEvents::SPIN_BUTTON}(MachineEvents::SPIN_BUTTON); });
        ExpectTheReelsToShowTheOutput();
    }
}

TEST_F(OrbitTour, CountsWhatTheServerPaysInEveryRound) {
    namespace Local = Korvane::Local;
    Sit();
    Json machine, kept;
    Prepare([&](Local::Call& call) { machine = call.catalogue["machines/orbit"]; });
    // The fixed seed makes a failing round come up again at the same place.
    std::mt19937_64 chance(1);
    auto& lines = *wins().lineWins;
    auto& scatters = *wins().scatterWin;
    for (int round = 0; round < 10'000; ++round) {
        // The first 30 rounds ask for features 0, 1 and 2 in turn, ten times each, so these are
        // covered whatever chance brings in the rest.
        const Json wish = round < 30 ? Json(Json::Object{{"feature", round % 3}}) : Json();
        const auto outcome = Local::Rounds::Spin({machine, kept, chance}, Json::Object{{"bet", BET}}, wish);
        std::vector<int> stops;
        for (const Json& stop : outcome.contents["result"]["reel_output_list"].Items())
            stops.push_back(Local::Whole(stop));
        // The stops have to be set before the wins are counted, as both calculations work on the
        // symbols that they select. The bet of 1,000 makes 50 for each line.
        lines.source->SetIndices(stops, 0);
        lines.Begin(BET, 1);
        lines.betPerLine = BET / 20;
        lines.CalcLineWins(Zerad::CombinationRule::LeftToRight, Zerad::CombinationMask::Combination1, false);
        scatters.Begin(BET, 1);
        scatters.CalcScatterWin();
        int64_t freeSpins = 0;
        for (const Json& bonus : outcome.contents["bonus_result"].Items())
            if (bonus["bonus_id"] == 1) freeSpins += Local::Whole(bonus["earn_credit"]);
        // Free spins are paid on top of the round's own symbols, so their credit is taken out of
        // the server's win before the two are compared.
        ASSERT_EQ(lines.earnCredit + scatters.earnCredit, outcome.win - freeSpins) << outcome.contents.Write();
    }
}

TEST_F(OrbitTour, SurvivesBadAnswers) {
    Sit();
    // These stops lie far outside a strip, in both directions. The reels and the win calculation
    // have to agree on the symbols all the same.
    Play(R"({"stops": [-1, 99, 40, 2147483647, -500]})");
    ExpectTheReelsToShowTheOutput();
    Tolerate("fewer stops than reels");
    ExpectToSurvive(R"({"damage": {"result": {"reel_output_list": [1, 2]}}})");
    for (const char* const spin :
         {R"({"custom": {"stops": [1, 2]}})", R"({"custom": {"stops": [1, 2, 3, 4, 5], "held_reels": [7]}})"})
        ExpectToSurvive(fmt::format(
            R"({{"wins": false, "damage": {{"bonus_result": [{{"bonus_id": 1, "spin_count": 1, "spins": [{}]}}]}}}})",
            spin));

    Tolerate("CommonError");
    Tolerate("refused with NOT_ENOUGH_CREDIT_ERROR");
    const int64_t credit = Get("/me/credit");
    // The server's player is emptied while the program still shows the old credit, so the spin
    // begins and is then refused. The stake has to come back, which is why the credit was read
    // before this.
    Prepare([](Korvane::Local::Call& call) { call.player.me.credit = 0; });
    Begin("{}");
    WaitUntil("the reels", [&] { return game().IsReady(); });
    EXPECT_EQ(Get("/me/credit"), credit);
    ExpectTheReelsToShowTheOutput();
}

}

}
