/*
 * Checks reels that move by velocity, force and spring, and the slot that starts, stops and skips
 * them. Command assets made in the fixture drive the motion: a slot command starts or stops the
 * reels one after another, and each reel runs its own commands until it rests with the chosen
 * strip index in its first row. The tests step the world's clock by hand, with frames from very
 * short to half a second, so that landing doesn't depend on frame length. The mediator asset
 * "Slot" connects the slot, its reels and the graph tasks.
 */
#include "core/events/MessageDispatcher.h"
#include "graph/MessageRouter.h"
#include "slot/engines2/StackStage.h"
#include "slot/engines2/reels/Reel2D.h"
#include "slot/engines2/stack/SlotMediator.h"

namespace RedoDoror::Zerad {

struct PhysicsReelsTest : StackStage {
    static constexpr float ROW = 100;
    // The values select an entry of the "Spin" and "Stop" command lists through the variable
    // "Way", so their order must match the order of those lists.
    enum Way { Bounce, SpringDown, SpringUp };

    // The members declared further down are already initialized when this body runs, so the
    // template and the strip can be used here.
    PhysicsReelsTest() {
        Build(R"({"name": "Pool", "SymbolInstancePool": {}})");
        auto& templates = assets.Add<VariableSceneObjectList>("Templates", "{}");
        // One entry per symbol, all pointing to the same template, since the tests tell symbols
        // apart by value and not by looks.
        templates.value = List(std::vector<Ref<SceneObject>>(SYMBOLS, &symbolTemplate));
        strip.SetStrip(std::array{10, 11, 5, 5, 5, 5, 5, 5, 12, 13, 14, 5, 5, 5, 15});
        assets.Add("Grid", R"({"type": "SymbolGridBasedPositionStrategy", "space": [100, 100]})");
        assets.Add("Spin", R"({"type": "ChangeSpinState", "spinState": "Spinning"})");
        assets.Add("Prepare", R"({"type": "ChangeSpinState", "spinState": "PrepareStopped"})");
        assets.Add("Rest", R"({"type": "ChangeSpinState", "spinState": "Stopped"})");
        assets.Add("Down", R"({"type": "SetVelocity", "velocity": [0, -3333, 0]})");
        assets.Add("Loose", R"({"type": "AddPIDForce", "frequency": 6, "damping": 0.3, "epsilon": 2})");
        // The first two ways spin alike and differ in the stop: one waits until the target is
        // reached, the other is pulled in by the spring "Loose". The third is pushed upwards, so
        // its patch goes to the other end of the reel with patchFront false.
        assets.Add("Reel Commands", R"({"type": "CommandSet", "commandSet": [
            {"name": "Spin", "selector": "Way", "commandList": [{"overridenValue": ["Spin", "Down"]}, {"overridenValue": ["Spin", "Down"]},
                {"overridenValue": ["Spin", {"type": "AddForce", "force": [0, 9000, 0], "time": 0.1}]}]},
            {"name": "Expectation", "commandList": [{"overridenValue": [{"type": "Wait", "time": 1}]}]},
            {"name": "Stop", "selector": "Way", "commandList": [
                {"overridenValue": [{"type": "ApplyPatch"}, {"type": "WaitUntilTarget", "compareMethod": "LessOrEqualTo"}, "Prepare", "Rest"]},
                {"overridenValue": [{"type": "ApplyPatch"}, "Prepare", "Loose", "Rest"]},
                {"overridenValue": [{"type": "ApplyPatch", "patchFront": false}, "Prepare", "Loose", "Rest"]}]}]})");
    }

    // Three moving reels, and a static one over them.
    SlotInstance& BuildSlot(int height = 300) {
        // The reel for x is named x + 1 and covers only column x + 1, as xMax is exclusive. Column
        // 0 therefore has no moving reel, though the static one spans all four. The trailing comma
        // lets the results be strung together before "Over".
        const auto reel = [&](int x) {
            return fmt::format(
                R"({{"name": "{0}", "size": [100, {2}], "offset": [{0}00, 0], "Reel2D": {{"mediator": "Slot",
                "xMin": {0}, "xMax": {1}, "yMax": 3, "content": ".", "strips": ["Strip"], "index": "Index", "locked": {{}},
                "symbolTemplates": "Templates", "positionStrategy": "Grid", "patchStrategy": {{}},
                "commandAsset": "Reel Commands"}}}},)",
                x + 1, x + 2, height);
        };
        // Reels start 0.1 seconds apart from the last to the first, and stop in their natural
        // order at intervals of 0.5. The slot itself counts as stopped only when all its reels do.
        auto& slot = *Build(R"({"name": "Slot", "Slot2D": {"mediator": "Slot", "xMax": 4, "yMax": 3,
            "layers": [{"reels": ["1", "2", "3"]}, {"reels": ["Over"]}], "commandAsset": {"commandSet": [
                {"name": "Spin", "commandList": [{"overridenValue": ["Spin", {"type": "SpinSlotInstance", "time": 0.1, "inverse": true}]}]},
                {"name": "Stop", "commandList": [{"overridenValue": [
                    {"type": "StopSlotInstance", "times": [0.5], "skippable": true, "expectationSubset": "Expected"},
                    {"type": "WaitUntilStoppedAll"}, "Rest"]}]}]}},
            "children": [)" +
                            reel(0) + reel(1) + reel(2) + R"({"name": "Over", "size": [400, 300], "StaticReel2D": {
                "mediator": "Slot", "xMax": 4, "yMax": 3, "z": 1, "content": ".", "positionStrategy": "Grid"}}]})")
                          .Get<SlotInstance>();
        // Puts the symbols in place at once, so a test can check them before any frame has run.
        slot.Initialize();
        return slot;
    }

    // Compares the three visible rows with the strip from the given index on. That index may lie
    // just outside the strip, as the landing test also uses -1 and Count(). A failed ASSERT only
    // leaves this helper, so the caller has to stop the test itself.
    void ExpectShown(const ReelInstance& reel, int first) const {
        for (int row = 0; row < 3; ++row) {
            const OverridenSymbolEntity& entry = strip.GetSymbol(first + row);
            const SymbolInstance* const shown = reel.GetSymbol(reel.xMin, row);
            ASSERT_TRUE(shown);
            ASSERT_EQ(shown->symbol.GetValue(), entry.GetValue()) << "row " << row;
            // A tall symbol covers three rows and is placed by its middle. If its first part is in
            // row 0, the middle is row 1 at y 0; if its last part is there, the middle is row -1
            // at y 200.
            const int middle = entry.GetValue() == TALL ? row + 1 - entry.rowOffset : row;
            ASSERT_EQ(shown->rectTransform().GetAnchoredPosition().y, ROW * (1 - middle)) << "row " << row;
        }
    }
    // The seconds until the slot stands.
    double AwaitStop(double frame = 0.02) {
        // Runs at least one frame before looking at the state, and gives up after 60 seconds of
        // the world's clock.
        const double begin = world.clock.time;
        do world.Frame(frame);
        while (mediator.GetSpinState() != SpinState::Stopped && world.clock.time < begin + 60);
        return world.clock.time - begin;
    }

    SceneObject& symbolTemplate =
        Build(R"({"name": "Symbol", "active": false, "size": [100, 100], "SymbolInstance": {}})");
    SymbolStrip& strip = assets.Add<SymbolStrip>("Strip", R"({"symbols": "Entities"})");
    VariableInt& index = assets.Add<VariableInt>("Index", "{}");
    VariableInt& way = assets.Add<VariableInt>("Way", "{}");
    SlotMediator& mediator = assets.Add<SlotMediator>("Slot", "{}");
    // With debug on, a test can set the expected reels by hand instead of calculating them from
    // symbols.
    SpinOutputScatterExpectation& expected = assets.Add<SpinOutputScatterExpectation>("Expected", R"({"debug": true})");
};

