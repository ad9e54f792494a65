/*
 * Builds a whole slot machine from scene JSON and gives tests the means to drive it. The members
 * are set up in order: the world, the scene built in it, then references to the machine, its
 * movement and its slot data. A test typically writes symbols into the strips with FillStrip,
 * makes the reels with CreateReels, runs graph tasks with Run, which also advances the world, and
 * reads the visible symbols with Shown. Strips and blackboard belong to the scene, so what one
 * call changes the next one sees.
 */
#pragma once

#include <gtest/gtest.h>

#include "engine/content/SceneFile.h"
#include "engine/object/World.h"
#include "graph/tasks/Lists.h"
#include "slot/engine/records/ContentCustomData.h"
#include "slot/engine/reels/Reel.h"
#include "slot/engine/reels/machine/SlotMachine.h"
#include "slot/engine/reels/machine/SlotMachineMovement.h"
#include "slot/engine/reels/movement/VerticalReelMovement.h"
#include "slot/engine/reels/strips/ReelStrips.h"

namespace RedoDoror {

// A slot machine as content ships it, with three reels that fall at 3000 units a second and bounce when they land.
struct TestMachine : testing::Test {
    // Paths are relative to the object that holds the component: "../.." in Spin and Stop climbs
    // past Actions to the reel, where both Reel and its movement sit. The templates are inactive
    // and serve as the originals for the two pools. The mask list has ten entries to match
    // symbolCount, so symbol 0 is Wild, 1 Bar, 2 Seven and 9 Blank. In Stop the order matters: the
    // displacement is updated before the state becomes Stopping, and the prepare-stopped and
    // stopped steps follow the force that brings the reel to rest.
    static constexpr const char* SCENE = R"({"name": "Game", "components": [
        {"type": "BlackboardHolder"},
        {"type": "RedoDoror.ContentBlackboard", "blackboard": "."}],
    "children": [
        {"name": "Slot", "components": [
            {"type": "RedoDoror.SlotData", "column": 3, "row": 3, "visibleCounts": [3, 3, 3], "slotMachine": "../Machine",
             "symbolMask": {"mask": ["Wild", "Bar", "Seven", 0, 0, 0, 0, 0, 0, "Blank"]}}]},
        {"name": "Data", "components": [
            {"type": "BlackboardHolder"},
            {"type": "RedoDoror.ContentCustomData", "slotDataList": ["../Slot"], "symbolCount": 10}]},
        {"name": "Assets", "components": [{"type": "RedoDoror.GlobalSymbolAssets"}]},
        {"name": "Strips", "components": [{"type": "RedoDoror.GlobalReelStrips", "stripsList": ["Set"]}], "children": [
            {"name": "Set", "components": [{"type": "RedoDoror.ReelStrips", "reelStrips": ["0", "1", "2"]}], "children": [
                {"name": "0", "components": [{"type": "RedoDoror.ReelStrip"}]},
                {"name": "1", "components": [{"type": "RedoDoror.ReelStrip"}]},
                {"name": "2", "components": [{"type": "RedoDoror.ReelStrip"}]}]}]},
        {"name": "Templates", "active": false, "children": [
            {"name": "Symbol", "components": [
                {"type": "Rectangle"}, {"type": "RedoDoror.PooledObject"}, {"type": "RedoDoror.Symbol"}]},
            {"name": "Reel", "components": [
                {"type": "Rectangle"}, {"type": "RedoDoror.PooledObject"}, {"type": "BlackboardHolder"},
                {"type": "RedoDoror.Reel", "rectTransform": ".", "symbolsTransform": "Symbols", "movement": "."},
                {"type": "RedoDoror.VerticalReelMovement", "actions": ["Actions"]}],
             "children": [
                {"name": "Symbols", "components": [{"type": "Rectangle"}]},
                {"name": "Actions", "components": [
                    {"type": "RedoDoror.ActionListPlayerCollection", "actionListPlayers": ["Spin", "Stop"]}],
                 "children": [
                    {"name": "Spin", "components": [{"type": "ActionListPlayer", "list": {"actions": [
                        {"type": "CallOperation", "on": "../..", "operation": "SetSpinState", "with": "Spinning"},
                        {"type": "CallOperation", "on": "../..", "operation": "OnSpin"},
                        {"type": "RedoDoror.Tasks.Actions.SetVelocity",
                         "velocity": [0, -3000, 0], "saveAs": {"$": "velocity"}}]}}]},
                    {"name": "Stop", "components": [{"type": "ActionListPlayer", "list": {"actions": [
                        {"type": "CallOperation", "on": "../..", "operation": "UpdateFrontStopDisplacement"},
                        {"type": "CallOperation", "on": "../..", "operation": "SetSpinState", "with": "Stopping"},
                        {"type": "RedoDoror.Tasks.Actions.SetPIDForce",
                         "position": {"$": "position"}, "velocity": {"$": "velocity"}, "saveAs": {"$": "acceleration"},
                         "frequency": 3, "damping": 1, "epsilon": 2},
                        {"type": "CallOperation", "on": "../..", "operation": "SetSpinState", "with": "PrepareStopped"},
                        {"type": "CallOperation", "on": "../..", "operation": "OnPrepareStopped"},
                        {"type": "CallOperation", "on": "../..", "operation": "SetSpinState", "with": "Stopped"},
                        {"type": "CallOperation", "on": "../..", "operation": "OnStopped"}]}}]}]}]}]},
        {"name": "Machine", "components": [
            {"type": "Rectangle"},
            {"type": "RedoDoror.SlotMachine", "rectTransform": ".", "reelsTransform": "Reels", "layoutGroup": "Reels",
             "movement": ".", "reelPool": "ReelPool", "symbolPool": "SymbolPool"},
            {"type": "RedoDoror.SlotMachineMovement"}],
         "children": [
            {"name": "Reels", "components": [{"type": "Rectangle"},
                {"type": "RedoDoror.ReelLayoutGroup", "cellSize": [100, 100], "spacing": [10, 10, 1, 5]}]},
            {"name": "ReelPool", "components": [
                {"type": "RedoDoror.ObjectPool", "template": "/Game/Templates/Reel"}]},
            {"name": "SymbolPool", "components": [
                {"type": "RedoDoror.ObjectPool", "template": "/Game/Templates/Symbol", "poolSize": 20}]}]}]})";

    // Must stay above the references below: they are initialized in order of declaration, and
    // Build creates its objects in this world.
    World world;
    SceneObject& game = Build();
    SlotMachine& machine = *game.Find("Machine")->Get<SlotMachine>();
    SlotMachineMovement& movement = *machine.Get<SlotMachineMovement>();
    SlotData& slot = *game.Find("Slot")->Get<SlotData>();

    static SceneObject& Build() {
        Content content("test machine");
        SceneObject& built = BuildSceneObject(Json::Parse(SCENE), nullptr, content);
        // A fault in the JSON, such as an unreadable field, fails the test here but does not end
        // it.
        EXPECT_EQ(content.GetFaults(), 0);
        return built;
    }

    // The scene has one set with three strips, so reel runs from 0 to 2.
    BaseReelStrip& Strip(int reel) { return *GlobalReelStrips::Instance()->GetReelStrips()->GetReelStrip(reel); }
    // A number is a symbol. One that stands there several times in a row is a tall one.
    void FillStrip(int reel, std::string_view symbols) {
        // Replaces what the strip held. For "1224" the symbol 1 gets rowCount 1 and rowOffset 0,
        // and the two 2s share rowCount 2 with rowOffset 1 for the upper and 0 for the lower, so
        // the offset counts the rows of the symbol still below. A run is not joined across the
        // ends of the strip: in "1221" the two 1s are separate symbols.
        SymbolList& strip = Strip(reel).strip;
        strip.clear();
        // The inner loop moves i to the end of the run, so this one has no step of its own.
        for (size_t i = 0; i < symbols.size();) {
            // The search gives npos when the run reaches the end of the text, and min turns that
            // into the size.
            const size_t end = std::min(symbols.find_first_not_of(symbols[i], i), symbols.size());
            for (const size_t begin = i; i < end; ++i) {
                // Only digits work here, which fits the ten symbols of the scene.
                const int symbol = symbols[i] - '0';
                const int rows = static_cast<int>(end - begin), above = static_cast<int>(i - begin);
                strip.push_back(
                    Shared(SymbolInfo{.symbol = symbol,
                                      .mask = slot.symbolMask.GetMask(symbol),
                                      .link = Shared(SymbolLink{.rowCount = rows, .rowOffset = rows - above - 1})}));
            }
        }
    }
    // One reel for each of the three columns, with rows as its last number. Pass more than 3 to
    // get rows beyond the visible ones, which Shown can then read through its range.
    void CreateReels(int rows = 3) {
        for (int column = 0; column < 3; ++column) machine.CreateReel({column, 0, column + 1, rows});
        machine.Shuffle({0, 0, 0});
        // One frame lets the world process the new reels before a test looks at them.
        world.Frame(0.02);
    }

    // Runs tasks one after the other, as a graph on the machine does. They find the machine as the variable "machine".
    Status Run(const std::string& tasks, double frame = 0.02) {
        // The tasks are JSON objects separated by commas, without the brackets, which are added
        // here.
        Content content("graph.json");
        Owned<ActionList> list;
        TypeOf<Owned<ActionList>>().Read(&list, Json::Parse(R"({"actions": [)" + tasks + "]}"), content);
        EXPECT_EQ(content.GetFaults(), 0);
        Blackboard& blackboard = *Blackboard::Of(game);
        // The variable holds the machine's scene object, not its SlotMachine component.
        blackboard.SetValue("machine", Ref(machine.sceneObject));
        // The first execution comes before any frame, so tasks that end at once leave the world's
        // time untouched. After that each frame is followed by one execution, since a running list
        // only goes on when it is executed again.
        Status status = list->Execute(&movement, &blackboard);
        // Gives up after 1000 frames, 20 seconds at the default step, and then returns Running, so
        // a caller should check the status.
        for (int i = 0; i < 1000 && status == Status::Running; ++i) {
            world.Frame(frame);
            status = list->Execute(&movement, &blackboard);
        }
        return status;
    }

    // What the reel shows from row to row, buffers too when there are more rows than visible ones.
    std::string Shown(int reel, int from = 0, int to = 3) {
        std::string text;
        // The row to is not included, and each symbol below 10 adds one character: symbols 1, 2
        // and 2 read "122".
        for (int row = from; row < to; ++row) text += std::to_string(machine.GetSymbol(reel, row)->symbolIndex());
        return text;
    }
};

}
