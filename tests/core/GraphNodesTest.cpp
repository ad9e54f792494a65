#include <gtest/gtest.h>

#include "core/graph/ManualGraphOwner.h"
#include "engine/base/Log.h"
#include "engine/content/SceneFile.h"
#include "engine/object/World.h"
#include "graph/machines/StateMachine.h"
#include "graph/tasks/ActionListPlayer.h"
#include "graph/trees/TreeNode.h"

using namespace RedoDoror;

namespace Test {

std::string steps;

// Writes down that it ran and ends as the next letter says: success, failure, or one update later (w).
class Step : public ActionTask {
    OBJECT(Step)

    std::string ends = "s";
    Parameter<std::string> mark;

protected:
    void OnExecute() override { steps += mark.Get().empty() ? "." : mark.Get(); }
    void OnUpdate() override {
        const char end = ends[next++ % ends.size()];
        if (end != 'w') EndAction(end == 's');
    }

private:
    size_t next = 0;
};
DESCRIBE(Step, ActionTask, FIELDS(ends, mark))

struct GraphNodesTest : testing::Test {
    GraphNodesTest() { steps.clear(); }

    // A scene object that runs the tree.
    ManualGraphOwner& Run(const std::string& root, bool repeat = false) {
        auto& tree = graphs.emplace_back(std::make_unique<BehaviourTree>());
        Content content("tree", &source);
        tree->Load(fmt::format(R"({{"repeat": {}, "root": {}}})", repeat, root), content);
        EXPECT_EQ(content.GetFaults(), 0) << root;
        SceneObject& object = SceneObject::Create("Graph");
        object.Add<GraphOwner>([&](GraphOwner& owner) { owner.graph = tree.get(); });
        auto& board = object.Add<BlackboardHolder>().GetBlackboard();
        board.SetValue("letters", List<std::string>{"a", "b", "c", "d", "e"});
        return object.Add<ManualGraphOwner>();
    }
    std::string Frames(int count) {
        for (int i = 0; i < count; ++i) world.Frame(0.01);
        return std::exchange(steps, "");
    }

    World world;
    CapturedLog log;
    std::vector<std::unique_ptr<Graph>> graphs;
    struct Source : AssetSource {
        Asset* Load(const Class&, std::string_view) override { return asset; }
        Asset* asset = nullptr;
    } source;
};

}

using namespace Test;

