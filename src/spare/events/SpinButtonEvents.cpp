/*
 * Two graph conditions that each name one channel in GetMessages and answer in OnMessage when
 * something arrives there. The first takes any message, the second compares the slot index.
 */
#include "core/events/ChannelBridges.h"
#include "graph/tasks/ConditionTask.h"

// The spin buttons have channels of their own, on which the name of an event doesn't matter.
namespace Korvane::Task::Condition {

namespace {

class CheckSpinButtonEvent : public ConditionTask {
    OBJECT(CheckSpinButtonEvent)

    std::string info() const override { return "★ [SpinButton]"; }

protected:
    std::span<const std::string_view> GetMessages() const override {
        // A span doesn't own what it shows, so it has to point at a name with static storage, here
        // and in the class below.
        return {&SpinButtonEventDispatcher::ON_SPINBUTTON_EVENT, 1};
    }
    void OnMessage(const EventData&) override { Answer(true); }
};
DESCRIBE(CheckSpinButtonEvent, ConditionTask)

class CheckMetaGameSlotMachineSpinButtonEvent : public ConditionTask {
    OBJECT(CheckMetaGameSlotMachineSpinButtonEvent)

    Parameter<int> slotIndex = 0;

    std::string info() const override { return "★ [MetaGameSpinButton](" + slotIndex.Text() + ")"; }

protected:
    std::span<const std::string_view> GetMessages() const override {
        static constexpr std::string_view CHANNEL = "OnMetaSlotSpinButtonEvent";
        return {&CHANNEL, 1};
    }
    void OnMessage(const EventData& event) override {
        // A message for another slot gives no answer at all, rather than false, so the condition
        // is left open for a later one.
        if (event.id == slotIndex) Answer(true);
    }
};
DESCRIBE(CheckMetaGameSlotMachineSpinButtonEvent, ConditionTask, FIELDS(slotIndex))

}

}
