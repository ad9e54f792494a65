/*
 * Sends a picked scene object as the value of an event, with slot index 0, by one of two routes.
 * With sendGlobal the chosen EventType gives the channel for MessageDispatcher; without it the
 * event goes through the content bridge of the component's own scene object, and _eventType has no
 * effect.
 */
#include "core/events/ChannelBridges.h"
#include "core/events/MessageDispatcher.h"
#include "engine/base/Log.h"
#include "engine/object/SceneObject.h"
#include "events/EventChannel.h"

namespace Korvane::Tasks::Actions {

// Tells which scene object was picked: everyone on a channel, or the graphs beside it as a content event.
class SendEventWithGameObject : public Component {
    OBJECT(SendEventWithGameObject)

    enum class EventType {
        OnContentEvent,
        OnContentUIEvent,
        OnContentUIDetailEvent,
        OnSoundEvent,
        OnCreditEvent,
        OnSlotEvent,
        OnSlotDetailEvent,
        OnSpinButtonEvent,
        OnWinEvent,
        OnMetaUIEvent
    };

    bool sendGlobal = false;
    std::string eventName;
    EventType _eventType = EventType::OnContentEvent;

    void DispatchEvent(Ref<SceneObject> object);
};
ENUM_NAMES(SendEventWithGameObject::EventType, OnContentEvent, OnContentUIEvent, OnContentUIDetailEvent, OnSoundEvent,
           OnCreditEvent, OnSlotEvent, OnSlotDetailEvent, OnSpinButtonEvent, OnWinEvent, OnMetaUIEvent)

void SendEventWithGameObject::DispatchEvent(Ref<SceneObject> object) {
    const EventData event{eventName, 0, object};
    // The text of the enumerator is itself the channel name: OnWinEvent sends on "OnWinEvent".
    // Renaming an enumerator therefore changes the channel that is sent on.
    if (sendGlobal) MessageDispatcher::Dispatch(TypeOf<EventType>().Text(&_eventType), event);
    else ChannelBridge::DispatchOn(*sceneObject, CONTENT.name, event);
}

DESCRIBE(SendEventWithGameObject, Component, FIELDS(sendGlobal, eventName, _eventType), OPERATIONS(DispatchEvent))

}
