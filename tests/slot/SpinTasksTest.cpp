/*
 * Runs task graphs written as JSON against a real machine and checks what they leave behind. The
 * helpers Task, Edit and Create build the text of single tasks, which tests join with commas into
 * a sequence for Run. Values pass between tasks through variables on the game's blackboard: {"$":
 * "name"} refers to one, saveAs writes one, and Saved reads it back in the test. The strips hold 1
 * and 3 twice in a row, which gives the reels tall symbols.
 */
#include "blackboard/BlackboardUtils.h"
#include "engine/base/Log.h"
#include "slot/TestMachine.h"
#include "slot/engine/reels/layout/ReelLayoutGroup.h"
#include "slot/engine/reels/machine/BaseSlotMachineOverlay.h"
#include "slot/engine/reels/movement/SpinSequenceObject.h"

using namespace RedoDoror;

namespace {

struct SpinTasksTest : TestMachine {
    SpinTasksTest() {
        for (int reel = 0; reel < 3; ++reel) FillStrip(reel, "0112334567");
    }
    // With the namespace and the machine.
    static std::string Task(std::string_view name, std::string_view fields = "") {
        // Doubled braces are fmt's way to print one brace. The comma is added just when there are
        // fields, as JSON allows none before a closing brace.
        return fmt::format(R"({{"type": "RedoDoror.Tasks.Actions.{}"{}{}}})", name, fields.empty() ? "" : ", ", fields);
    }
    static std::string Edit(std::string_view name, std::string_view fields = "") {
        return Task(fmt::format("Contents.{}", name),
                    fmt::format(R"("slotMachine": {{"$": "machine"}}{}{})", fields.empty() ? "" : ", ", fields));
    }
    std::string Create() { return Task("CreateSlotMachine", R"("column": 3, "row": 3, "visibleCounts": [3, 3, 3])"); }
    // T must be the type the task has stored: a Cell for SetIndexToCell, a Ref<SceneObject> for
    // GetPivotSymbol.
    template <class T>
    T Saved(std::string_view name) {
        return Blackboard::Of(game)->GetValue<T>(name);
    }
};

}

TEST_F(SpinTasksTest, AGraphSpinsTheMachineToItsResult) {
    SpinSequenceObject sequence;
    sequence.normalSequences = {{0.3f, {0, 0.2f, 0.1f}, {}}};
    ContentCustomData::Instance()->spinSequence = &sequence;
    std::string stops;
    // Notes the number of a reel as it prepares to stop, so "012" below proves the order as well
    // as the count.
    movement.onPrepareStoppedReel.listeners.Add([&](int reel) { stops += std::to_string(reel); });

    EXPECT_EQ(Run(Create() + "," + Task("SpinSlotMachine")), Status::Success);
    EXPECT_EQ(slot.slotMachine, machine.sceneObject);
    world.Frame(0.02);
    EXPECT_TRUE(movement.IsSpinning());
    const double start = world.clock.time;
    // The result is set while the reels still spin, before the first StopReel. There is no reel 3:
    // waiting for the one before it with the condition Stopped means waiting for the last reel to
    // come to rest.
    EXPECT_EQ(Run(Task("WaitSpinDelay", R"("spinTime": 0.02)") + "," +
                  Task("UpdateSlotMachineIndices", R"("slotMachine": {"$": "machine"}, "indices": [1, 5, 9])") + "," +
                  Task("StopReel") + "," + Task("WaitReelStopDelay", R"("reelIndex": 1)") + "," +
                  Task("StopReel", R"("reelIndex": 1)") + "," + Task("WaitPrevReelState", R"("reelIndex": 2)") + "," +
                  Task("StopReel", R"("reelIndex": 2)") + "," +
                  Task("WaitPrevReelState", R"("reelIndex": 3, "condition": "Stopped")")),
              Status::Success);
    EXPECT_GT(world.clock.time - start, 0.5);
    EXPECT_EQ(stops, "012");
    EXPECT_TRUE(movement.IsStopped());

    // The deck of the same result agrees with what the reels show.
    EXPECT_EQ(
        Run(R"({"type": "Korvane.Tasks.Actions.Contents.UpdateDeck", "indices": [1, 5, 9], "targetBB": "./deck"})"),
        Status::Success);
    for (int reel = 0; reel < 3; ++reel)
        for (int row = 0; row < 3; ++row)
            EXPECT_EQ(slot.deck->GetSymbol(reel, row)->symbol, machine.GetSymbol(reel, row)->symbolIndex());
}

