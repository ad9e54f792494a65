/*
 * Checks a reel whose number of rows changes while its height stays the same. The fixture builds
 * one such reel by hand with a strip of ten symbols, and the tests then change its rows directly,
 * through a landing or through the shuffler. The row count of a result has to be set before the
 * stop is prepared, as the landing position depends on it.
 */
#include "engine/base/Random.h"
#include "slot/TestMachine.h"
#include "slot/engine/reels/GrandwaysReel.h"
#include "slot/engine/reels/layout/ReelLayoutGroup.h"
#include "spare/slot/engine/DefaultReelMovement.h"
#include "spare/slot/engine/GrandwaysRowCountShuffler.h"

using namespace RedoDoror;

namespace {

struct GrandwaysTest : TestMachine {
    // Make runs while the members are initialized, so moves has to be declared after the reel
    // whose component it fetches.
    GrandwaysReel& reel = Make();
    DefaultReelMovement& moves = *reel.Get<DefaultReelMovement>();

    // One reel of 7 rows in a height of 700.
    GrandwaysReel& Make() {
        FillStrip(0, "0123456789");
        // Without gaps, seven rows share the 700 evenly, 100 each.
        machine.layoutGroup->spacing = {};
        SceneObject& object = SceneObject::Create("Grandways", machine.reelsTransform->sceneObject);
        Rectangle& rectangle = object.Add<Rectangle>();
        object.Add<DefaultReelMovement>();
        GrandwaysReel& made = object.Add<GrandwaysReel>([&](GrandwaysReel& reel) {
            reel.rectTransform = &rectangle;
            reel.symbolsTransform = &SceneObject::Create("Symbols", &object).Add<Rectangle>();
            reel.movement = object.Get<DefaultReelMovement>();
        });
        machine.reels.push_back(&made);
        made.Initialize(machine, 0, {0, 0, 1, 7});
        return made;
    }
    std::string Visible() {
        std::string text;
        reel.VisitVisible([&](const BaseSymbol& symbol) { text += std::to_string(symbol.symbolIndex()); });
        return text;
    }
};

}

TEST_F(GrandwaysTest, KeepsItsHeightWithAnyNumberOfRows) {
    EXPECT_EQ(reel.unitSize().y, 100);
    reel.ChangeRowCount(3);
    EXPECT_FLOAT_EQ(reel.unitSize().y, 700 / 3.0f);
    // Fewer rows keep the lower end of the range: 3 of 7 are rows 4 to 6, and endRow is one past
    // the last.
    EXPECT_EQ(reel.beginRow, 4);
    EXPECT_EQ(reel.endRow, 7);
}

TEST_F(GrandwaysTest, LandsOnTheRowsOfItsResult) {
    moves.locked = true;
    for (const int rows : {7, 3, 5, 2, 7, 4})
        for (int index = 0; index < 10; ++index) {
            moves.SetSpinState(SpinState::Spinning);
            moves.velocity = {0, -3000, 0};
            for (int i = 0; i < 5; ++i) world.Frame(0.02);
            // One past the lowest symbol: index 3 with 5 rows gives 8, and 3 to 7 are seen.
            reel.nextIndex = index + rows;
            reel.SetNextRowCount(rows);
            moves.UpdateStopDisplacement();
            while (moves.displacement.y < -60) world.Frame(0.02);
            moves.SetSpinState(SpinState::Stopped);
            // The digits are repeated far enough for the longest case, 7 rows from index 9.
            EXPECT_EQ(Visible(), std::string("01234567890123456").substr(index, rows)) << rows << " rows at " << index;
            const Rectangle& top = reel.symbols[1]->rectTransform();
            // The topmost visible symbol must touch the upper edge, half of 700 above the centre,
            // whatever its height.
            EXPECT_NEAR(top.GetAnchoredPosition().y + top.GetSize().y / 2, 350, 0.01);
        }
}

TEST_F(GrandwaysTest, ShufflesRowCountsOnlyWhileItSpins) {
    auto& shuffler = machine.sceneObject->Add<GrandwaysRowCountShuffler>([](GrandwaysRowCountShuffler& shuffler) {
        // Takes chance out of whether a shuffle happens.
        shuffler.probability = 1;
        // The row counts stand first and their weights second: 2 rows never come up, 5 always do.
        shuffler.rowTable = {{2, 5}, {0, 1}};
    });
    shuffler.Shuffle(&reel);
    EXPECT_EQ(reel.RowCount(), 7);
    moves.SetSpinState(SpinState::Spinning);
    // Even a spinning reel keeps its rows until the shuffle is resumed.
    MessageDispatcher::Dispatch("OnSlotEvent", {"StopGrandwaysShuffle", 0, {}});
    shuffler.Shuffle(&reel);
    EXPECT_EQ(reel.RowCount(), 7);
    MessageDispatcher::Dispatch("OnSlotEvent", {"ResumeGrandwaysShuffle", 0, {}});
    shuffler.Shuffle(&reel);
    EXPECT_EQ(reel.RowCount(), 5);
    // The weights change places, so now 2 rows are certain. Index 2 lies outside the table of two
    // entries, and that call changes nothing.
    shuffler.SetRowTable(0, 2, 1);
    shuffler.SetRowTable(1, 5, 0);
    shuffler.SetRowTable(2, 9, 9);
    shuffler.Shuffle(&reel);
    EXPECT_EQ(reel.RowCount(), 2);
}
