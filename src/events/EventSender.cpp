/*
 * Delivers events to one receiver, to the caller of a callee, or to everyone, at once or later.
 * The delayed forms copy the event into a coroutine on a component of the receiver, which waits
 * and then calls the immediate SendEvent. That one serves the receiver's EventBehaviour first and
 * its message router second. Global events take one of two ways, depending on whether their
 * channel is that of custom events.
 */
#include "events/EventSender.h"

#include "core/events/MessageDispatcher.h"
#include "core/settings/ApplicationSettings.h"
#include "engine/base/Log.h"
#include "graph/Blackboard.h"
#include "graph/GraphOwner.h"

namespace Korvane {

namespace {

// The first component of the receiver runs the wait, and ends it with itself.
Component* FindHost(SceneObject* receiver) {
    // Without a host the delayed forms drop the event silently, so a receiver that is inactive or
    // has no components at the time of the call gets nothing.
    const bool runs = receiver && receiver->IsActiveInScene() && !receiver->GetComponents().empty();
    return runs ? receiver->GetComponents().front().get() : nullptr;
}

// The type is taken as a string of its own, because the text behind the caller's string_view may
// be gone when the wait ends.
Routine SendEventAfterDelayCoroutine(Component* host, std::string eventType, EventData eventData, float delay) {
    co_await Seconds(delay);
    EventSender::SendEvent(host->sceneObject, eventType, eventData);
}

Routine SendEventSkipFrameCoroutine(Component* host, std::string eventType, EventData eventData, int skipFrame) {
    // With skipFrame 2 the event goes out after the second end of frame.
    for (int i = 0; i < skipFrame; ++i) co_await EndOfFrame();
    EventSender::SendEvent(host->sceneObject, eventType, eventData);
}

// Returns the caller, or null when there is none to send to. A null callee passes silently; a
// missing blackboard or caller is logged.
SceneObject* ValidateCaller(SceneObject* callee) {
    if (!callee) return nullptr;
    const Blackboard* const board = Blackboard::Of(*callee);
    if (!board) {
        Log::Warning("EventSender.ValidateCaller return false. {} has not <Blackboard>.", callee->name);
        return nullptr;
    }
    SceneObject* const caller = board->GetValue<Ref<SceneObject>>("caller");
    if (!caller) Log::Warning("EventSender.ValidateCaller return false. {} has not caller.", callee->name);
    return caller;
}

}

void EventSender::SendEvent(SceneObject* receiver, std::string_view eventType, const EventData& eventData) {
    if (!receiver) return;
    // A handler of the behaviour may destroy the receiver, so it is held by a Ref and looked at
    // again before the router gets its turn.
    const Ref<SceneObject> target = receiver;
    if (auto* behaviour = target->Get<EventBehaviour>()) behaviour->Dispatch(eventType, eventData);
    if (target) MessageRouter::On(*target).Dispatch(eventType, eventData);
}

void EventSender::SendEvent(SceneObject* receiver, std::string_view eventType, const EventData& eventData,
                            float delay) {
    // Written as a negation so that NaN, like zero and negative delays, sends at once.
    if (!(delay > 0)) return SendEvent(receiver, eventType, eventData);
    if (Component* host = FindHost(receiver))
        SendEventAfterDelayCoroutine(host, std::string(eventType), eventData, delay);
}

void EventSender::SendEvent(SceneObject* receiver, std::string_view eventType, const EventData& eventData,
                            int skipFrame) {
    if (skipFrame < 1) return SendEvent(receiver, eventType, eventData);
    if (Component* host = FindHost(receiver))
        SendEventSkipFrameCoroutine(host, std::string(eventType), eventData, skipFrame);
}

void EventSender::SendCalleeCallback(SceneObject* callee, const EventData& eventData) {
    if (SceneObject* caller = ValidateCaller(callee)) SendEvent(caller, eventData);
}

void EventSender::SendGlobalEvent(std::string_view eventType, const EventData& eventData) {
    if (ApplicationSettings::LogTest()) Log::Info("EventSender.SendGlobalEvent: {}.{}", eventType, eventData.name);
    // Custom events go to the graphs first and then to the listening behaviours; other channels go
    // through the MessageDispatcher alone.
    if (eventType != ON_CUSTOM_EVENT) return MessageDispatcher::Dispatch(eventType, eventData);
    GraphOwner::SendGlobalEvent(eventData);
    EventBehaviour::DispatchToListeners(eventType, eventData);
}

}
