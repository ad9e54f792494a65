/*
 * Lets scene content raise events by name, through operations that take just that name. SendNow
 * goes to graphs, while the Dispatch operations each pick a fixed channel and go through the
 * private Dispatch. On both paths sendGlobal decides the reach: everyone when it is set, otherwise
 * the owner graph or a ChannelBridge on the same scene object.
 */
#include "core/events/MessageDispatcher.h"
#include "engine/base/Log.h"
#include "graph/GraphOwner.h"
#include "slot/engine/content/ContentDispatchers.h"

namespace RedoDoror {

namespace {

// Raises events from scene content, such as buttons and animations: for everyone, or for the graphs of one scene
// object.
class SendEvent : public Component {
    OBJECT(SendEvent)

    Ref<GraphOwner> owner;
    // While this is false, SendNow needs the owner, and the channel operations need a bridge for
    // their channel on this scene object.
    bool sendGlobal = false;
    int eventId = 0;  // on the channels that have ids

    void SendNow(std::string eventName) {
        const EventData event{eventName, eventId};
        if (sendGlobal) GraphOwner::SendGlobalEvent(event);
        else owner->SendEvent(event);
    }

    // Channels without ids pass 0, so an eventId set in the scene has no effect on them.
    void DispatchContentEvent(std::string eventName) { Dispatch("OnContentEvent", eventName, 0); }
    void DispatchContentUIEvent(std::string eventName) { Dispatch("OnContentUIEvent", eventName, 0); }
    void DispatchContentUIDetailEvent(std::string eventName) { Dispatch("OnContentUIDetailEvent", eventName, 0); }
    void DispatchSoundEvent(std::string eventName) { Dispatch("OnSoundEvent", eventName, 0); }
    void DispatchCreditEvent(std::string eventName) { Dispatch("OnCreditEvent", eventName, 0); }
    void DispatchSlotEvent(std::string eventName) { Dispatch("OnSlotEvent", eventName, eventId); }
    void DispatchSlotDetailEvent(std::string eventName) { Dispatch("OnSlotDetailEvent", eventName, eventId); }
    void DispatchSpinButtonEvent(std::string eventName) { Dispatch("OnSpinButtonEvent", eventName, 0); }
    void DispatchWinEvent(std::string eventName) { Dispatch("OnWinEvent", eventName, eventId); }
    void DispatchMetaUIEvent(std::string eventName) { Dispatch("OnMetaUIEvent", eventName, eventId); }

private:
    // The channel must equal the name that a bridge holds, letter for letter, since the two are
    // matched as text.
    void Dispatch(std::string_view channel, const std::string& eventName, int id) {
        const EventData event{eventName, id};
        if (sendGlobal) return MessageDispatcher::Dispatch(channel, event);
        // The first bridge of the channel takes the event, and a second one for the same channel
        // would not get it.
        for (ChannelBridge* bridge : sceneObject->GetAll<ChannelBridge>())
            if (bridge->channel == channel) return bridge->Dispatch(event);
        // Reached when no bridge matches: the event is dropped and the caller goes on.
        Log::Error("{}: there is no dispatcher of {} here", Path(), channel);
    }
};
DESCRIBE(SendEvent, Component, FIELDS(owner, sendGlobal, eventId),
         OPERATIONS(SendNow, DispatchContentEvent, DispatchContentUIEvent, DispatchContentUIDetailEvent,
                    DispatchSoundEvent, DispatchCreditEvent, DispatchSlotEvent, DispatchSlotDetailEvent,
                    DispatchSpinButtonEvent, DispatchWinEvent, DispatchMetaUIEvent))

}

}
