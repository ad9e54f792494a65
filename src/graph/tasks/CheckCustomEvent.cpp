#include "graph/GraphOwner.h"
#include "graph/tasks/ConditionTask.h"

namespace Engine {

// Waits for an event that is sent to its scene object, or to all graphs.
class CheckCustomEvent : public ConditionTask {
    OBJECT(CheckCustomEvent)

    Parameter<std::string> eventName;

protected:
    std::span<const std::string_view> GetMessages() const override { return {&GraphOwner::ON_CUSTOM_EVENT, 1}; }
    void OnMessage(const EventData& event) override {
        if (event.name == eventName.Get()) Answer(true);
    }
};
DESCRIBE(CheckCustomEvent, ConditionTask, FIELDS(eventName))

}