TEST_F(GraphNodesTest, RunTheirChildrenWithinOneUpdate) {
    const std::string step = R"({"type": "ActionNode", "action": {"type": "Test.Step"}})";
    const auto repeat = [](const char* fields, const char* ends) {
        return fmt::format(R"({{"type": "RedoDoror.OneFrameRepeater", {}, "child": {{"type": "ActionNode",
            "action": {{"type": "Test.Step", "ends": "{}"}}}}}})",
                           fields, ends);
    };
    const auto iterate = [](const char* type, const char* fields, const char* ends) {
        return fmt::format(
            R"({{"type": "RedoDoror.{}", "targetList": {{"$": "letters"}}, "current": {{"$": "letter"}}{},
            "child": {{"type": "ActionNode",
                       "action": {{"type": "Test.Step", "mark": {{"$": "letter"}}, "ends": "{}"}}}}}})",
            type, fields, ends);
    };
    const auto choose = [&](const char* fields) {
        return fmt::format(R"({{"type": "RedoDoror.EnumSwitch1", "cases": [0, 2], {}, "children": [
            {{"type": "ActionNode", "action": {{"type": "Test.Step", "mark": "0"}}}},
            {{"type": "ActionNode", "action": {{"type": "Test.Step", "mark": "2"}}}}]}})",
                           fields);
    };
    const auto optional = [](const char* child) {
        return fmt::format(
            R"({{"type": "Sequencer", "children": [{{"type": "RedoDoror.OptionalConditional", "isDynamic": true, "child": {}}},
            {{"type": "ActionNode", "action": {{"type": "Test.Step", "mark": "!"}}}}]}})",
            child);
    };
    const std::pair<std::string, const char*> cases[] = {
        {repeat(R"("repeatTimes": 3)", "s"), "..."},
        {repeat(R"("repeaterMode": "RepeatUntil")", "ffs"), "..."},
        {repeat(R"("repeatTimes": 3)", "sw"), ".."},
        {R"({"type": "RedoDoror.AutoUpdateWaitUntil", "child": )" + step + "}", "."},
        {iterate("Iterator", "", "s"), "abcde"},
        {iterate("Iterator", R"(, "maxIteration": 2)", "s"), "ab"},
        {iterate("Iterator", R"(, "terminationCondition": "FirstFailure")", "ssf"), "abc"},
        {iterate("Iterator", R"(, "reverseIterator": true, "maxIteration": 2)", "s"), "ed"},
        {iterate("IteratorEX", R"(, "reverseIterator": true, "maxIteration": 2)", "s"), "e"},
        {iterate("IteratorEX", R"(, "reverseIterator": true)", "s"), "edcba"},
        {choose(R"("enumCase": {"int": 2})"), "2"},
        {choose(R"("enumCase": {"int": 5})"), ""},
        {choose(R"("enumCase": {"int": 5}, "defaultIndex": 0)"), "0"},
        {optional(R"({"type": "ActionNode", "action": {"type": "Test.Step", "ends": "f"}})"), ".!"},
    };
    for (const auto& [root, trace] : cases) {
        Run(root);
        EXPECT_EQ(Frames(1), trace) << root;
    }
    EXPECT_TRUE(log.lines.empty()) << log.lines[0].text;
}

TEST_F(GraphNodesTest, ARepeaterOfManyRoundsWakesItsGraphForTheRest) {
    Run(R"({"type": "RedoDoror.OneFrameRepeater", "repeatTimes": 1500, "child": {"type": "ActionNode",
        "action": {"type": "Test.Step"}}})");
    EXPECT_EQ(Frames(1).size(), 1000u);
    EXPECT_EQ(Frames(5).size(), 500u);
}

TEST_F(GraphNodesTest, AnIteratorGoesOnWhereItsChildWaited) {
    ManualGraphOwner& owner = Run(R"({"type": "RedoDoror.Iterator", "targetList": {"$": "letters"},
        "current": {"$": "letter"}, "storeIndex": {"$": "index"}, "child": {"type": "ActionNode",
        "action": {"type": "Test.Step", "mark": {"$": "letter"}, "ends": "swssss"}}})");
    EXPECT_EQ(Frames(1), "ab");
    EXPECT_EQ(Blackboard::Of(*owner.sceneObject)->GetValue<int>("index"), 1);
    EXPECT_EQ(Frames(3), "") << "nothing has woken the graph";
    owner.OnDispatch();
    EXPECT_EQ(Frames(3), "cde");
}

TEST_F(GraphNodesTest, AGraphSleepsUntilSomethingReachesIt) {
    ManualGraphOwner& owner = Run(R"({"type": "ActionNode", "action": {"type": "Test.Step"}})", true);
    MessageRouter& router = MessageRouter::On(*owner.sceneObject);
    EXPECT_EQ(Frames(5), ".") << "its first update";
    router.Dispatch("nobody", {"hears it"});
    EXPECT_EQ(Frames(5), "");
    router.Register("OnWinEvent", [](const EventData&) {});
    router.Dispatch("OnWinEvent", {"SingleWin"});
    router.Dispatch("OnWinEvent", {"SkipWin"});
    EXPECT_EQ(Frames(5), ".");

    owner.BeginAutoUpdate();
    owner.BeginAutoUpdate();
    owner.EndAutoUpdate();
    EXPECT_EQ(Frames(3), "...");
    owner.EndAutoUpdate();
    EXPECT_EQ(Frames(3).size(), 1u) << "it learns of the end in its update";
    owner.EndAutoUpdate(true);
    EXPECT_EQ(Frames(3), ".");

    owner.SetEnabled(false);
    EXPECT_FALSE(owner.Get<GraphOwner>()->IsRunning());
    owner.SetEnabled(true);
    EXPECT_EQ(Frames(3), ".");
    world.Quit();
    owner.SetEnabled(false);
    EXPECT_TRUE(owner.Get<GraphOwner>()->IsRunning()) << "a program that ends leaves its graphs alone";
}

