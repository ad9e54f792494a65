#pragma once

#include "core/Namespaces.h"
#include "events/EventChannel.h"
#include "graph/AnyParameter.h"
#include "graph/tasks/ConditionTask.h"

namespace Korvane {

// Waits for an event by its name on one channel. It hears the channel through the message router of its graph's scene
// object, and costs nothing while the event doesn't come.
class EventCondition : public ConditionTask {
    OBJECT(EventCondition)

    Parameter<std::string> eventName;
    Parameter<int> slotIndex = 0;  // only on channels that have one

protected:
    explicit EventCondition(const EventChannel& channel) : channel(channel) {}

    // An event of that name, on a slot channel for that machine, has come. Returns whether the condition holds now.
    virtual bool OnEvent(const Value& value) = 0;

    std::span<const std::string_view> GetMessages() const override { return {&channel.name, 1}; }
    void OnMessage(const EventData& event) override;

    const EventChannel& channel;
};

// Whether a value is of that kind: exactly, or for a class kind an object of that class or a derived one. Whatever is
// there is of the kind "any".
bool IsOfKind(const Value& value, const Type& kind);
// The equality by which conditions compare: two NaNs are equal, but for those in vectors and boxes.
bool EqualAsKind(const Value& received, const Value& expected);

}
