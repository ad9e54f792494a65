#pragma once

#include "core/events/MessageDispatcher.h"

namespace RedoDoror {

// Splits a channel by the names of its events: register its Delegate on the channel. A component makes it once, as a
// member.
class MessageDelegates : public Object {
    OBJECT(MessageDelegates)

    using Map = OrderedMap<std::string, MessageDispatcher::EventDelegate>;

    // With a slot index, only the events of that slot machine get through.
    explicit MessageDelegates(Map delegates, const int* slotIndex = nullptr)
        : delegates(std::move(delegates)), slotIndex(slotIndex) {}

    // Calls the handler of the event's name; nothing for other events.
    void Delegate(const EventData& eventData);

private:
    Map delegates;
    const int* slotIndex;
};

}
