/*
 * Checks the grid of symbols itself: editing reels, reporting changes, saving and restoring,
 * overlay symbols, tall symbols and the layout of reels. Symbols are read back as strings of
 * digits, where row 0 is the first visible row, row -1 the spare one above it and row 3 the spare
 * one below. Several tests need a world frame between an edit and its check, because grid events
 * and layout are worked out once a frame.
 */
#include "slot/TestMachine.h"

#include "engine/base/Random.h"
#include "slot/engine/reels/layout/ReelLayoutGroup.h"
#include "slot/engine/reels/machine/BaseSlotMachineOverlay.h"

using namespace RedoDoror;

namespace {

struct SlotMachineTest : TestMachine {
    SlotMachineTest() {
        for (int reel = 0; reel < 3; ++reel) FillStrip(reel, "0123456789");
        CreateReels();
    }
    std::string AllShown(int from = 0, int to = 3) {
        return Shown(0, from, to) + " " + Shown(1, from, to) + " " + Shown(2, from, to);
    }
};

}

TEST_F(SlotMachineTest, EditsOfAReelMoveOnlyTheRowsAboveThem) {
    BaseReel& reel = machine.GetReel(0);
    EXPECT_EQ(Shown(0, -1, 4), "01234");
    // Row 2 and what lies below stay put. The new 7 takes row 1, the rows above move up by one,
    // and so the reel begins at row -1.
    reel.Insert(2, 1, SymbolInfo{.symbol = 7});
    EXPECT_EQ(reel.beginRow, -1);
    EXPECT_EQ(Shown(0, -2, 4), "012734");
    // Rows are 110 apart and row 1 lies in the middle at 0, so row -1 is at 2 * 110.
    EXPECT_EQ(machine.GetSymbol(0, -1)->rectTransform().GetAnchoredPosition().y, 220);
    reel.Remove(1, 1);
    EXPECT_EQ(reel.beginRow, 0);
    EXPECT_EQ(Shown(0, -1, 4), "01234");

    reel.Replace(0, 2, SymbolInfo{.symbol = 5});
    // Replace filled rows 0 and 1 with one SymbolInfo. Changing row 0 must leave the 5 in row 1
    // alone.
    machine.GetSymbol(0, 0)->symbolInfo->symbol = 6;
    EXPECT_EQ(Shown(0), "653") << "each has a record of its own";

    reel.ExpandTop(1);
    // Symbol 0 is the first of its strip, so the row added above it wraps round to the last one,
    // 9.
    EXPECT_EQ(Shown(0, -2, 0), "90");
    reel.ClearExpandTop();
    EXPECT_EQ(reel.RowCount(), 3);
    EXPECT_THROW(reel.GetSymbol(0, 9), std::out_of_range);
    EXPECT_EQ(AllShown().substr(3), " 123 123");
}

TEST_F(SlotMachineTest, TellsOnceAFrameThatItsGridHasChanged) {
    int changes = 0;
    std::vector<Vector4> expanded, contracted;
    machine.onChangedGrid.listeners.Add([&](Ref<BaseSlotMachine>) { ++changes; });
    machine.onExpandedTop.listeners.Add([&](Vector4 clipRange) { expanded.push_back(clipRange); });
    machine.onContractedTop.listeners.Add([&](Vector4 clipRange) { contracted.push_back(clipRange); });
    world.Frame(0.02);
    EXPECT_EQ(changes, 0);
    machine.GetReel(0).ExpandTop(1);
    machine.GetReel(1).ExpandTop(1);
    world.Frame(0.02);
    EXPECT_EQ(changes, 1);
    // Two reels grew in the same frame, yet there is one call. The height goes from 320 to 430
    // with one more row of 110, and the centre shifts by half of that, 55.
    EXPECT_EQ(expanded, (std::vector<Vector4>{{0, -55, 320, 430}}));
    machine.GetReel(0).ClearExpandTop();
    world.Frame(0.02);
    EXPECT_TRUE(contracted.empty()) << "another reel is as high";
    machine.GetReel(1).ClearExpandTop();
    world.Frame(0.02);
    EXPECT_EQ(contracted, (std::vector<Vector4>{{0, 0, 320, 320}}));
    // One for the frame in which both reels grew and one for each of the two frames in which a
    // reel shrank, even though the first of those left the height as it was.
    EXPECT_EQ(changes, 3);
}

TEST_F(SlotMachineTest, CanBeSavedSplitAndRestored) {
    machine.CreateOverlay().AddSymbol(1, 1, SymbolInfo{.symbol = 9});
    BaseSlotMachine& saved = machine.Save();
    machine.Shuffle({4, 5, 6});
    machine.overlay->Clear();
    const std::string shuffled = AllShown();

    GlobalReelStrips::Instance()->GetReelStrips()->singleStrip = true;
    machine.SplitPerSymbolReel(1);
    // Reel 1 falls apart into one reel for each of its three rows: 1 + 3 + 1.
    EXPECT_EQ(machine.reels.size(), 5u);
    // Shuffle puts the given place of the strip on row -1, so 5 there means 6, 7, 8 in the visible
    // rows. The split keeps the 7 of the middle row, and the reel after the split ones is
    // renumbered from 2 to 4.
    EXPECT_EQ(machine.GetReel(2).GetSymbol(1, 1)->symbolIndex(), 7);
    EXPECT_EQ(machine.GetReel(4).reelIndex, 4);

    machine.Load(saved);
    EXPECT_EQ(AllShown(-1, 4), "01234 01234 01234");
    EXPECT_NE(AllShown(), shuffled);
    // The 9 was on the overlay when the machine was saved, so Load must bring back that layer too.
    EXPECT_EQ(machine.GetPivotSymbol(1, 1)->symbolIndex(), 9);
    // What has left the machine waits in its pools.
    const size_t symbols = machine.GetSymbols().size() + 1;
    machine.Clear();
    machine.overlay->Clear();
    CreateReels();
    EXPECT_EQ(machine.GetSymbols().size() + 1, symbols);
}

