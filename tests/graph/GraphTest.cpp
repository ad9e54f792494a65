/*
 * Runs behaviour trees, state machines and action lists for a few frames and compares what they
 * leave behind. Small tasks defined here write words into one shared string or count in a
 * variable, and the JSON of the tests refers to them by name. The fixture loads a graph, gives it
 * to a new owner and steps the world by tenths of a second. Reading the trace empties it, so a
 * check sees just the words written since the last reading. The tests of messages and conditions
 * work without a graph and call the parts directly.
 */
#include <gtest/gtest.h>

#include "engine/base/Log.h"
#include "engine/content/SceneFile.h"
#include "engine/object/World.h"
#include "graph/AnyParameter.h"
#include "graph/GraphOwner.h"
#include "graph/machines/StateMachine.h"
#include "graph/tasks/ActionListPlayer.h"
#include "graph/trees/TreeNode.h"

using namespace Engine;

namespace Test {

std::string trace;
std::string Trace() { return std::exchange(trace, ""); }

// Writes a word, then takes some updates more.
class Say : public ActionOn<SceneObject> {
    OBJECT(Say)

    Parameter<std::string> word;
    // With 0 the action ends on its first update, with 1 on its second, because OnUpdate compares
    // the count before lowering it.
    Parameter<int> updates;
    Parameter<bool> succeeds = true;

    std::string info() const override { return "Say " + word.Text(); }

protected:
    void OnExecute() override {
        trace += word.Get() + " ";
        // The count is taken afresh at each start, so an action that runs again, as in a Repeater,
        // takes its full time again.
        left = updates;
    }
    void OnUpdate() override {
        if (left-- <= 0) EndAction(succeeds);
    }
    void OnStop(bool interrupted) override {
        // A minus marks an action that was cut short; one that ends by itself leaves no second
        // word.
        if (interrupted) trace += "-" + word.Get() + " ";
    }

private:
    int left = 0;
};
// Content names the class with its namespace, as Test.Say, and sets the parameters by the names
// listed here.
DESCRIBE(Say, ActionTask, FIELDS(word, updates, succeeds))

class Count : public ActionTask {
    OBJECT(Count)
    Parameter<int64_t> number;

protected:
    void OnExecute() override {
        // When the parameter is bound to a variable, the assignment writes the new number to the
        // blackboard, where the tests read it.
        number = number + 1;
        EndAction();
    }
};
DESCRIBE(Count, ActionTask, FIELDS(number))

class Heard : public ConditionTask {
    OBJECT(Heard)
    Parameter<std::string> event;

protected:
    std::span<const std::string_view> GetMessages() const override {
        // The array must be static, since the span returned only points at it.
        static constexpr std::string_view MESSAGES[] = {GraphOwner::ON_CUSTOM_EVENT};
        return MESSAGES;
    }
    void OnMessage(const EventData& data) override {
        // The comparison is exact, so "spin" doesn't answer a condition that waits for "Spin".
        // Other events leave the answer as it was.
        if (data.name == event.Get()) Answer(true);
    }
};
DESCRIBE(Heard, ConditionTask, FIELDS(event))

// Adds an item to a list of any kind.
class Append : public ActionTask {
    OBJECT_GENERIC(Append)
    AnyListParameter list;
    AnyParameter item;

protected:
    void OnExecute() override {
        Value items = list.Get();
        // The element type is known only at run time, so the list is handled through the access
        // functions of its type. The parameter must hold a list here, as the result of AsList is
        // used unchecked.
        const ListAccess& access = *items.GetType()->AsList();
        // Inserting at the current count puts the item at the end. Only bare pointers are passed,
        // so the item must already have the list's element type.
        access.insert(items.Data(), access.count(items.Data()), item.Get().Data());
        // The changed list has to be set again to reach the variable behind the parameter.
        list.Set(items);
        EndAction();
    }
};
DESCRIBE(Append, ActionTask, FIELDS(list, item))

struct GraphTest : testing::Test {
    // The trace is global and outlives the fixture, so words that a test left unread are dropped
    // here.
    ~GraphTest() override { Trace(); }

