/*
 * Filters events by slot, if asked to, then calls the handler of their name.
 */
#include "core/events/MessageDelegates.h"

namespace RedoDoror {

void MessageDelegates::Delegate(const EventData& eventData) {
    // Read through the pointer for each event, so a later change of the index counts.
    if (slotIndex && eventData.id != *slotIndex) return;
    if (const auto* handler = delegates.Find(eventData.name)) (*handler)(eventData);
}

DESCRIBE(MessageDelegates, Object)

}
