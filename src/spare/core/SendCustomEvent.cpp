#include "core/Namespaces.h"
#include "graph/GraphOwner.h"

namespace RedoDoror {

// Lets content send a text to a graph, or to all.
class SendCustomEvent : public Component {
    OBJECT(SendCustomEvent)

    Ref<GraphOwner> owner;
    bool sendGlobal = false;
    std::string eventName;

    void SendEvent(std::string message) {
        const EventData event{eventName, 0, std::move(message)};
        if (sendGlobal) GraphOwner::SendGlobalEvent(event);
        else owner->SendEvent(event);
    }
};

DESCRIBE(SendCustomEvent, Component, FIELDS(owner, sendGlobal, eventName), OPERATIONS(SendEvent))

}