TEST_F(SpinTasksTest, MachinesAreBuiltInTheirShapes) {
    struct Case {
        const char* task;
        int reels;
        Grid last;
    };
    // The fixture fills strips 0 to 2, while the spot machines here have five reels.
    GlobalReelStrips::Instance()->GetReelStrips()->singleStrip = true;
    for (const auto& [task, reels, last] :
         {Case{"CreateSlotMachine", 2, {1, 1, 2, 3}}, Case{"CreateClassicSlotMachine", 2, {1, 0, 2, 4}},
          Case{"CreateSpotSlotMachine", 5, {0, 2, 1, 3}}, Case{"CreateClassicSpotSlotMachine", 5, {0, 1, 1, 4}}}) {
        const bool isSpot = reels == 5;
        machine.Clear();
        EXPECT_EQ(Run(Task(task, isSpot ? R"("column": 2, "row": 3, "reelCount": 5, "visibleCounts": [1, 1, 1, 1, 1])"
                                        : R"("column": 2, "row": 3, "visibleCounts": [3, 2])")),
                  Status::Success);
        // Has to stop the test on failure, since back() below needs at least one reel.
        ASSERT_EQ(machine.reels.size(), size_t(reels)) << task;
        const Grid& reel = *machine.reels.back();
        EXPECT_EQ(std::tie(reel.beginColumn, reel.beginRow, reel.endColumn, reel.endRow),
                  std::tie(last.beginColumn, last.beginRow, last.endColumn, last.endRow))
            << task;
    }
}

TEST_F(SpinTasksTest, TasksEditAndLinkSymbols) {
    Run(Create() + "," + Task("InitializeCustomSymbols", R"("slotMachine": {"$": "machine"}, "indices": [0, 0, 0])"));
    world.Frame(0.02);
    BaseSymbol& symbol = *machine.GetSymbol(1, 1);
    // Gives the symbol an attribute beforehand, so that Or can be told from a plain assignment:
    // both must be present afterwards.
    symbol.symbolInfo->mask = SymbolAttribute::Scatter1;
    Run(Edit("InitializeSlotSymbol",
             R"("cell": {"column": 1, "row": 1}, "symbolIndex": 7, "Operation": "Or", "attribute": "Wild")"));
    EXPECT_EQ(symbol.symbolIndex(), 7);
    EXPECT_EQ(symbol.symbolInfo->mask, SymbolAttribute::Scatter1 | SymbolAttribute::Wild);

    Run(Edit("LinkSuperStackingSlotSymbolSafe",
             R"("cell": {"column": 2, "row": 2}, "stackingRowCount": 3, "stackingColCount": 2)"));
    // The cell in the task becomes the pivot and the stack reaches up from it, so row 0 of column
    // 2 answers with row 2.
    EXPECT_EQ(machine.GetPivotSymbol(2, 0), machine.GetSymbol(2, 2));
    Run(Edit(
        "LinkColumnsSlotSymbol",
        R"("cell": {"column": 0, "row": 2}, "stackingRowCount": 2, "stackingColCount": 2, "linkedColumns": [0, 2])"));
    // Cell 2,1 lay in the previous stack and now follows the new link. Columns 0 and 2 belong
    // together here although column 1 between them is not in the list.
    EXPECT_EQ(machine.GetPivotSymbol(2, 1), machine.GetSymbol(0, 2));

    Run(Edit("GetPivotSymbol", R"("cell": {"column": 2, "row": 1}, "saveAs": {"$": "found"})"));
    EXPECT_EQ(Saved<Ref<SceneObject>>("found"), machine.GetSymbol(0, 2)->sceneObject);
    Run(Task("Contents.GetSymbolPosition", R"("column": 2, "row": 2, "saveAs": {"$": "position"})"));
    EXPECT_EQ(Vector2(Saved<Vector3>("position")), Vector2(machine.GetSymbol(2, 2)->sceneObject->WorldPosition()));
    // With five columns, 12 is column 12 % 5 = 2 and row 12 / 5 = 2; the way back gives 2 * 5 + 2
    // = 12. The second task reads the variable the first has written.
    Run(Task("Contents.SetIndexToCell", R"("totalColumn": 5, "index": 12, "saveAs": {"$": "cell"})") + "," +
        Task("Contents.SetCellToIndex", R"("totalColumn": 5, "cell": {"$": "cell"}, "saveAs": {"$": "index"})"));
    EXPECT_EQ(Saved<Cell>("cell"), (Cell{2, 2}));
    EXPECT_EQ(Saved<int>("index"), 12);
}

