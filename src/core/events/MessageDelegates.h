#pragma once

#include "core/events/MessageDispatcher.h"

namespace RedoDoror {

// Splits a channel by the names of its events: register its Delegate on the channel. A component makes it once, as a
// member.
class MessageDelegates : public Object {
    OBJECT(MessageDelegates)

    using Map = OrderedMap<std::string, MessageDispatcher::EventDelegate>;

    explicit MessageDelegates(Map delegates) : delegates(std::move(delegates)) {}

    // Calls the handler of the event's name; nothing for other events.
    void Delegate(const EventData& eventData);

private:
    Map delegates;
};

}
