/*
 * Graph actions that wait out a delay, then pack a name, a slot index and a value into an
 * EventData and send it. Sender holds the shared fields and behaviour; SendEvent and SendEventList
 * add the payload type and the registered name, and the constants after them choose the channels.
 * SendPassiveEvent takes the same steps for PASSIVE, without a choice of target.
 */
#include <fmt/format.h>

#include "core/events/ChannelBridges.h"
#include "core/events/MessageDispatcher.h"
#include "engine/base/Log.h"
#include "events/EventValue.h"
#include "graph/AnyParameter.h"
#include "graph/tasks/ActionTask.h"
#include "spare/events/ChannelClass.h"

namespace Korvane {

namespace {

// Sends an event, after a while: to all who listen on its channel, or only to the graphs of the
// agent's scene object, through the bridge of that channel there.
template <const EventChannel& CHANNEL, class Payload>
class Sender : public ActionOn<SceneObject> {
public:
    Parameter<std::string> eventName;
    // The payload type has to offer Text() and a Get() whose result knows IsNone(), because info
    // calls them.
    Payload eventValue;
    Parameter<float> delay;
    bool sendGlobal = false;
    Parameter<int> slotIndex = 0;

    std::string info() const override {
        const std::string after = delay > 0 ? " after " + delay.Text() + " sec." : "";
        const std::string_view global = sendGlobal ? "Global " : "";
        if (eventValue.Get().IsNone())
            return fmt::format("★ {}Send Event [{}]{}{}", global, eventName.Text(),
                               CHANNEL.hasSlotIndex ? '(' + slotIndex.Text() + ") " : "", after);
        if (!CHANNEL.hasSlotIndex)
            return fmt::format("★ {0} Event [{1}] ({2}){3}", global, eventName.Text(), eventValue.Text(), after);
        return fmt::format("★ {0}({1}) Event [{2}] ({3}){4}", global, eventName.Text(), slotIndex.Text(),
                           eventValue.Text(), after);
    }

protected:
    void OnUpdate() override {
        // With a delay of 0.5, updates at 0.2 and 0.4 seconds return here and one at 0.6 sends;
        // with 0 the first update sends. Name, index and value are read after this line, so what
        // they hold at the end of the wait is what goes out.
        if (GetElapsedTime() < delay) return;
        // A channel without slot indices gets 0, whatever slotIndex holds.
        const EventData event{eventName, CHANNEL.hasSlotIndex ? slotIndex.Get() : 0, eventValue.Get()};
        if (sendGlobal) MessageDispatcher::Dispatch(CHANNEL.name, event);
        // A global send ends the action with true, and the short circuit keeps the event from
        // going through the bridge too. A local one ends it with the bridge's answer.
        EndAction(sendGlobal || ChannelBridge::DispatchOn(*agent, CHANNEL.name, event));
    }
};

template <const EventChannel& CHANNEL>
class SendEvent : public Sender<CHANNEL, EventValue> {
    CHANNEL_CLASS(SendEvent, ActionTask, CHANNEL_FIELDS(eventName, eventValue, delay, sendGlobal))
    static std::string Named(std::string_view event) { return fmt::format("Korvane.Tasks.Actions.Send{}", event); }
};

template <const EventChannel& CHANNEL>
class SendEventList : public Sender<CHANNEL, AnyListParameter> {
    CHANNEL_CLASS(SendEventList, ActionTask, CHANNEL_FIELDS(eventName, eventValue, delay, sendGlobal))
    static std::string Named(std::string_view event) { return fmt::format("Korvane.Tasks.Actions.Send{}List", event); }
};

// PASSIVE isn't in this list, as SendPassiveEvent below serves it.
const OnChannels<SendEvent, CONTENT, CONTENT_UI_DETAIL, CONTENT_UI, CREDIT, LONG_POLL, META_UI, SLOT_DETAIL, SLOT,
                 SOUND, SYMBOL, SYSTEM, WIN>
    SENDERS;
// Lists are sent on WIN alone.
const OnChannels<SendEventList, WIN> LIST_SENDERS;

}

}

namespace Korvane::Task::Condition {

namespace {

// Always goes to all: passive events concern the whole app.
class SendPassiveEvent : public ActionTask {
    OBJECT_GENERIC(SendPassiveEvent)

    Parameter<std::string> eventName;
    EventValue eventValue;
    Parameter<float> delay;

    std::string info() const override {
        const std::string after = delay > 0 ? " after " + delay.Text() + " sec." : "";
        if (eventValue.Get().IsNone()) return fmt::format("★ Send Event [{}]{}", eventName.Text(), after);
        return fmt::format("★ Event [{0}] ({1}){2}", eventName.Text(), eventValue.Text(), after);
    }

protected:
    void OnUpdate() override {
        if (GetElapsedTime() < delay) return;
        MessageDispatcher::Dispatch(PASSIVE.name, {eventName, 0, eventValue.Get()});
        EndAction();
    }
};
DESCRIBE(SendPassiveEvent, ActionTask, FIELDS(eventName, eventValue, delay))

}

}