TEST_F(SpinTasksTest, RemovedSymbolsComeBackFromTheTop) {
    Run(Create() + "," + Task("InitializeCustomSymbols", R"("slotMachine": {"$": "machine"}, "indices": [0, 0, 0])"));
    const std::string before = Shown(0, -1, 4);
    Run(Task("Contents.RemoveSlotSymbol", R"("cells": [{"column": 0, "row": 0}, {"column": 0, "row": 2}])"));
    EXPECT_EQ(machine.GetReel(0).beginRow, 2);
    // The text before began at row -1, so its characters 1 and 3 are the removed rows 0 and 2.
    // What was above falls: row -1 by two to row 1, row 1 by one to row 2, while row 3 stays.
    EXPECT_EQ(Shown(0, 1, 4), before.substr(0, 1) + before[2] + before[4]);
    Run(Edit("ExpandSlotMachine", R"("visibleCounts": [3, 4, 2])"));
    std::vector<int> tops;
    for (const auto& reel : machine.reels) tops.push_back(reel->beginRow);
    // Reels grow or shrink at the top, so a reel begins at 3 minus its count: 0, -1 and 1. Reel 0
    // gets its two lost rows back this way.
    EXPECT_EQ(tops, (std::vector{0, -1, 1}));
}

TEST_F(SpinTasksTest, ACascadeSpinsOnlyReelsThatHaveLostSymbols) {
    Run(Create());
    world.Frame(0.02);
    std::string stops;
    movement.onStoppedReel.listeners.Add([&](int reel) { stops += std::to_string(reel); });
    // Reels 0 and 2 now reach one row higher than reel 1, and just these two are expected to spin
    // and stop.
    for (const int reel : {0, 2}) machine.GetReel(reel).ExpandTop(1);
    const double start = world.clock.time;
    EXPECT_EQ(Run(Task("SpinCascadeSlotMachine", R"("stopDelays": [1.5, 0])")), Status::Success);
    EXPECT_EQ(stops, "02") << "and it waits for them";
    EXPECT_GT(world.clock.time - start, 1.5);
}

TEST_F(SpinTasksTest, AMissingOverlaySymbolIsReported) {
    CapturedLog log;
    Run(Create());
    machine.CreateOverlay();
    const std::string cell = R"("cell": {"column": 1, "row": 2}, )";
    // The overlay exists but has no symbol at this cell. The task fails with a message and does
    // not create one.
    EXPECT_EQ(Run(Edit("SetSlotOverlaySubSymbol", cell + R"("subSymbolIndex": 3)")), Status::Failure);
    EXPECT_TRUE(log.Has("[SlotMachine] Cannot found the slot overlay symbol at (1, 2)"));
    // A new one has the attribute as it is, whatever the operation.
    EXPECT_EQ(Run(Edit("SetSlotOverlaySymbol", cell + R"("symbolIndex": 4, "Operation": "Subtract", "attribute": 8)") +
                  "," + Edit("SetSlotOverlaySubSymbol", cell + R"("subSymbolIndex": 3)")),
              Status::Success);
    // Overlay symbols are looked up by a hash of column and row, not by their position in the
    // list.
    const SymbolInfo& symbol = *machine.GetOverlaySymbol(Cell::GetHashCode(1, 2))->symbolInfo;
    EXPECT_EQ(symbol.mask, SymbolAttribute::Scatter1);
    EXPECT_EQ(symbol.subSymbol->symbol, 3);
}