TEST_F(PhysicsReelsTest, LandsOnEveryIndexAtAnyFrameLength) {
    for (const int height : {300, 430}) {
        ReelInstance& reel = BuildSlot(height).GetReelByIndex(0, 0);
        ExpectShown(reel, index.value);
        for (const Way each : {Bounce, SpringDown, SpringUp})
            for (const double frame : {1.0 / 240, 1.0 / 60, 0.02, 0.037, 0.5})
                for (int target = -1; target <= strip.Count(); ++target) {
                    SCOPED_TRACE(
                        fmt::format("height {}, way {}, frame {}, index {}", height, int(each), frame, target));
                    // Set before Spin, because both the spin and the stop command read it and have
                    // to belong to the same way.
                    way.value = each;
                    reel.Spin();
                    // The target also varies the time before the stop. For -1 no frame runs at
                    // all, so Stop follows Spin directly.
                    Frames(target + 1, frame);
                    // The index has to be set before Stop, which builds the landing from it.
                    index.value = target;
                    reel.Stop();
                    for (int i = 0; i < 5000 && !reel.HasReached(SpinState::Stopped); ++i) world.Frame(frame);
                    ASSERT_NO_FATAL_FAILURE(ExpectShown(reel, target));
                }
    }
    // Far more landings than this have happened by now, so instances must come back to the pool
    // and be taken again.
    EXPECT_LT(world.FindAll<SymbolInstance>(true).size(), 50u) << "they are used again";
}

