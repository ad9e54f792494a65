#pragma once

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
    ChannelBehaviour(std::string_view channel, MessageDelegates::Map delegates)
        : channel(channel), delegates(std::move(delegates)) {}

private:
    const std::string_view channel;
    MessageDelegates delegates;
};

}
