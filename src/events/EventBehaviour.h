#pragma once

#include <map>

#include "core/Namespaces.h"
#include "events/PreemptiveEventHandler.h"
#include "events/ScheduledEvent.h"
#include "graph/MessageRouter.h"

namespace Korvane {

inline constexpr std::string_view ON_CUSTOM_EVENT = "OnCustomEvent";
// Stands for every event of a channel.
inline constexpr std::string_view ANY_EVENT_NAME = "ANY_EVENT_NAME";

// The base of views, popups and controllers: handlers by channel and event name, and the app's channels to hear them
// on.
//
//     void OnCreate() override {
//         EventBehaviour::OnCreate();
//         RegisterHandleEventType("OnMetaUIEvent");
//         Register("OnMetaUIEvent", "OpenMainShop", Bind(this, &Shop::Open));
//     }
//
// A subclass that has one of the hooks below calls the base's first.
class EventBehaviour : public Component {
    OBJECT(EventBehaviour)

    using EventDelegate = Callback<void(const EventData&)>;

    void OnCreate() override;
    void OnEnable() override;
    void OnDisable() override;
    void OnDestroy() override;

    MessageRouter& Router();

    // Hears a channel from now on, while it is enabled.
    void RegisterHandleEventType(std::string_view eventType);
    // Makes sure that it hears the channel of custom events; with forceReset, that one alone.
    void InitHandleEventType(bool forceReset = false);

    void Register(std::string_view eventType, std::string_view eventName, EventDelegate handler);
    void Register(std::string_view eventType, std::string_view eventName, Callback<void()> handler);
    void Register(std::string_view eventName, EventDelegate handler);
    void Register(std::string_view eventName, Callback<void()> handler);
    // Removes all handlers of the event; false when there were none.
    bool UnRegister(std::string_view eventType, std::string_view eventName);
    bool UnRegister(std::string_view eventName) { return UnRegister(ON_CUSTOM_EVENT, eventName); }
    void UnRegisterAll() { events.clear(); }

    // Calls the handlers of the event, then those of every event of the channel. Also while it is disabled.
    void Dispatch(std::string_view eventType, const EventData& eventData);
    void Dispatch(const EventData& eventData) { Dispatch(ON_CUSTOM_EVENT, eventData); }

    // Actions on triggers, one at a time for each handler, polled once a frame.
    static constexpr std::string_view DEFAULT_EVENT_HANDLER_NAME = "Main";
    void RegisterHandlingEvent(Trigger& trigger, TriggerAction action,
                               std::string_view handlerName = DEFAULT_EVENT_HANDLER_NAME);
    bool UnRegisterHandlingEvent(Trigger& trigger, std::string_view handlerName = DEFAULT_EVENT_HANDLER_NAME);
    void UnRegisterHandlingEventAll() { eventHandlerDict.clear(); }
    void InitEventHandler(std::string_view handlerName = DEFAULT_EVENT_HANDLER_NAME);
    void ClearEventHandler(std::string_view handlerName = DEFAULT_EVENT_HANDLER_NAME);
    void EnableHandler(std::string_view handlerName = DEFAULT_EVENT_HANDLER_NAME);
    void DisableHandler(std::string_view handlerName = DEFAULT_EVENT_HANDLER_NAME);
    void DisableAllHandler();

    // Actions after a while, once or again and again. Another one under the same key takes its place.
    void RegisterSchedulingEvent(std::string_view key, RoutineAction action, float delay, bool repeat,
                                 bool triggerOnRegister = false);
    void UnRegisterSchedulingEvent(std::string_view key) { scheduledEventDict.Remove(key); }
    void UnRegisterSchedulingEventAll() { scheduledEventDict.clear(); }
    void EnableEventScheduler();
    void DisableEventScheduler();

    // Calls every live component that hears the channel.
    static void DispatchToListeners(std::string_view eventType, const EventData& eventData);

private:
    void OnChannelEvent(std::string_view eventType, const EventData& eventData);
    void Validate(std::string_view eventType);
    void AssignHandleEvent(std::string_view eventType);
    void ClearHandleEvents();
    std::shared_ptr<PreemptiveEventHandler> GetEventHandler(std::string_view handlerName) const;

    std::vector<std::string> handleEventTypes;
    Ref<MessageRouter> router;
    OrderedMap<std::string, OrderedMap<std::string, Callbacks<const EventData&>>> events;  // by channel, then by name
    OrderedMap<std::string, EventDelegate> delegates;  // what is registered for each channel now
    // Whoever starts one of these holds it: its first action may take it out.
    OrderedMap<std::string, std::shared_ptr<PreemptiveEventHandler>> eventHandlerDict;
    OrderedMap<std::string, std::shared_ptr<ScheduledEventInfo>> scheduledEventDict;
};

}
