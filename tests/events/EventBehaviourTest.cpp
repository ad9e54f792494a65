/*
 * Checks how components receive events and how events are sent. View writes down what its handlers
 * were called with, and Heard takes the text out and empties it. Events arrive in two ways:
 * through a dispatch or global send to the enabled components that listen to the channel, or
 * through SendEvent to one object directly. Time passes only when Frames is called, 0.1 seconds a
 * step, and this decides when delays, triggers and routines go on.
 */
#include <gtest/gtest.h>

#include "core/events/MessageDispatcher.h"
#include "engine/base/Log.h"
#include "engine/object/World.h"
#include "events/AsyncActionUtils.h"
#include "events/EventSender.h"
#include "graph/GraphOwner.h"

using namespace Korvane;

namespace {

class View : public EventBehaviour {
    OBJECT(View)

    std::string heard;
    std::string Heard() { return std::exchange(heard, ""); }
    void Show() { heard += "show "; }
    void Any(const EventData& event) { heard += "any:" + event.name + " "; }
    void Take(const EventData& event) { heard += event.value.Text() + " "; }

    Routine Kudo() {
        heard += "begin ";
        co_await Seconds(0.25f);
        heard += "end ";
    }
    Routine Ask() {
        EventTrigger closed(this, "OnClose");
        TimerTrigger timeout(1);
        // The triggers live in the routine itself and so stay alive while it waits. Either one
        // ends the wait, and IsTrigger tells whether it was the event.
        co_await WaitUntilTrigger(&closed, &timeout);
        heard += closed.IsTrigger() ? "closed " + closed.EventData->value.Text() : "timeout";
    }
};
DESCRIBE(View, EventBehaviour)

struct EventBehaviourTest : testing::Test {
    void Frames(int count) {
        while (count-- > 0) world.Frame(0.1);
    }

    // The order matters: object and view are created while the fixture is constructed and need
    // world before them.
    World world;
    CapturedLog log;
    SceneObject& object = SceneObject::Create("View");
    View& view = object.Add<View>();
};

}

TEST_F(EventBehaviourTest, AnEarlierListenerCanSilenceALaterOne) {
    View& later = SceneObject::Create("Later").Add<View>();
    for (View* const each : {&view, &later}) {
        each->RegisterHandleEventType("OnContentUIEvent");
        each->Register("OnContentUIEvent", "ShowUI", Bind(each, &View::Show));
    }
    // view was registered first and so hears first. Disabling the other in the middle of the
    // dispatch still keeps the event from it.
    view.Register("OnContentUIEvent", "ShowUI", [&] { later.SetEnabled(false); });
    MessageDispatcher::Dispatch("OnContentUIEvent", {"ShowUI"});
    EXPECT_EQ(view.Heard(), "show ");
    EXPECT_EQ(later.Heard(), "");
}

TEST_F(EventBehaviourTest, NobodyHearsOfItOnceRemovedOrMissesItForTheFaultOfAnother) {
    for (const std::string_view channel : {std::string_view("OnContentUIEvent"), ON_CUSTOM_EVENT}) {
        View &removed = SceneObject::Create("Removed").Add<View>(), &last = SceneObject::Create("Last").Add<View>();
        for (View* const each : {&view, &removed, &last}) {
            each->RegisterHandleEventType(channel);
            each->Register(channel, "ShowUI", Bind(each, &View::Show));
        }
        // The handler removes the next listener and then throws. The dispatch has to skip the
        // removed one, log the error and still reach the last.
        view.Register(channel, "ShowUI", [&] {
            Destroy(*removed.sceneObject);
            throw std::runtime_error("broken");
        });
        EventSender::SendGlobalEvent(channel, {"ShowUI"});
        EXPECT_TRUE(log.Has("View:View: broken"));
        EXPECT_EQ(removed.Heard(), "");
        EXPECT_EQ(last.Heard(), "show ");
        // Otherwise the second round would find the first one's message.
        log.lines.clear();
    }
}

