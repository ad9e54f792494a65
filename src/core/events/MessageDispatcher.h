#pragma once

#include "core/singleton/Singleton.h"
#include "engine/base/Name.h"
#include "engine/object/Callback.h"
#include "graph/EventData.h"

namespace RedoDoror {

// The event channels of the app, by their names. A component registers while it is enabled:
//
//     void OnEnable() override { MessageDispatcher::Register("OnSlotEvent", Bind(this, &Reel::OnSlotEvent)); }
//     void OnDisable() override { MessageDispatcher::UnRegister("OnSlotEvent", Bind(this, &Reel::OnSlotEvent)); }
class MessageDispatcher : Singleton<MessageDispatcher> {
public:
    using EventDelegate = Callback<void(const EventData&)>;

    // A handler that is registered twice is called twice.
    static void Register(std::string_view eventName, EventDelegate del);
    // Takes out the last registration of an equal handler.
    static void UnRegister(std::string_view eventName, const EventDelegate& del);
    // Calls the handlers in the order in which they came. Who joins or leaves meanwhile counts from the next dispatch.
    // What one throws ends the dispatch and reaches the caller.
    static void Dispatch(std::string_view eventName, const EventData& eventData);

private:
    OrderedMap<Name, Callbacks<const EventData&>> delegates;
};

}