TEST_F(SpinTasksTest, APhysicalStopIsASpring) {
    Run(Task("SetForce", R"("force": [0, 2, 0], "Operation": "Add", "saveAs": {"$": "force"})"));
    EXPECT_EQ(Saved<Vector3>("force"), Vector3(0, 2)) << "once, also for no time";
    Run(Task("SetForce", R"("force": [0, 2, 0], "time": 0.05, "Operation": "Add", "saveAs": {"$": "force"})"));
    // The force was 2 and ends at 8, so 2 was added three more times. That fits frames of 0.02
    // seconds, of which the third is the first to pass 0.05.
    EXPECT_EQ(Saved<Vector3>("force"), Vector3(0, 8));
    Blackboard::Of(game)->SetValue("speed", Vector3(0, 10));
    Run(Task("CurveVelocity", R"("velocity": {"$": "speed"}, "duration": 0.1, "curve": [[0, 0], [1, 1]])"));
    // The curve ends at 1, yet the speed ends at zero: the task brings the variable to rest and
    // does not leave it at 10 times the curve.
    EXPECT_EQ(Saved<Vector3>("speed"), Vector3());
}

TEST_F(SpinTasksTest, SymbolsKeepTheDataOfFeatures) {
    CapturedLog log;
    Run(Create());
    // Place 0 goes to row -1, which puts the two 1s of the strip on rows 0 and 1 as one tall
    // symbol.
    machine.Shuffle({0, 0, 0});
    const auto data = [&](std::string_view task, std::string_view fields) {
        return Run(Task(task, fmt::format(R"("slotMachine": {{"$": "machine"}}, "key": "prize", {})", fields)));
    };
    constexpr std::string_view READ = R"("cell": {"column": 0, "row": 0}, "saveAs": {"$": "prize"})";
    EXPECT_EQ(data("GetSlotSymbolCustomData<int>", READ), Status::Failure);
    // Written at row 1 and read at row 0, so the data must belong to the whole symbol and not to
    // the cell.
    data("SetSlotSymbolCustomData<int>", R"("cell": {"column": 0, "row": 1}, "valueA": 7)");
    EXPECT_EQ(data("GetSlotSymbolCustomData<int>", READ), Status::Success);
    EXPECT_EQ(Saved<int>("prize"), 7) << "a tall symbol has the same in all of its cells";
    EXPECT_EQ(data("GetSlotSymbolCustomData<long>", READ), Status::Failure) << "it is of another kind";

    // Runs before each read below, because SymbolGetCustomData takes the object of a symbol from a
    // variable and not a cell.
    const std::string find = Edit("GetPivotSymbol", R"("cell": {"column": 0, "row": 0}, "saveAs": {"$": "symbol"})");
    const auto read = [&](std::string_view key) {
        return Run(find + "," +
                   Task("SymbolGetCustomData<int>",
                        fmt::format(R"("on": {{"$": "symbol"}}, "key": "{}", "saveAs": {{"$": "own"}})", key)));
    };
    EXPECT_EQ(read("prize"), Status::Success);
    EXPECT_EQ(Saved<int>("own"), 7);
    EXPECT_EQ(read("pot"), Status::Failure);
    EXPECT_TRUE(log.Has("symbol customData dosen't have the key: \"pot\""));
}
