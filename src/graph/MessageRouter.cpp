/*
 * Keeps a list of listeners for each message name and calls them in order. Listeners may come and
 * go during a dispatch, so leaving only blanks a slot, and Register clears blanks out when no
 * dispatch is under way.
 */
#include "graph/MessageRouter.h"

#include "engine/object/SceneObject.h"

namespace Engine {

void MessageRouter::Register(std::string_view message, Listener listener) {
    Unregister(message, listener);
    auto& list = listeners[Name(message)];
    // Erasing during a dispatch would shift the indices: with A blank and B being called in A, B,
    // C, C would be missed.
    if (dispatches == 0) std::erase_if(list, [](const Listener& each) { return !each; });
    list.push_back(std::move(listener));
}

void MessageRouter::Unregister(std::string_view message, const Listener& listener) {
    if (auto* found = listeners.Find(message)) std::replace(found->begin(), found->end(), listener, Listener());
}

void MessageRouter::Dispatch(std::string_view message, const EventData& data) {
    const struct Leave {
        int& dispatches;
        // Counts down also when a listener throws.
        ~Leave() { --dispatches; }
    } leave{++dispatches};
    bool reached = false;
    // By index, and looked up anew each time: a listener may register others.
    for (size_t i = 0;; ++i) {
        const auto* found = listeners.Find(message);
        if (!found || i >= found->size()) break;
        // A copy, since the listener may blank its own slot or make the list grow while it runs.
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