TEST_F(EventBehaviourTest, HandlesItsChannelsWhileEnabled) {
    view.RegisterHandleEventType("OnContentUIEvent");
    view.Register("OnContentUIEvent", "ShowUI", Bind(&view, &View::Show));
    view.Register("OnContentUIEvent", ANY_EVENT_NAME, Bind(&view, &View::Any));
    const auto dispatch = [&](const char* name) {
        MessageDispatcher::Dispatch("OnContentUIEvent", {name});
        return view.Heard();
    };
    EXPECT_EQ(dispatch("ShowUI"), "show any:ShowUI ");
    EXPECT_EQ(dispatch("HideUI"), "any:HideUI ");
    view.SetEnabled(false);
    EXPECT_EQ(dispatch("ShowUI"), "");
    EventSender::SendEvent(&object, "OnContentUIEvent", {"ShowUI"});
    EXPECT_EQ(view.Heard(), "show any:ShowUI ") << "an event for this very object arrives all the same";
    view.SetEnabled(true);
    EXPECT_TRUE(view.UnRegister("OnContentUIEvent", "ShowUI"));
    EXPECT_FALSE(view.UnRegister("OnContentUIEvent", "ShowUI"));
    EXPECT_EQ(dispatch("ShowUI"), "any:ShowUI ");
}

TEST_F(EventBehaviourTest, SendsToReceiversCallersAndEveryone) {
    view.Register("Prize", Bind(&view, &View::Take));
    SceneObject& popup = SceneObject::Create("Popup");
    // The receiver is the object that popup's blackboard names as "caller". The first two attempts
    // only log what is missing, so of the three events with a 5 just one arrives.
    EventSender::SendCalleeCallback(&popup, {"Prize", 0, 5});
    EXPECT_TRUE(log.Has("Popup has not <Blackboard>."));
    Blackboard& board = popup.Add<BlackboardHolder>().GetBlackboard();
    EventSender::SendCalleeCallback(&popup, {"Prize", 0, 5});
    EXPECT_TRUE(log.Has("Popup has not caller."));
    board.SetValue("caller", Ref(&object));
    EventSender::SendCalleeCallback(&popup, {"Prize", 0, 5});
    EventSender::SendGlobalEvent({"Prize", 0, 6});
    EXPECT_EQ(view.Heard(), "5 6 ");
    // 0.15 seconds end within the second frame; after the first nothing may have come yet.
    EventSender::SendEvent(&object, {"Prize", 0, 7}, 0.15f);
    EventSender::SendEventOnCompletion(&object, {"Prize", 0, 8});
    Frames(1);
    EXPECT_EQ(view.Heard(), "");
    Frames(1);
    EXPECT_EQ(view.Heard(), "7 8 ");
}

TEST_F(EventBehaviourTest, ADelayedEventOutlastsItsGraph) {
    view.Register("Bye", Bind(&view, &View::Take));
    GraphOwner& owner = SceneObject::Create("Popup").Add<GraphOwner>();
    // Both tasks lose their owner, and gone is destroyed as well, so a pending event must depend
    // on neither. Execute only starts the delay and reports success at once.
    Owned<ActionTask> kept, gone;
    for (auto* const task : {&kept, &gone}) {
        Content content("graph.json");
        TypeOf<Owned<ActionTask>>().Read(
            task, Json::Parse(R"({"type": "Korvane.Task.Actions.SendEventMeta<int>", "eventType": "OnCustomEvent",
                "eventName": "Bye", "eventValue": 5, "sendGlobal": true, "delay": 0.15})"),
            content);
        EXPECT_EQ((*task)->Execute(&owner, owner.GetBlackboard()), Status::Success);
    }
    Destroy(*owner.sceneObject);
    gone = {};
    Frames(1);
    EXPECT_EQ(view.Heard(), "");
    Frames(2);
    EXPECT_EQ(view.Heard(), "5 5 ");
}

TEST_F(EventBehaviourTest, PassiveEventsOfAGraphReachAll) {
    view.RegisterHandleEventType("OnPassiveEvent");
    view.Register("OnPassiveEvent", "Begin", Bind(&view, &View::Take));
    GraphOwner& owner = SceneObject::Create("Popup").Add<GraphOwner>();
    Owned<ActionTask> task;
    Content content("graph.json");
    TypeOf<Owned<ActionTask>>().Read(&task, Json::Parse(R"({"type": "Korvane.Task.Condition.SendPassiveEvent<int>",
        "eventName": "Begin", "eventValue": 5})"),
                                     content);
    // Stops here if no such task was read, before the pointer is used.
    ASSERT_TRUE(task);
    EXPECT_EQ(task->Execute(&owner, owner.GetBlackboard()), Status::Success);
    EXPECT_EQ(view.Heard(), "5 ");
}