    // The fixture keeps the graph, and the caller gets a plain pointer that is good until the test
    // ends.
    template <class T>
    Graph* Load(std::string_view json) {
        auto graph = std::make_unique<T>();
        Content content("graph.json");
        graph->Load(json, content);
        graphs.push_back(std::move(graph));
        return graphs.back().get();
    }
    // The graph is set while the component is being added, and the owner then runs it without a
    // call of StartBehaviour. With null the test has to set a graph and start it itself.
    GraphOwner& Run(Graph* graph) {
        return SceneObject::Create("Owner").Add<GraphOwner>([&](GraphOwner& owner) { owner.graph = graph; });
    }
    // Also returns words that were written before these frames but after the last reading.
    std::string Frames(int count) {
        while (count-- > 0) world.Frame(0.1);
        return Trace();
    }

    World world;
    CapturedLog log;
    // Declared after the world, so the graphs are destroyed before it.
    std::vector<std::unique_ptr<Graph>> graphs;
};

}

using namespace Test;

TEST_F(GraphTest, TreesRunTheirNodesUntilTheyAreDone) {
    struct Case {
        const char* root;
        const char* trace;  // over three updates
    };
    // The capital letters A, B, C, F and S stand for whole action nodes: F fails, S needs one
    // update more, and the others succeed at once. In the Parallel case with FirstFailure, for
    // example, F fails while S is still busy, so S is cut short and the trace is "s f -s ".
    const Case cases[] = {
        {R"({"type": "Sequencer", "children": [A, B, C]})", "a b c "},
        {R"({"type": "Sequencer", "children": [A, F, C]})", "a f "},
        {R"({"type": "Selector", "children": [F, A, C]})", "f a "},
        {R"({"type": "Sequencer", "children": [S, A]})", "s a "},
        {R"({"type": "Parallel", "children": [S, A]})", "s a "},
        {R"({"type": "Parallel", "policy": "FirstFailure", "children": [S, F]})", "s f -s "},
        {R"({"type": "Selector", "children": [{"type": "Inverter", "child": A}, C]})", "a c "},
        {R"({"type": "Sequencer", "children": [{"type": "Optional", "child": F}, C]})", "f c "},
        {R"({"type": "Repeater", "times": 3, "child": A})", "a a a "},
        {R"({"type": "Timeout", "seconds": 0, "child": S})", "s -s "},
        {R"({"type": "Switch", "index": 1, "children": [A, C]})", "c "},
    };
    const std::pair<char, const char*> nodes[] = {
        {'A', R"({"type": "ActionNode", "action": {"type": "Test.Say", "word": "a"}})"},
        {'B', R"({"type": "ActionNode", "action": {"type": "Test.Say", "word": "b"}})"},
        {'C', R"({"type": "ActionNode", "action": {"type": "Test.Say", "word": "c"}})"},
        {'F', R"({"type": "ActionNode", "action": {"type": "Test.Say", "word": "f", "succeeds": false}})"},
        {'S', R"({"type": "ActionNode", "action": {"type": "Test.Say", "word": "s", "updates": 1}})"},
    };
    for (const Case& each : cases) {
        std::string root;
        for (const char* at = each.root; *at; ++at) {
            const auto* node = std::find_if(std::begin(nodes), std::end(nodes), [&](const auto& n) {
                // A letter counts as a node only when it stands alone: the S in "[S, A]" is
                // replaced, the one in "Sequencer" is kept. The neighbours are read only after a
                // match, so at[-1] is not touched for the opening brace.
                return n.first == *at && !std::isalpha(at[1]) && !std::isalpha(at[-1]);
            });
            root += node == std::end(nodes) ? std::string(1, *at) : node->second;
        }
        // Without the repeat the tree stops after one pass. Owners of earlier cases stay in the
        // world, but having ended they add nothing to the trace.
        GraphOwner& owner = Run(Load<BehaviourTree>("{\"repeat\": false, \"root\": " + root + "}"));
        EXPECT_EQ(Frames(3), each.trace) << each.root;
        EXPECT_FALSE(owner.IsRunning()) << each.root;
    }
    // The message is built only when the check fails, and then there is a first line to show.
    EXPECT_TRUE(log.lines.empty()) << log.lines[0].text;
}

