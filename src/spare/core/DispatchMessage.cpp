#include "core/events/MessageDispatcher.h"
#include "engine/object/Component.h"

namespace RedoDoror {

// Lets content send an event on a channel.
class DispatchMessage : public Component {
    OBJECT(DispatchMessage)

    std::string eventName;  // the channel

    void Dispatch(std::string message) { MessageDispatcher::Dispatch(eventName, {std::move(message)}); }
};

DESCRIBE(DispatchMessage, Component, FIELDS(eventName), OPERATIONS(Dispatch))

}
