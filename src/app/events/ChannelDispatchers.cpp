/*
 * Defines and describes three bridge components, each tied by its macro to one message channel,
 * whose name is the string given.
 */
#include "core/events/ChannelBridges.h"

namespace Korvane {

CHANNEL_BRIDGE(LongPollEventDispatcher, ON_LONG_POLL_EVENT, "OnLongPollEvent")
CHANNEL_BRIDGE(PassiveEventDispatcher, ON_PASSIVE_EVENT, "OnPassiveEvent")
CHANNEL_BRIDGE(SystemEventDispatcher, ON_SYSTEM_EVENT, "OnSystemEvent")

DESCRIBE(LongPollEventDispatcher, ChannelBridge)
DESCRIBE(PassiveEventDispatcher, ChannelBridge)
DESCRIBE(SystemEventDispatcher, ChannelBridge)

}
