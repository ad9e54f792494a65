/*
 * Keeps one list of handlers per channel name in a single shared instance. Only Register creates a
 * channel; dispatching to an unknown one, or leaving it, does nothing.
 */
#include "core/events/MessageDispatcher.h"

namespace RedoDoror {

void MessageDispatcher::Register(std::string_view eventName, EventDelegate del) {
    Instance().delegates[Name(eventName)].Add(std::move(del));
}

void MessageDispatcher::UnRegister(std::string_view eventName, const EventDelegate& del) {
    if (auto* handlers = Instance().delegates.Find(eventName)) handlers->Remove(del);
}

void MessageDispatcher::Dispatch(std::string_view eventName, const EventData& eventData) {
    if (const auto* handlers = Instance().delegates.Find(eventName)) (*handlers)(eventData);
}

}
