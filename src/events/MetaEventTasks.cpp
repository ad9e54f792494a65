#include "blackboard/BlackboardUtils.h"
#include "engine/object/World.h"
#include "events/EventSender.h"
#include "events/EventValue.h"
#include "graph/AnyParameter.h"
#include "graph/tasks/InstantTask.h"

namespace Korvane::Task::Actions {

namespace {

// What graphs of the meta layer send on a channel that they name themselves.
class MetaEventTask : public InstantOn<Blackboard> {
    OBJECT(MetaEventTask)

    Parameter<std::string> eventType;
    Parameter<std::string> eventName;
    Parameter<bool> sendGlobal;

    std::string info() const override {
        return std::string("Send ") + (sendGlobal ? "Global " : "") + "Event Meta [" + eventType.Text() + "." +
               eventName.Text() + "]";
    }

protected:
    void Send(SceneObject* receiver, const Value& value) const {
        const EventData event{eventName, 0, value};
        if (sendGlobal) EventSender::SendGlobalEvent(eventType.Get(), event);
        else EventSender::SendEvent(receiver, eventType.Get(), event);
    }
};
DESCRIBE(MetaEventTask, InstantTask, FIELDS(eventType, eventName, sendGlobal))

// Sends to everyone or to its own scene object. A delayed event goes out with the values of that moment, also when the
// graph has stopped meanwhile. Once that is gone, everyone still hears of it, with the values of before.
class SendEventMeta : public MetaEventTask {
    OBJECT_GENERIC(SendEventMeta)

    EventValue eventValue;
    Parameter<float> delay;

protected:
    void Perform() override {
        if (delay > 0)
            SendEventWithDelayCoroutine(delay, this, eventType, {eventName, 0, eventValue.Get()}, sendGlobal).Start();
        else SendEvent();
    }

private:
    void SendEvent() const { Send(GetBlackboard() ? GetBlackboard()->sceneObject : nullptr, eventValue.Get()); }

    static Routine SendEventWithDelayCoroutine(float delay, Ref<SendEventMeta> self, std::string type, EventData event,
                                               bool isGlobal) {
        co_await Seconds(delay);
        if (self) self->SendEvent();
        else if (isGlobal) EventSender::SendGlobalEvent(type, event);
    }
};
DESCRIBE(SendEventMeta, MetaEventTask, FIELDS(eventValue, delay))

// Answers who opened the scene object, as its blackboard names it.
class SendCalleeCallbackMeta : public MetaEventTask {
    OBJECT_GENERIC(SendCalleeCallbackMeta)

    EventValue eventValue;

protected:
    void Perform() override {
        const auto caller = BlackboardUtils::FindVariable<Ref<SceneObject>>(agent, "caller");
        Send(caller ? caller->Get() : nullptr, eventValue.Get());
    }
};
DESCRIBE(SendCalleeCallbackMeta, MetaEventTask, FIELDS(eventValue))

}

}
