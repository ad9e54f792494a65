/*
 * Registers the handlers of each channel when the component is enabled and takes the same ones off
 * when it is disabled.
 */
#include "core/events/ChannelBehaviour.h"

namespace RedoDoror {

void ChannelBehaviour::OnEnable() {
    for (auto& [channel, delegates] : channels)
        MessageDispatcher::Register(channel, Bind(&delegates, &MessageDelegates::Delegate));
}

void ChannelBehaviour::OnDisable() {
    for (auto& [channel, delegates] : channels)
        MessageDispatcher::UnRegister(channel, Bind(&delegates, &MessageDelegates::Delegate));
}

void ChannelBehaviour::Listen(std::string_view channel, MessageDelegates::Map delegates, const int* slotIndex) {
    // Built in place in a list, whose elements never move, because the dispatcher is given their
    // addresses. The channel is kept as a view, so its text must outlive the component.
    channels.emplace_back(std::piecewise_construct, std::tuple(channel), std::tuple(std::move(delegates), slotIndex));
}

DESCRIBE(ChannelBehaviour, Component)
DESCRIBE(SlotChannelBehaviour, ChannelBehaviour, FIELDS(slotIndex))

}
