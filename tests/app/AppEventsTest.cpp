/*
 * Builds small scenes from JSON, dispatches messages on named channels and checks what the
 * components make of them. A dispatcher component passes its channel on to listeners at its own
 * object, while others act directly: they run listed actions, switch a control or start and stop a
 * graph. The boards of the fixture supply the world, log and settings that the scenes run in.
 */
#include "BuildScene.h"
#include "blackboard/Boards.h"
#include "core/events/MessageDispatcher.h"
#include "engine/ui/canvas/CanvasGroup.h"
#include "engine/ui/control/Control.h"
#include "graph/GraphOwner.h"
#include "graph/trees/TreeNode.h"

using namespace RedoDoror;

namespace {

struct AppEventsTest : testing::Test {
    Boards boards;
};

}

TEST_F(AppEventsTest, ChannelsReachTheGraphsBesideTheirDispatcher) {
    const std::pair<const char*, const char*> cases[] = {{"OnSystemEvent", "Korvane.SystemEventDispatcher"},
                                                         {"OnLongPollEvent", "Korvane.LongPollEventDispatcher"},
                                                         {"OnPassiveEvent", "Korvane.PassiveEventDispatcher"}};
    for (const auto& [channel, type] : cases) {
        SceneObject& object = Build(R"({"name": "Object", "components": [{"type": ")" + std::string(type) + "\"}]}");
        // Sent before there is a listener, this event is not kept for later: heard does not
        // contain it.
        MessageDispatcher::Dispatch(channel, {"NobodyListens"});
        std::string heard;
        MessageRouter::On(object).Register(channel, [&](const EventData& event) { heard += event.name + ";"; });
        MessageDispatcher::Dispatch(channel, {"Notice"});
        // An inactive object receives nothing more, so Missed is not heard either.
        object.SetActive(false);
        MessageDispatcher::Dispatch(channel, {"Missed"});
        EXPECT_EQ(heard, "Notice;") << type;
    }
}

TEST_F(AppEventsTest, OnlyTheFirstEntryForAnEventCounts) {
    SceneObject& object = Build(R"({"name": "View", "children": [{"name": "A"}, {"name": "B"}], "components": [
        {"type": "Korvane.MetaUIEventSubscriber", "actionList": [
            {"eventKey": "Hide", "action": [{"target": "A", "call": "SetActive", "with": false}]},
            {"eventKey": "Hide", "action": [{"target": "B", "call": "SetActive", "with": false}]}]}]})");
    const auto isShown = [&](const char* name) { return object.Find(name)->IsActive(); };
    // Keys are compared with regard to case, so hide matches no entry and both children stay
    // visible.
    MessageDispatcher::Dispatch("OnMetaUIEvent", {"hide"});
    EXPECT_TRUE(isShown("A"));
    MessageDispatcher::Dispatch("OnMetaUIEvent", {"Hide"});
    EXPECT_FALSE(isShown("A"));
    // The second entry has the same key but is passed over, so its target B is still shown.
    EXPECT_TRUE(isShown("B"));
}

TEST_F(AppEventsTest, AGroupIsGovernedBeforeItsControl) {
    SceneObject& both = Build(R"({"name": "Both", "components": [
        {"type": "CanvasGroup"}, {"type": "Button"}, {"type": "Korvane.MetaUIInteractable"}]})");
    SceneObject& button =
        Build(R"({"name": "Button", "components": [{"type": "Button"}, {"type": "Korvane.MetaUIInteractable"}]})");
    EXPECT_TRUE(boards.log.lines.empty());
    // Set just before the third object is built, which has neither group nor control; that has to
    // leave exactly one line.
    boards.settings.logFilter = LogFilter::Test;
    Build(R"({"name": "Neither", "components": [{"type": "Korvane.MetaUIInteractable"}]})");
    EXPECT_EQ(boards.log.lines.size(), 1u);
    // Off comes first: these objects start out interactive, so beginning with on would pass even
    // if the message did nothing.
    for (const bool active : {false, true}) {
        MessageDispatcher::Dispatch("OnMetaUIEvent", {active ? "ActiveMetaUI" : "InActiveMetaUI"});
        EXPECT_EQ(both.Get<CanvasGroup>()->IsInteractable(), active);
        // With a group present the control beside it is left alone, in both rounds.
        EXPECT_TRUE(both.Get<Control>()->GetInteractable());
        EXPECT_EQ(button.Get<Control>()->GetInteractable(), active);
    }
}

TEST_F(AppEventsTest, ThePollRunsFromTheLoginToTheReset) {
    BehaviourTree graph;
    Content content("graph.json");
    // The delay of one second keeps the tree busy. Just 0.1 seconds are run below, so it does not
    // end by itself and IsRunning shows the effect of the events.
    graph.Load(R"({"root": {"type": "ActionNode", "action": {"type": "Korvane.Task.Actions.SendEventMeta<int>",
                   "eventType": "OnCustomEvent", "eventName": "Poll", "eventValue": 0, "delay": 1}}})",
               content);
    ASSERT_EQ(content.GetFaults(), 0);
    // With DoNothing the owner does not start its graph when enabled, so a running graph is due to
    // the poll system.
    SceneObject& object = Build(R"({"name": "Poll", "components": [
        {"type": "GraphOwner", "enableAction": "DoNothing"}, {"type": "Korvane.LongPollSystem", "owner": "."}]})");
    GraphOwner& owner = *object.Get<GraphOwner>();
    owner.graph = &graph;
    boards.world.Frame(0.1);
    const auto isRunningAfter = [&](const char* event) {
        MessageDispatcher::Dispatch("OnSystemEvent", {event});
        return owner.IsRunning();
    };
    EXPECT_FALSE(isRunningAfter("SystemReset"));
    EXPECT_TRUE(isRunningAfter("FinishedLogin"));
    // A second login leaves the running graph running, and after a reset a further one starts it
    // again.
    EXPECT_TRUE(isRunningAfter("FinishedLogin"));
    EXPECT_FALSE(isRunningAfter("SystemReset"));
    EXPECT_TRUE(isRunningAfter("FinishedLogin"));
}
