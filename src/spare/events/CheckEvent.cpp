/*
 * Graph conditions that listen on an event channel and decide in OnEvent whether an event fulfils
 * them. The first two are templates over a channel, and the constants after them put them to use;
 * the last two are bound to WIN and CONTENT. Two of the four accept whatever reaches OnEvent and
 * keep its value if the type fits, while the other two accept it just when the value matches. None
 * of the OnEvent bodies checks the name or the slot index, and info takes no part in the decision.
 */
#include <fmt/format.h>

#include "engine/base/Log.h"
#include "events/EventCondition.h"
#include "events/EventValue.h"
#include "spare/events/ChannelClass.h"

namespace Korvane {

namespace {

// Waits for an event and keeps the value that it carries, if that is of the condition's kind.
template <const EventChannel& CHANNEL>
class CheckEvent : public EventCondition {
    CHANNEL_CLASS(CheckEvent, EventCondition, CHANNEL_FIELDS(saveEventValue))
    static std::string Named(std::string_view event) { return fmt::format("Korvane.Task.Condition.Check{}", event); }

    EventValue saveEventValue;

    CheckEvent() : EventCondition(CHANNEL) {}

    std::string info() const override {
        // While exists is false OnEvent saves nothing, so the text shows the event alone.
        if (!saveEventValue.exists)
            return "★ [" + eventName.Text() + ']' + (CHANNEL.hasSlotIndex ? '(' + slotIndex.Text() + ')' : "");
        if (!CHANNEL.hasSlotIndex)
            return fmt::format("★ Event [{0}]\n{1} = EventValue", eventName.Text(), saveEventValue.Text());
        return fmt::format("★ Event [{0}]({1})\n{2} = EventValue", eventName.Text(), slotIndex.Text(),
                           saveEventValue.Text());
    }

protected:
    // A value of another kind doesn't fail the condition: the answer is still true, and
    // saveEventValue keeps what it held before.
    bool OnEvent(const Value& value) override {
        if (saveEventValue.exists && IsOfKind(value, saveEventValue.GetType())) saveEventValue.Set(value);
        return true;
    }
};

// Waits for an event that carries one certain value.
template <const EventChannel& CHANNEL>
class CheckEventValue : public EventCondition {
    CHANNEL_CLASS(CheckEventValue, EventCondition, CHANNEL_FIELDS(value))
    static std::string Named(std::string_view event) {
        return fmt::format("Korvane.Task.Condition.Check{}Value", event);
    }

    AnyParameter value;

    CheckEventValue() : EventCondition(CHANNEL) {}

    std::string info() const override {
        if (!CHANNEL.hasSlotIndex) return fmt::format("★ Event [{0}].value == {1}", eventName.Text(), value.Text());
        if (&CHANNEL == &SLOT) return fmt::format("★ [{0}]({1})", eventName.Text(), slotIndex.Text());
        return fmt::format("★ Event [{0}]({1}).value == {2}", eventName.Text(), slotIndex.Text(), value.Text());
    }

protected:
    bool OnEvent(const Value& received) override {
        // Types are compared by address and must be the very same; values of different types are
        // turned down without being compared.
        return received.GetType() == &value.GetType() && EqualAsKind(received, value.Get());
    }
};

// No code reads these two constants by name. Their types are what brings the templates above into
// use, so without a constant its conditions are gone.
const OnEveryChannel<CheckEvent> CHECK_EVENTS;
const OnEveryChannel<CheckEventValue> CHECK_EVENT_VALUES;

}

}

namespace Korvane::Task::Condition {

namespace {

// Waits for a win event and keeps the list that it carries: the list itself, not a copy.
class CheckWinEventList : public EventCondition {
    OBJECT_GENERIC(CheckWinEventList)

    AnyListParameter saveEventValue;

    CheckWinEventList() : EventCondition(WIN) {}
    std::string info() const override {
        return fmt::format("Event [{0}]({1})\n{2} = EventValue", eventName.Text(), slotIndex.Text(),
                           saveEventValue.Text());
    }

protected:
    bool OnEvent(const Value& value) override {
        // The saved list is replaced when the type is exactly that of the parameter; with another
        // type the event still counts and the old list stays.
        if (value.GetType() == &saveEventValue.GetType()) saveEventValue.Set(value);
        return true;
    }
};

DESCRIBE(CheckWinEventList, EventCondition, FIELDS(saveEventValue, slotIndex))

// Waits for a content event that carries a blackboard in which one variable has a certain value.
class CheckContentEventBlackboardValue : public EventCondition {
    OBJECT_GENERIC(CheckContentEventBlackboardValue)

    Parameter<std::string> variableName;
    AnyParameter value;

    CheckContentEventBlackboardValue() : EventCondition(CONTENT) {}
    std::string info() const override {
        return fmt::format("★ Event [{0}].{1} == {2}", eventName.Text(), variableName.Text(), value.Text());
    }

protected:
    bool OnEvent(const Value& received) override {
        const auto* const board = received.As<Ref<Blackboard>>();
        // Two things must hold before Read may dereference the board: the event carries a
        // blackboard reference, and that reference isn't null. Otherwise the answer is false.
        return board && *board && EqualAsKind(Read(**board), value.Get());
    }

private:
    Value Read(const Blackboard& board) const {
        // The view given to GetVariable points into this local string, which has to outlive the
        // lookup and is used again for the log.
        const std::string name = variableName;
        const Variable* const found = board.GetVariable(std::string_view(name));
        if (found && IsOfKind(found->GetValue(), value.GetType())) return found->GetValue();
        Log::Error("[Blackboard]({}) has no {} of type {}", board.GetName(), name, value.GetType().Name());
        // A variable that is missing or of the wrong kind is logged, but the comparison in OnEvent
        // still goes ahead, with a value made from the type alone.
        return Value(value.GetType());
    }
};
DESCRIBE(CheckContentEventBlackboardValue, EventCondition, FIELDS(variableName, value))

}

}
