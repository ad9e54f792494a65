#include "core/events/ChannelBehaviour.h"

namespace RedoDoror {

void ChannelBehaviour::OnEnable() {
    MessageDispatcher::Register(channel, Bind(&delegates, &MessageDelegates::Delegate));
}

void ChannelBehaviour::OnDisable() {
    MessageDispatcher::UnRegister(channel, Bind(&delegates, &MessageDelegates::Delegate));
}

DESCRIBE(ChannelBehaviour, Component)

}
