#pragma once

#include <list>

#include "core/events/MessageDelegates.h"
#include "engine/object/Component.h"
#include "engine/object/SceneEvent.h"

namespace RedoDoror {

// A handler that calls what content has bound, with the value of the event where there is one. For the component that
// has the scene event.
template <class... A>
MessageDispatcher::EventDelegate Raise(SceneEvent<A...>& bound) {
    return [&bound](const EventData& eventData) { bound(eventData.value.To<A>()...); };
}

// Listens to a channel while it is enabled, and calls what content has bound to its events.
class ChannelBehaviour : public Component {
    OBJECT(ChannelBehaviour)

    void OnEnable() override;
    void OnDisable() override;

protected:
    ChannelBehaviour() = default;
    ChannelBehaviour(std::string_view channel, MessageDelegates::Map delegates) {
        Listen(channel, std::move(delegates));
    }

    // One more channel; for constructors.
    void Listen(std::string_view channel, MessageDelegates::Map delegates, const int* slotIndex = nullptr);

private:
    std::list<std::pair<std::string_view, MessageDelegates>> channels;
};

// The same for the events of one slot machine.
class SlotChannelBehaviour : public ChannelBehaviour {
    OBJECT(SlotChannelBehaviour)

    int slotIndex = 0;

protected:
    SlotChannelBehaviour() = default;
    SlotChannelBehaviour(std::string_view channel, MessageDelegates::Map delegates) {
        ListenToSlot(channel, std::move(delegates));
    }

    void ListenToSlot(std::string_view channel, MessageDelegates::Map delegates) {
        Listen(channel, std::move(delegates), &slotIndex);
    }
};

}