TEST_F(PhysicsReelsTest, DragStopsAReelWithoutTurningIt) {
    auto& reel = static_cast<Reel2D&>(BuildSlot().GetReelByIndex(0, 0));
    Frames(3);
    reel.drag = 500;
    reel.SetVelocity({0, -25});
    Frames(9);
    // In frames of 0.02 seconds the drag takes 10 off the speed: 25 becomes 15, 5 and 0, and the
    // way is 0.3 + 0.1. The remaining frames show that it doesn't turn the reel back.
    EXPECT_NEAR(reel.position.y, -0.4, 1e-4);
    EXPECT_EQ(reel.GetVelocity(), Vector3());
}

TEST_F(PhysicsReelsTest, ReelsStartAndStopInTurnButForLockedOnes) {
    SlotInstance& slot = BuildSlot();
    std::string course;
    mediator.onSpinningReel.Add([&](Ref<ReelInstance> reel) { course += reel->sceneObject->name; });
    mediator.onStoppedReel.Add([&](Ref<ReelInstance> reel) { course += '-' + reel->sceneObject->name; });
    for (const double frame : {0.004, 0.3}) {
        slot.Spin();
        slot.Stop();
        EXPECT_GT(AwaitStop(frame), 1);
        // The first three characters are the names of the starting reels. They are cut off, and
        // the exchange empties the course for the next round.
        EXPECT_EQ(std::exchange(course, {}).erase(0, 3), "-1-2-3") << "also where the stop comes before they move";
    }
    // This is the reel named "2". It neither starts nor stops, and leaves no gap: with one
    // interval fewer the slot rests earlier. The others still start from the last one.
    slot.GetReelByIndex(1, 0).locked->value = true;
    slot.Spin();
    slot.Stop();
    EXPECT_LT(AwaitStop(), 1.2);
    EXPECT_EQ(course, "31-1-3");
}

TEST_F(PhysicsReelsTest, ASkipStopsAllUpToASuspense) {
    SlotInstance& slot = BuildSlot();
    const auto skipped = [&] {
        slot.Spin();
        Frames(20);
        slot.Stop();
        Perform(R"({"type": "SkipSlot", "mediator": "Slot"})");
        return AwaitStop();
    };
    // Without suspense the skip drops the intervals, and only the landing itself takes time.
    EXPECT_LT(skipped(), 0.3);
    expected.debugExpectedReels = {false, true, false};
    // The middle reel is now expected, so the skip can't pass it. The one second of Wait in the
    // "Expectation" command is part of the time.
    EXPECT_NEAR(skipped(), 1.8, 0.15);
}

TEST_F(PhysicsReelsTest, SymbolsArePlacedOnOtherLayersAndCarried) {
    SlotInstance& slot = BuildSlot();
    board.SetValue("symbol", Ref(&symbolTemplate));
    Perform(
        R"({"type": "AddSymbolsToSlot", "mediator": "Slot", "layer": 1, "packedSpots": [7], "symbolTemplate": {"$": "symbol"}})");
    SymbolInstance& placed = *Ref(slot.GetSymbol({2, 1, 1}));
    // With three rows, packed spot 7 is column 2, row 1. The layer is 400 wide and centred, so
    // that column's middle is at 2 * 100 + 50 - 200 = 50.
    EXPECT_EQ(placed.rectTransform().GetAnchoredPosition(), Vector2(50, 0));

    std::string heard;
    placed.onEvent.listeners.Add([&](std::string name) { heard += name; });
    for (const auto& [layer, name] : {std::pair{1, "Win"}, {0, "Idle"}, {1, "Expectation"}})
        Perform(fmt::format(R"({{"type": "SendEventToSymbol", "mediator": "Slot", "layer": {}, "eventName": "{}"}})",
                            layer, name));
    EXPECT_EQ(heard, "Win") << "only of its layer, and what it lists";

    slot.MoveSymbolLayer({1, 0, 0}, 1);
    EXPECT_FALSE(slot.GetSymbol({1, 0, 1})) << "one that scrolls stays on its reel";
    Perform(R"({"type": "MoveSymbolsLayerToSlot", "mediator": "Slot", "sourceLayer": 1, "packedSpots": [7]})");
    EXPECT_FALSE(slot.GetSymbol({2, 1, 1}));
    // On the moving reel the placed symbol becomes a child of the one already at that spot, and so
    // travels with it.
    EXPECT_EQ(placed.sceneObject->GetParent(), slot.GetSymbol({2, 1, 0})->sceneObject);
    Perform(R"({"type": "ClearSlotLayer", "mediator": "Slot"})");
    // Clearing the layer returns the symbol to the pool instead of destroying it.
    EXPECT_EQ(placed.sceneObject->GetParent()->name, "Pool");

    Destroy(slot.sceneObject);
    Frames(1);
    // The mediator is an asset and outlives the slot, so it must let go of the reels and answer
    // with nothing.
    EXPECT_EQ(mediator.columnCount(), 0);
    EXPECT_FALSE(mediator.GetSymbolInstance({1, 0, 0}));
}