TEST_F(GraphNodesTest, ANestedGraphKeepsItsOwnerGoing) {
    const auto inner = std::make_unique<BehaviourTree>();
    Content content("inner");
    inner->Load(R"({"root": {"type": "ActionNode", "action": {"type": "Test.Step", "ends": "wwws"}}})", content);
    source.asset = inner.get();
    const auto machine = std::make_unique<StateMachine>();
    Content outer("outer", &source);
    machine->Load(R"({"states": [{"type": "RedoDoror.AutoUpdateNestedBTState", "name": "Nested", "nestedBT": "inner",
        "successEvent": "Done", "transitions": [{"to": "End"}]}, {"type": "ActionState", "name": "End"}]})",
                  outer);
    EXPECT_EQ(outer.GetFaults(), 0);
    source.asset = machine.get();
    std::string heard;
    ManualGraphOwner& owner =
        Run(R"({"type": "RedoDoror.AutoUpdateNestedFSM", "nestedFSM": "machine", "successState": "End"})");
    MessageRouter::On(*owner.sceneObject).Register("OnCustomEvent", [&](const EventData& event) {
        heard += event.name;
    });
    EXPECT_EQ(Frames(2), ".");
    EXPECT_TRUE(owner.Get<GraphOwner>()->IsRunning());
    EXPECT_EQ(Frames(10), "");
    EXPECT_EQ(heard, "Done");
    EXPECT_FALSE(owner.Get<GraphOwner>()->IsRunning());
    EXPECT_TRUE(log.lines.empty()) << log.lines[0].text;
}

TEST_F(GraphNodesTest, ComponentsConnectScenesAndGraphs) {
    Content content("scene");
    SceneObject& root = BuildSceneObject(Json::Parse(R"({"name": "Root", "components": [
        {"type": "GraphOwner"}, {"type": "BlackboardHolder"},
        {"type": "RedoDoror.CustomEventTrigger", "owner": ".", "eventName": "OnCustomEvent",
         "onReceivedEvent": [{"target": "Off", "call": "SetActive", "with": true}]},
        {"type": "RedoDoror.SendCustomEvent", "owner": ".", "eventName": "Hello"}],
      "children": [{"name": "Off", "active": false},
        {"name": "Player", "components": [
            {"type": "ActionListPlayer", "list": {"actions": [{"type": "Test.Step", "mark": "p"}]}},
            {"type": "RedoDoror.RegisterSceneObjectToParentBlackboard", "key": "player"}]},
        {"name": "Random", "components": [{"type": "RedoDoror.RandomAction", "players": ["../Player"],
            "playerWeights": [1], "coolTimeMin": 0.1, "coolTimeMax": 0.1}]}]})"),
                                         nullptr, content);
    EXPECT_EQ(content.GetFaults(), 0);
    EXPECT_EQ(Blackboard::Of(root)->GetValue<Ref<SceneObject>>("player"), root.Find("Player"));
    const Value message("hi");
    Call(*root.GetComponents()[3], "SendEvent", {&message, 1});
    EXPECT_TRUE(root.Find("Off")->IsActive());
    Frames(1);
    EXPECT_EQ(root.Find("Player")->GetComponents().size(), 1u) << "it has registered once";
    EXPECT_EQ(Frames(36).size(), 3u) << "a pause, and a frame to play";
    EXPECT_TRUE(log.lines.empty()) << log.lines[0].text;
}
