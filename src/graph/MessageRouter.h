#pragma once

#include "engine/base/Name.h"
#include "engine/object/Callback.h"
#include "engine/object/Component.h"
#include "graph/EventData.h"

namespace Engine {

// Delivers messages by their name to whoever listens on one scene object: the tasks of its graphs and its components.
class MessageRouter : public Component {
    OBJECT(MessageRouter)

    using Listener = Callback<void(const EventData&)>;

    // At most once for each name: another registration moves it to the end.
    void Register(std::string_view message, Listener listener);
    void Unregister(std::string_view message, const Listener& listener);
    // Calls the listeners in the order in which they came, also one that joins meanwhile, and none that has left. What
    // one throws ends the dispatch and reaches the caller.
    void Dispatch(std::string_view message, const EventData& data);

    // After a message has reached at least one listener.
    Callbacks<> onDispatched;

    // The one on the scene object, added if there is none.
    static MessageRouter& On(SceneObject& object);

private:
    OrderedMap<Name, std::vector<Listener>> listeners;  // those who left are blank until nothing is under way
    int dispatches = 0;                                 // under way, one inside the other
};

}