TEST_F(SlotMachineTest, OverlaySymbolsCoverTheCellsOfTheReels) {
    Rectangle& above = SceneObject::Create("Overlay", machine.sceneObject).Add<Rectangle>();
    auto& overlay = machine.sceneObject->Add<SlotMachineOverlay>([&](SlotMachineOverlay& layer) {
        layer.slotMachine = &machine;
        layer.symbolsTransform = &above;
    });
    overlay.AddSymbol(2, 0, SymbolInfo{.symbol = 8});
    BaseSymbol& covering = overlay.AddSymbol(0, 2, SymbolInfo{.symbol = 7});
    // Added last but sorted first, since column 0 comes before column 2. The order of the child
    // objects follows.
    EXPECT_EQ(overlay.symbols[0], &covering) << "in the order of their cells";
    EXPECT_EQ(above.sceneObject->GetChildren()[0].get(), covering.sceneObject);
    const Vector3 onReel = machine.GetSymbol(0, 2)->sceneObject->WorldPosition();
    EXPECT_EQ(Vector2(covering.sceneObject->WorldPosition()), Vector2(onReel));
    EXPECT_LT(covering.sceneObject->WorldPosition().z, onReel.z);

    EXPECT_EQ(machine.GetPivotSymbol(0, 2), &covering);
    machine.ignoreOverlay = true;
    EXPECT_EQ(machine.GetPivotSymbol(0, 2), machine.GetSymbol(0, 2));
    EXPECT_TRUE(overlay.RemoveSymbol(0, 2));
    EXPECT_FALSE(overlay.RemoveSymbol(0, 2));
    EXPECT_EQ(overlay.symbolCount(), 1);
}

TEST_F(SlotMachineTest, APivotStandsForAllCellsOfItsSymbol) {
    FillStrip(0, "0112223456");
    machine.Shuffle({2, 0, 0});
    EXPECT_EQ(Shown(0), "222");
    // The lowest cell of a tall symbol is its pivot, here row 2.
    for (int row = 0; row < 3; ++row) EXPECT_EQ(machine.GetPivotSymbol(0, row), machine.GetSymbol(0, 2));
    // Cut by the lower end, it is completed below.
    machine.Shuffle({0, 0, 0});
    // The visible part ends at row 2 with the first 2 of three. The reel is extended to row 4,
    // past the usual spare row 3, so that the pivot exists.
    EXPECT_EQ(Shown(0, -1, 5), "011222");
    EXPECT_EQ(machine.GetPivotSymbol(0, 2), machine.GetSymbol(0, 4));
    // A pivot that is nowhere.
    machine.GetSymbol(0, 2)->symbolInfo->link->rowOffset = 100;
    // A link that leads outside the reel falls back to the symbol itself, and Skip must get
    // through with that link in place.
    EXPECT_EQ(machine.GetPivotSymbol(0, 2), machine.GetSymbol(0, 2));
    machine.Skip();
}

TEST_F(SlotMachineTest, ReelsStandOnTheGridOfTheirGroup) {
    auto& group = *machine.layoutGroup;
    group.rectTransform().SetSize({500, 500});
    machine.GetReel(1).ExpandTop(1);
    struct Case {
        bool gridBase;
        Alignment alignment;
        float top;  // how far the first reel is below the second
    };
    // Reel 1 has four rows and the others three. On a shared grid the extra row sticks out on top
    // by 110; otherwise the alignment shares out the difference: half of it at the middle, none at
    // the top, the whole at the bottom.
    for (const auto& [gridBase, alignment, top] :
         {Case{true, Alignment::UpperLeft, 110}, Case{false, Alignment::MiddleCenter, 55},
          Case{false, Alignment::UpperLeft, 0}, Case{false, Alignment::LowerRight, 110}}) {
        group.gridBase = gridBase;
        group.SetChildAlignment(alignment);
        group.SetDirty();
        world.Frame(0.02);
        std::vector<std::array<Vector3, 4>> corners;
        for (const auto& reel : machine.reels) corners.push_back(reel->rectTransform->GetWorldCorners());
        EXPECT_FLOAT_EQ(corners[1][1].y - corners[0][1].y, top);
        for (int i = 0; i < 3; ++i) EXPECT_FLOAT_EQ(corners[i][0].x, -250 + 110.0f * static_cast<float>(i));
    }

    // While automatic updates are off, the dirty mark is kept, not dropped. Switching them on
    // again is enough for the next frame to lay out the reels.
    group.autoUpdate = false;
    group.cellSize.x = 50;
    group.SetDirty();
    world.Frame(0.02);
    EXPECT_EQ(machine.GetReel(0).rectTransform->GetSize().x, 100);
    group.autoUpdate = true;
    world.Frame(0.02);
    EXPECT_EQ(machine.GetReel(0).rectTransform->GetSize().x, 50) << "the change has waited";
}
