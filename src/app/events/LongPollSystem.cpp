#include "blackboard/BlackboardTree.h"
#include "core/events/ChannelBehaviour.h"
#include "graph/GraphOwner.h"

namespace Korvane {

// Runs the graph that asks the server for notifications, from the login to the reset of the app.
class LongPollSystem : public ChannelBehaviour {
    OBJECT(LongPollSystem)

    Ref<GraphOwner> owner;

    LongPollSystem()
        : ChannelBehaviour("OnSystemEvent", {{"FinishedLogin", [this](const EventData&) { OnFinishedLogin(); }},
                                             {"SystemReset", [this](const EventData&) { OnSystemReset(); }}}) {}

    // Passes on what the last poll has brought, each notification once.
    void RaiseNotifications() {
        for (const Ref<Blackboard>& news : owner->GetBlackboard()->GetValue<BlackboardList>("data").Copy()) {
            const auto id = news->GetValue<int64_t>("id");
            if (id <= LastReceivedId().Or(0)) continue;
            LastReceivedId().Set(id);
            MessageDispatcher::Dispatch("OnLongPollEvent", {"OnLongPollEvent", 0, news});
        }
    }

private:
    void OnFinishedLogin() { owner->StartBehaviour(); }
    void OnSystemReset() {
        owner->StopBehaviour();
        LastReceivedId().Set(0);
        BlackboardUtils::DestroyBlackboardList(owner->GetBlackboard(), "data");
    }
    VariableOf<int64_t> LastReceivedId() const {
        return BlackboardUtils::GetOrCreateVariable<int64_t>(owner->GetBlackboard(), "lastReceivedId");
    }
};

DESCRIBE(LongPollSystem, ChannelBehaviour, FIELDS(owner), OPERATIONS(RaiseNotifications))

}
