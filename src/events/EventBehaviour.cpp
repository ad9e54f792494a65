/*
 * Ties a component to the app's event channels and keeps its handlers, trigger handlers and
 * scheduled actions. An event from MessageDispatcher comes in through the delegate made in
 * AssignHandleEvent, passes Tell and reaches the component's own handlers, then the graphs behind
 * its router. DispatchToListeners takes another way: it walks the shared list of listeners and
 * calls their own handlers alone. Enabling connects the channels remembered in handleEventTypes
 * and disabling cuts them off, while the registered handlers stay in their tables for the next
 * time.
 */
#include "events/EventBehaviour.h"

#include "core/events/ChannelBridges.h"
#include "core/events/MessageDispatcher.h"
#include "core/settings/ApplicationSettings.h"
#include "engine/base/Log.h"
#include "engine/object/Guard.h"
#include "engine/object/SceneObject.h"

namespace Korvane {

namespace {

// The live components that hear each channel, in the order in which they began to.
OrderedMap<std::string, std::vector<Ref<EventBehaviour>>> activeListenerListDict;

// The channels whose own dispatcher components do the same for the graphs of a scene object.
constexpr std::string_view CHANNELS_WITH_DISPATCHER[] = {"OnMetaUIEvent", "OnCreditEvent", "OnSystemEvent",
                                                         "OnLongPollEvent", "OnPassiveEvent"};

// A channel serves many, so what one of them throws stays its own. One that was removed is there until the end of the
// frame, but what it would show no longer is.
void Tell(const Ref<EventBehaviour>& listener, auto event) {
    if (listener && !listener->sceneObject->IsDestroyed()) Guarded(*listener, event);
}

}

// InitHandleEventType only notes the channel's name here; it is OnEnable that connects it.
void EventBehaviour::OnCreate() {
    Router();
    InitHandleEventType();
}

void EventBehaviour::OnEnable() {
    for (const std::string& type : handleEventTypes) AssignHandleEvent(type);
    // Loops over a copy, as an action that runs on enabling may change the table. The copied
    // shared pointers also keep each handler alive until its call returns.
    for (const auto& [name, handler] : OrderedMap(eventHandlerDict)) handler->EnableHandler();
    EnableEventScheduler();
}

void EventBehaviour::OnDisable() {
    ClearHandleEvents();
    DisableAllHandler();
    DisableEventScheduler();
}

// The qualified call runs this class's cleanup and not a subclass's override of OnDisable.
// Disconnecting a second time finds no delegates and changes nothing.
void EventBehaviour::OnDestroy() { EventBehaviour::OnDisable(); }

MessageRouter& EventBehaviour::Router() {
    // Looked up on first use, and again should the Ref have become empty.
    if (!router) router = &MessageRouter::On(*sceneObject);
    return *router;
}

void EventBehaviour::InitHandleEventType(bool forceReset) {
    if (forceReset) handleEventTypes.clear();
    if (std::find(handleEventTypes.begin(), handleEventTypes.end(), ON_CUSTOM_EVENT) == handleEventTypes.end())
        handleEventTypes.emplace_back(ON_CUSTOM_EVENT);
}

void EventBehaviour::RegisterHandleEventType(std::string_view eventType) {
    if (std::find(handleEventTypes.begin(), handleEventTypes.end(), eventType) != handleEventTypes.end()) return;
    // Comes before the connection, so that a bridge for the same channel is switched off by the
    // time this component starts to listen.
    Validate(eventType);
    handleEventTypes.emplace_back(eventType);
    AssignHandleEvent(eventType);
}

// A dispatcher component of the channel would hand each event to the graphs here a second time.
void EventBehaviour::Validate(std::string_view eventType) {
    const auto* const known =
        std::find(std::begin(CHANNELS_WITH_DISPATCHER), std::end(CHANNELS_WITH_DISPATCHER), eventType);
    // No bridge is looked for on other channels. The caller connects them all the same:
    // "OnSlotEvent", for example, gets at most a warning here.
    if (known == std::end(CHANNELS_WITH_DISPATCHER)) {
        if (ApplicationSettings::LogTest())
            Log::Warning("EventBehaviour.GetEventDispatcherComponent failure. {0} is undefined Event Type.", eventType);
        return;
    }
    for (ChannelBridge* bridge : sceneObject->GetAll<ChannelBridge>()) {
        if (bridge->channel != eventType) continue;
        if (ApplicationSettings::LogTest())
            Log::Warning("{0} is already dispatched by <EventBehaviour>. Then <{1}> was automatically destroyed.",
                         eventType, bridge->GetClass().name);
        // Destroying takes effect only at the end of the frame, so the bridge is disabled first.
        bridge->SetEnabled(false);
        Destroy(*bridge);
        return;
    }
}

// Can be called again without harm, as both halves check for what is there. A channel registered
// in OnCreate is connected at once, and the OnEnable that follows adds no second delegate or list
// entry.
void EventBehaviour::AssignHandleEvent(std::string_view eventType) {
    if (!delegates.Contains(eventType)) {
        // Owns a copy of the channel's name, since the view may not last as long as the delegate,
        // and holds the component by Ref, so the delegate doesn't rely on it being alive.
        const EventDelegate handler = [self = Ref(this), type = std::string(eventType)](const EventData& event) {
            Tell(self, [&] {
                // An earlier listener may have disabled it.
                if (self->delegates.Contains(type)) self->OnChannelEvent(type, event);
            });
        };
        MessageDispatcher::Register(eventType, handler);
        // Kept because UnRegister has to be given the same handler again.
        delegates[eventType] = handler;
    }
    auto& listeners = activeListenerListDict[eventType];
    if (std::find(listeners.begin(), listeners.end(), this) == listeners.end()) listeners.emplace_back(this);
}

void EventBehaviour::ClearHandleEvents() {
    for (const auto& [type, handler] : delegates) MessageDispatcher::UnRegister(type, handler);
    // From here on the check inside the delegate fails, so an event that is just being handed
    // round no longer reaches this component.
    delegates.clear();
    // The names stay in handleEventTypes for the next OnEnable. Entries whose component is gone
    // are swept out of the lists along the way.
    for (const std::string& type : handleEventTypes)
        if (auto* listeners = activeListenerListDict.Find(type))
            std::erase_if(*listeners, [&](const auto& each) { return !each || each == this; });
}

// The component's own handlers come before the graphs. An exception that leaves the first call
// also keeps the event from the router.
void EventBehaviour::OnChannelEvent(std::string_view eventType, const EventData& eventData) {
    Dispatch(eventType, eventData);
    Router().Dispatch(eventType, eventData);
}

void EventBehaviour::Dispatch(std::string_view eventType, const EventData& eventData) {
    // Looks the handlers up afresh for each name, because those called first may have added or
    // removed others.
    const auto call = [&](std::string_view name) {
        const auto* const channel = events.Find(eventType);
        const auto* const found = channel ? channel->Find(name) : nullptr;
        if (!found) return;
        if (ApplicationSettings::LogTest())
            Log::Info("Invoke: {}.{}.{}.{}", sceneObject->name, eventType, eventData.name,
                      eventData.value.IsNone() ? "" : eventData.value.Text());
        const auto handlers = *found;  // they may change the table
        handlers(eventData);
    };
    call(eventData.name);
    // An event that itself bears the catch-all name would otherwise run those handlers twice.
    if (eventData.name != ANY_EVENT_NAME) call(ANY_EVENT_NAME);
}

void EventBehaviour::DispatchToListeners(std::string_view eventType, const EventData& eventData) {
    const auto* const found = activeListenerListDict.Find(eventType);
    if (!found) return;
    // Walks a copy, since a handler may enable or disable components and so change the list. One
    // that is disabled during the round is still called, as Dispatch doesn't ask for that.
    for (const auto& listener : std::vector(*found)) Tell(listener, [&] { listener->Dispatch(eventType, eventData); });
}

void EventBehaviour::Register(std::string_view eventType, std::string_view eventName, EventDelegate handler) {
    // Only a warning: the handler is stored anyway, and a direct Dispatch reaches it even if the
    // channel isn't heard.
    if (std::find(handleEventTypes.begin(), handleEventTypes.end(), eventType) == handleEventTypes.end() &&
        ApplicationSettings::LogTest())
        Log::Warning("EventBehaviour.Register warning. {0} is not in handleEventTypes.", eventType);
    events[eventType][eventName].Add(std::move(handler));
}

void EventBehaviour::Register(std::string_view eventType, std::string_view eventName, Callback<void()> handler) {
    Register(eventType, eventName, EventDelegate([handler = std::move(handler)](const EventData&) { handler(); }));
}

void EventBehaviour::Register(std::string_view eventName, EventDelegate handler) {
    Register(ON_CUSTOM_EVENT, eventName, std::move(handler));
}

void EventBehaviour::Register(std::string_view eventName, Callback<void()> handler) {
    Register(ON_CUSTOM_EVENT, eventName, std::move(handler));
}

bool EventBehaviour::UnRegister(std::string_view eventType, std::string_view eventName) {
    auto* const channel = events.Find(eventType);
    return channel && channel->Remove(eventName);
}

// Gives null for an unknown name, which the callers take as nothing to do. An empty name is warned
// about but still looked up. The returned pointer shares ownership, so the handler outlasts its
// own removal from the table during a call.
std::shared_ptr<PreemptiveEventHandler> EventBehaviour::GetEventHandler(std::string_view handlerName) const {
    if (handlerName.empty()) Log::Warning("EventBehaviour.GetEventHandler failure. handlerName is null of empty.");
    const auto* const found = eventHandlerDict.Find(handlerName);
    return found ? *found : nullptr;
}

void EventBehaviour::RegisterHandlingEvent(Trigger& trigger, TriggerAction action, std::string_view handlerName) {
    auto handler = GetEventHandler(handlerName);
    // The first trigger under a name creates its handler; later ones join it.
    if (!handler) handler = eventHandlerDict[handlerName] = std::make_shared<PreemptiveEventHandler>(this);
    handler->Register(trigger, std::move(action));
}

bool EventBehaviour::UnRegisterHandlingEvent(Trigger& trigger, std::string_view handlerName) {
    const auto handler = GetEventHandler(handlerName);
    return handler && handler->UnRegister(trigger);
}

void EventBehaviour::InitEventHandler(std::string_view handlerName) {
    if (const auto handler = GetEventHandler(handlerName)) handler->InitHandler();
}

void EventBehaviour::ClearEventHandler(std::string_view handlerName) {
    if (const auto handler = GetEventHandler(handlerName)) handler->ClearEvents();
}

void EventBehaviour::EnableHandler(std::string_view handlerName) {
    if (const auto handler = GetEventHandler(handlerName)) handler->EnableHandler();
}

void EventBehaviour::DisableHandler(std::string_view handlerName) {
    if (const auto handler = GetEventHandler(handlerName)) handler->DisableHandler();
}

void EventBehaviour::DisableAllHandler() {
    // Unlike OnEnable this walks the table itself, so DisableHandler must not add or remove
    // handlers.
    for (const auto& [name, handler] : eventHandlerDict) handler->DisableHandler();
}

void EventBehaviour::RegisterSchedulingEvent(std::string_view key, RoutineAction action, float delay, bool repeat,
                                             bool triggerOnRegister) {
    const auto event = std::make_shared<ScheduledEventInfo>(this, std::move(action), delay, repeat, triggerOnRegister);
    // Stored before the start, so that an action which runs at once can remove its own key. The
    // local pointer keeps the event alive until Start returns.
    scheduledEventDict[key] = event;
    event->Start();
}

void EventBehaviour::EnableEventScheduler() {
    for (const auto& [key, event] : OrderedMap(scheduledEventDict)) event->Start();
}

void EventBehaviour::DisableEventScheduler() {
    // Stopped events stay in the table, which lets EnableEventScheduler start them again.
    for (const auto& [key, event] : scheduledEventDict) event->Stop();
}

DESCRIBE(EventBehaviour, Component)

}
