/*
 * Hands the events of one channel to a MessageRouter, which it looks up once and keeps. They come
 * from the dispatcher while the bridge is enabled, or straight from DispatchOn for a single
 * object.
 */
#include "core/events/ChannelBridges.h"

#include "core/events/MessageDispatcher.h"
#include "engine/base/Log.h"
#include "engine/object/SceneObject.h"
#include "graph/MessageRouter.h"

namespace RedoDoror {

void ChannelBridge::OnEnable() { MessageDispatcher::Register(channel, Bind(this, &ChannelBridge::Dispatch)); }

void ChannelBridge::OnDisable() { MessageDispatcher::UnRegister(channel, Bind(this, &ChannelBridge::Dispatch)); }

void ChannelBridge::Dispatch(const EventData& eventData) {
    // Looked up at the first event rather than on enabling, and again at each later one until it
    // is found; until then events are dropped.
    if (!router) router = Get<MessageRouter>();
    if (router) router->Dispatch(channel, eventData);
}

bool ChannelBridge::DispatchOn(SceneObject& object, std::string_view channel, const EventData& event) {
    for (ChannelBridge* const bridge : object.GetAll<ChannelBridge>()) {
        if (bridge->channel != channel) continue;
        bridge->Dispatch(event);
        // Only the first bridge of that channel gets the event. True means that there was a
        // bridge, even if it found no router.
        return true;
    }
    Log::Error("there is no dispatcher of {} on {}", channel, object.Path());
    return false;
}

DESCRIBE(ChannelBridge, Component)
DESCRIBE(SlotDetailEventDispatcher, ChannelBridge)
DESCRIBE(SlotEventDispatcher, ChannelBridge)
DESCRIBE(SoundEventDispatcher, ChannelBridge)
DESCRIBE(SpinButtonEventDispatcher, ChannelBridge)
DESCRIBE(WinEventDispatcher, ChannelBridge)

}
