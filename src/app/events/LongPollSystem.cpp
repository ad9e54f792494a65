#include "core/events/ChannelBehaviour.h"
#include "graph/GraphOwner.h"

namespace Korvane {

// Runs the graph that asks the server for notifications, from the login to the reset of the app.
class LongPollSystem : public ChannelBehaviour {
    OBJECT(LongPollSystem)

    Ref<GraphOwner> owner;

    LongPollSystem()
        : ChannelBehaviour("OnSystemEvent", {{"FinishedLogin", [this](const EventData&) { owner->StartBehaviour(); }},
                                             {"SystemReset", [this](const EventData&) { owner->StopBehaviour(); }}}) {}
};

DESCRIBE(LongPollSystem, ChannelBehaviour, FIELDS(owner))

}