TEST_F(EventBehaviourTest, WaitsForTriggers) {
    view.Ask();
    Frames(3);
    EventSender::SendEvent(&object, {"OnClose", 0, 3});
    Frames(1);
    EXPECT_EQ(view.Heard(), "closed 3");
    view.Ask();
    Frames(12);
    EXPECT_EQ(view.Heard(), "timeout");
}

TEST_F(EventBehaviourTest, HandlesOneTriggerAtATime) {
    EventTrigger first(&view, "First"), second(&view, "Second");
    view.RegisterHandlingEvent(first, [&] { return view.Kudo(); });
    view.RegisterHandlingEvent(second, [&](Trigger& trigger) { view.heard += trigger.Log() + " "; });
    // Second is sent first, but First was registered first and is handled first. Second then waits
    // until Kudo's 0.25 seconds are over, so "end" comes before it.
    EventSender::SendEvent(&object, {"Second"});
    EventSender::SendEvent(&object, {"First"});
    Frames(1);
    EXPECT_EQ(view.Heard(), "begin ");
    Frames(5);
    EXPECT_EQ(view.Heard(), "end Second ");
    EventSender::SendEvent(&object, {"First"});
    view.SetEnabled(false);
    view.SetEnabled(true);
    Frames(2);
    EXPECT_EQ(view.Heard(), "") << "disabling forgets what has fired";
}

TEST_F(EventBehaviourTest, RunsScheduledActions) {
    view.RegisterSchedulingEvent("PlayKudo", [&] { view.heard += "k"; }, 0.35f, true, true);
    EXPECT_EQ(view.Heard(), "k");
    view.RegisterSchedulingEvent("Once", [&] { view.heard += "o"; }, 0.2f, false);
    Frames(20);
    // Two seconds could hold five waits of 0.35, but a wait only ends with a frame and the next
    // one starts from there. Each therefore takes at least 0.4, and four are heard besides the
    // single "o". The "k" from registering was already taken out above.
    EXPECT_EQ(view.Heard(), "okkkk");
    view.UnRegisterSchedulingEvent("PlayKudo");
    Frames(20);
    EXPECT_EQ(view.Heard(), "");
    // Unregisters itself during its first run, which happens inside RegisterSchedulingEvent; the
    // repetition must not go on after that.
    const auto once = [&] {
        view.heard += "1";
        view.UnRegisterSchedulingEvent("Itself");
    };
    view.RegisterSchedulingEvent("Itself", once, 0.1f, true, true);
    Frames(5);
    EXPECT_EQ(view.Heard(), "1");
}

TEST_F(EventBehaviourTest, MovesOverSeveralFramesAndEndsOnTheTarget) {
    SceneObject& target = SceneObject::Create("Target");
    target.transform.position = {10, 0, 0};
    SceneObject& coin = SceneObject::Create("Coin");
    int completed = 0;
    // Clamped at 1, so a step past the end can't overshoot the target.
    const auto linear = [](Vector3 from, Vector3 to, float t) { return from + (to - from) * std::min(t, 1.0f); };
    AsyncActionUtils::ApplyMovement(&view, &coin, &object, &target, 0.5f, linear, 0.1f, [&] { ++completed; });
    Frames(3);
    EXPECT_GT(coin.WorldPosition().x, 0);
    EXPECT_LT(coin.WorldPosition().x, 10);
    // The target moves while the coin is on its way. Its place is read anew during the movement,
    // so the coin arrives at 20 and not at 10.
    target.transform.position = {20, 0, 0};
    Frames(5);
    EXPECT_FLOAT_EQ(coin.WorldPosition().x, 20);
    EXPECT_EQ(completed, 1);

    const Routine stopped =
        AsyncActionUtils::ApplyMovement(&view, &coin, Vector3(), {10, 0, 0}, 0.5f, linear, 0, [&] { ++completed; });
    Frames(3);
    // A stopped movement leaves the coin where it is and doesn't report completion, so the count
    // stays at 1.
    stopped.Stop();
    const float place = coin.WorldPosition().x;
    EXPECT_GT(place, 0);
    Frames(5);
    EXPECT_EQ(coin.WorldPosition().x, place);
    EXPECT_EQ(completed, 1);
}
