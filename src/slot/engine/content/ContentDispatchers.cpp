/*
 * Describes the five channel bridges, which need no other code here.
 */
#include "slot/engine/content/ContentDispatchers.h"

namespace RedoDoror {

DESCRIBE(ContentEventDispatcher, ChannelBridge)
DESCRIBE(ContentUIDetailEventDispatcher, ChannelBridge)
DESCRIBE(ContentUIEventDispatcher, ChannelBridge)
DESCRIBE(CreditEventDispatcher, ChannelBridge)
DESCRIBE(MetaUIEventDispatcher, ChannelBridge)

}
