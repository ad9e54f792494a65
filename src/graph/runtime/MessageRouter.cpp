/*
 * Keeps listeners by message name and calls them in the order in which they registered. After a
 * dispatch that called at least one of them, onDispatched is raised once.
 */
#include "graph/runtime/MessageRouter.h"

#include "engine/object/SceneObject.h"

namespace Engine {

void MessageRouter::Register(std::string_view message, Listener listener) {
    // Registering the same listener again moves it to the end instead of calling it twice.
    Unregister(message, listener);
    listeners[Name(message)].push_back(std::move(listener));
}

void MessageRouter::Unregister(std::string_view message, const Listener& listener) {
    if (auto* found = listeners.Find(message)) std::erase(*found, listener);
}

void MessageRouter::Dispatch(std::string_view message, const EventData& data) {
    bool reached = false;
    // By index, and looked up anew each time: a listener may register others.
    for (size_t i = 0;; ++i) {
        const auto* found = listeners.Find(message);
        if (!found || i >= found->size()) break;
        // A copy, since the list may change while the listener runs.
        const Listener listener = (*found)[i];
        if (!listener) continue;
        reached = true;
        listener(data);
    }
    if (reached) onDispatched();
}

MessageRouter& MessageRouter::On(SceneObject& object) { return *object.GetOrAdd<MessageRouter>(); }

DESCRIBE(MessageRouter, Component)

}