TEST_F(PhysicsReelsTest, ChannelsReachTheGraphsWhileTheDispatcherIsEnabled) {
    SceneObject& object = Build(R"({"name": "Game", "InGameMessageDispatcher": {}})");
    int heard = 0;
    MessageRouter::On(object).Register("OnCreditEvent", [&](const EventData&) { ++heard; });
    for (const bool isActive : {true, false, true}) {
        object.SetActive(isActive);
        MessageDispatcher::Dispatch("OnCreditEvent", {"Any"});
        MessageDispatcher::Dispatch("OnContentEvent", {"Any"});
    }
    // Only the two sends while the object is active arrive. The content event has no handler here
    // and must not be counted as a credit event.
    EXPECT_EQ(heard, 2);
}

TEST_F(PhysicsReelsTest, ASymbolOfTwoColumnsIsOneInstanceAndIsKnownAsItComesIn) {
    assets.Add("Wide", R"({"type": "SymbolEntity", "overridenValue": 7, "overridenColumnCount": 2})");
    // "Wide" stands at index 3 of both strips, in the second one as its right half through
    // columnOffset 1. Stopping at index 2 brings it into the middle row.
    auto& reel = *Build(R"({"name": "Reel", "size": [200, 300], "Reel2D": {"mediator": "Slot", "xMax": 2, "yMax": 3,
        "content": ".", "index": "Index", "symbolTemplates": "Templates", "positionStrategy": "Grid", "patchStrategy": {},
        "sortingOrderStrategy": {"type": "SymbolSpaceBasedSortingOrderStrategy", "xSpace": 1, "ySpace": 10},
        "commandAsset": "Reel Commands", "strips": [
            {"overridenValue": ["S10", "S11", "S12", "Wide", "S13"]},
            {"overridenValue": ["S20", "S21", "S22", {"master": "Wide", "columnOffset": 1}, "S23"]}]}})")
                      .Get<Reel2D>();
    reel.Initialize();
    reel.Spin();
    Frames(7);
    // Before the stop there is no patch, so there is no landing symbol to ask for.
    EXPECT_FALSE(reel.GetPatchingSymbol(1, 1));
    index.value = 2;
    reel.Stop();
    while (!reel.GetPatchingSymbol(1, 1) && world.clock.time < 9) Frames(1);
    const Ref<SymbolInstance> wide = reel.GetPatchingSymbol(1, 1);
    // The symbol is known while the reel still turns; waiting for the rest would come too late for
    // this check.
    EXPECT_EQ(reel.GetSpinState(), SpinState::Spinning);
    Frames(20);
    EXPECT_EQ(reel.GetSymbol(0, 1), wide);
    EXPECT_EQ(reel.GetSymbol(1, 1), wide);
    EXPECT_EQ(wide->rectTransform().GetAnchoredPosition(), Vector2());
    // The upper and lower rows have two symbols each, and the middle one has a single instance for
    // both columns.
    EXPECT_EQ(reel.sceneObject->GetChildren().size(), 5u);

    int order = 0;
    wide->onChangedSortingOrder.listeners.Add([&](int changed) { order = changed; });
    wide->SetSortingOffset(100);
    // Column 0 and row 1 give 0 * 1 + 1 * 10, to which the offset of 100 is added.
    EXPECT_EQ(order, 110);
}

TEST_F(PhysicsReelsTest, GraphsWaitForTheSlotAndItsStates) {
    const auto initialize = Read(R"({"type": "InitializeSlot", "mediator": "Slot"})");
    // Without a slot in the mediator the task keeps running and can be asked again, so a graph may
    // start before its slot exists.
    EXPECT_EQ(initialize->Execute(&holder, &board), Status::Running);
    BuildSlot();
    Frames(1);
    EXPECT_EQ(initialize->Execute(&holder, &board), Status::Success);

    Content content("condition", &assets);
    Owned<ConditionTask> allStand;
    TypeOf<Owned<ConditionTask>>().Read(
        &allStand, Json::Parse(R"({"type": "CheckSpinStates", "mediators": ["Slot", {}]})"), content);
    // The second mediator is blank and doesn't hold back the result.
    EXPECT_TRUE(allStand->CheckOnce(&holder, &board));
    Perform(R"({"type": "SendEventToSlot", "mediator": "Slot", "eventName": "Spin"})");
    Frames(1);
    EXPECT_FALSE(allStand->CheckOnce(&holder, &board));
    Owned<ConditionTask> moves;
    TypeOf<Owned<ConditionTask>>().Read(
        &moves, Json::Parse(R"({"type": "Zerad.CheckSpinState", "mediator": "Slot", "compareMethod": "LessThan"})"),
        content);
    // LessThan holds while the slot spins, so this condition depends on the order of the SpinState
    // values.
    EXPECT_TRUE(moves->CheckOnce(&holder, &board));
}

}