TEST_F(GraphTest, EachOwnerHasACopyWithItsOwnBlackboard) {
    Graph* const graph = Load<BehaviourTree>(R"({"variables": {"turns": {"long": 5}},
        "root": {"type": "ActionNode", "action": {"type": "Test.Count", "number": {"$": "turns"}}}})");
    GraphOwner& first = Run(graph);
    Frames(2);
    GraphOwner& second = Run(graph);
    Frames(1);
    // This tree repeats and counts once a frame: the first owner goes from 5 through 7 to 8, while
    // the second starts from 5 again and reaches 6.
    EXPECT_EQ(first.GetBlackboard()->GetValue<int64_t>("turns"), 8);
    EXPECT_EQ(second.GetBlackboard()->GetValue<int64_t>("turns"), 6);
}

TEST_F(GraphTest, GenericTasksWorkForEveryKind) {
    GraphOwner& owner = Run(Load<BehaviourTree>(R"({"repeat": false, "root": {"type": "Sequencer", "children": [
        {"type": "ActionNode", "action": {"type": "Test.Append<long>", "list": {"$": "wins"}, "item": 5000000000}},
        {"type": "ActionNode", "action": {"type": "Test.Append<long>", "list": {"$": "wins"}, "item": {"$": "credit"}}},
        {"type": "ActionNode", "action": {"type": "Test.Append<string>", "list": {"$": "names"}, "item": "a"}}]}})"));
    // An int is given here, yet it must arrive as a long in "wins". Neither list is declared in
    // advance; the first Append to each makes it.
    owner.GetBlackboard()->SetValue("credit", 7);
    Frames(1);
    EXPECT_EQ(*owner.GetBlackboard()->GetValue<List<int64_t>>("wins"), (std::vector<int64_t>{5000000000, 7}));
    EXPECT_EQ(owner.GetBlackboard()->GetValue<List<std::string>>("names")[0], "a");
    // A generic name with an unknown type argument finds no class.
    EXPECT_EQ(Class::Find("Test.Append<nothing>"), nullptr);
}

TEST_F(GraphTest, MachinesFollowEventsAndEnds) {
    // A transition with a condition can leave a state whose actions still run, as from Idle. The
    // one without a condition, from Spin to Idle, waits until the actions are done.
    GraphOwner& owner = Run(Load<StateMachine>(R"({"states": [
        {"type": "ActionState", "name": "Idle", "actions": {"actions": [{"type": "Test.Say", "word": "idle", "updates": 99}]},
         "transitions": [{"to": "Spin", "when": {"type": "Test.Heard", "event": "Spin"}}]},
        {"type": "ActionState", "name": "Spin", "actions": {"actions": [{"type": "Test.Say", "word": "spin", "updates": 1}]},
         "transitions": [{"to": "Idle"}, {"to": "Nowhere", "when": {"type": "Test.Heard", "event": "Lost"}}]}]})"));
    EXPECT_EQ(Frames(3), "idle ");
    owner.SendEvent({"spin"});
    EXPECT_EQ(Frames(2), "");
    owner.SendEvent({"Spin"});
    // The event cuts the idle action short and enters the new state within one frame. Spin then
    // ends by itself, so no "-spin" follows.
    EXPECT_EQ(Frames(1), "-idle spin ");
    EXPECT_EQ(Frames(2), "idle ");
    owner.sceneObject->SetActive(false);
    // Switching the object off stops the running action at once, without waiting for a frame.
    EXPECT_EQ(Trace(), "-idle ");
    owner.SendEvent({"Spin"});
    owner.sceneObject->SetActive(true);
    EXPECT_EQ(Frames(2), "idle ") << "an event that came while nobody waited is gone";
}

