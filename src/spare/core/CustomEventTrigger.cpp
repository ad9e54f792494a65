/*
 * Listens on the router of the owner's scene object while enabled, and calls onReceivedEvent for
 * messages under eventName, without passing on their data.
 */
#include "core/Namespaces.h"
#include "engine/object/SceneEvent.h"
#include "graph/GraphOwner.h"

namespace RedoDoror {

// Calls what content has bound when a message reaches the graph of an owner.
class CustomEventTrigger : public Component {
    OBJECT(CustomEventTrigger)

    Ref<GraphOwner> owner;
    std::string eventName;
    SceneEvent<> onReceivedEvent;

    void OnEnable() override { Router().Register(eventName, Bind(this, &CustomEventTrigger::OnReceivedEvent)); }
    void OnDisable() override {
        // Must name the same event as OnEnable did, so eventName has to stay unchanged while this
        // is enabled.
        if (owner) Router().Unregister(eventName, Bind(this, &CustomEventTrigger::OnReceivedEvent));
    }

private:
    MessageRouter& Router() const { return MessageRouter::On(*owner->sceneObject); }
    void OnReceivedEvent(const EventData&) { onReceivedEvent(); }
};

DESCRIBE(CustomEventTrigger, Component, FIELDS(owner, eventName, onReceivedEvent))

}