TEST_F(GraphTest, GraphsGoOnWhenTheirOwnerComesBack) {
    const auto machine = [this](std::string state) {
        return Load<StateMachine>(R"({"variables": {"turns": {"long": 0}}, "states": [)" + state + "]}");
    };
    // The inner machine counts once a frame by repeating its single state, and the outer one only
    // finds it through the variable "inner".
    Graph* const inner = machine(R"({"type": "ActionState", "name": "Count", "repeat": true, "actions": {"actions": [
        {"type": "Test.Count", "number": {"$": "turns"}}]}})");
    inner->name = "Inner";
    for (const auto action : {GraphOwner::DisableAction::PauseBehaviour, GraphOwner::DisableAction::DoNothing}) {
        Graph* const outer = machine(R"({"type": "SubGraphState", "name": "Inner", "graph": {"$": "inner"}})");
        GraphOwner& owner = Run(nullptr);
        owner.disableAction = action;
        // The variable is filled before the start, because the outer machine's state takes its
        // graph from it.
        owner.GetBlackboard()->SetValue("inner", Ref(inner));
        owner.graph = outer;
        owner.StartBehaviour();
        Frames(2);
        const auto turns = [&] { return owner.GetBlackboard()->GetValue<int64_t>("turns"); };
        const int64_t before = turns();
        EXPECT_GT(before, 0);
        owner.sceneObject->SetActive(false);
        Frames(2);
        // Neither setting lets the graph run while its object is off.
        EXPECT_EQ(turns(), before);
        owner.sceneObject->SetActive(true);
        Frames(2);
        // Two frames add exactly two, so the nested machine has gone on where it was. The owner of
        // the first round still runs during the second, but each owner counts on its own
        // blackboard.
        EXPECT_EQ(turns(), before + 2) << int(action);
    }
}

TEST_F(GraphTest, AMessageReachesAllWhoStillListen) {
    MessageRouter& router = MessageRouter::On(SceneObject::Create("Object"));
    using Listener = MessageRouter::Listener;
    Listener once, late = [](const EventData&) { trace += "late "; };
    // The listener is declared first and assigned afterwards so that it can name itself in its own
    // body.
    once = [&](const EventData&) {
        trace += "once ";
        router.Unregister("Spin", once);
        router.Unregister("Spin", late);
    };
    // The braces hold copies, so Unregister has to recognise a listener by something its copies
    // share, not by its address.
    for (const Listener& each : {once, Listener([](const EventData&) { trace += "always "; }), late})
        router.Register("Spin", each);
    router.Dispatch("Spin", {});
    // Removing listeners in the middle of a dispatch neither skips "always" nor lets "late" be
    // called any more.
    EXPECT_EQ(Trace(), "once always ");
    router.Register("Spin", late);
    router.Dispatch("Spin", {});
    EXPECT_EQ(Trace(), "always late ");
}

TEST_F(GraphTest, AnAnswerHoldsForOneCheckUntilTheNextFramesRoutines) {
    GraphOwner& owner = Run(nullptr);
    Heard heard;
    heard.event = std::string("Win");
    heard.Enable(&owner, nullptr);
    owner.SendEvent({"Win"});
    // The first check uses the answer up, so the second one is false without a new event.
    EXPECT_TRUE(heard.Check(&owner, nullptr));
    EXPECT_FALSE(heard.Check(&owner, nullptr));
    owner.SendEvent({"Win"});
    Frames(1);
    EXPECT_FALSE(heard.Check(&owner, nullptr)) << "its graph didn't ask in time";
    // Inverting makes the lack of an answer count as true.
    heard.invert = true;
    EXPECT_TRUE(heard.Check(&owner, nullptr));
    heard.Disable();
    // Once disabled the condition is false even though it is still inverted.
    EXPECT_FALSE(heard.Check(&owner, nullptr));
}

TEST_F(GraphTest, ActionListsPlayFromTheScene) {
    Content content("scene.json");
    SceneObject& object = BuildSceneObject(Json::Parse(R"({"name": "Reel", "components": [{"type": "ActionListPlayer",
        "list": {"actions": [{"type": "Test.Say", "word": "go", "updates": 2}, {"type": "Test.Say", "word": "stop"},
                             {"type": "Test.NoSuch"}]}}]})"),
                                           nullptr, content);
    // The unknown action type is logged once, and the two others still play.
    EXPECT_EQ(log.lines.size(), 1u);
    SceneObject& copy = Clone(object);
    int finished = 0;
    // The sum tells apart how the callback was called: one success gives 1, a second would give 2,
    // and a failure 100.
    copy.Get<ActionListPlayer>()->Play([&](bool success) { finished += success ? 1 : 100; });
    // Play starts the first action right away, before a frame has passed.
    EXPECT_EQ(Trace(), "go ");
    EXPECT_EQ(Frames(3), "stop ");
    EXPECT_EQ(finished, 1);
    EXPECT_EQ(Frames(3), "");
}
