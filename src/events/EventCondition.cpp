/*
 * Narrows a graph's messages down to the event that a condition waits for, and gives the tests of
 * kind and equality for received values. OnMessage drops an event with the wrong name or slot,
 * hands the value of the rest to OnEvent, and answers true when that does. Both tests go by the
 * type that a Value carries at run time.
 */
#include "events/EventCondition.h"

namespace Korvane {

void EventCondition::OnMessage(const EventData& event) {
    if (!IsActive() || event.name != eventName.Get()) return;
    if (channel.hasSlotIndex && event.id != slotIndex) return;
    if (OnEvent(event.value)) Answer(true);
}

bool IsOfKind(const Value& value, const Type& kind) {
    // For the kind "any", a class reference counts only when it points at an object, while a plain
    // value such as an int 0 counts as it is.
    if (kind == TypeOf<Value>())
        return !value.IsNone() && (!value.GetType()->ReferredClass() || value.GetType()->Referred(value.Data()));
    if (value.GetType() == &kind) return !kind.ReferredClass() || kind.Referred(value.Data());
    const Object* const object = value.IsNone() ? nullptr : value.GetType()->Referred(value.Data());
    return object && kind.ReferredClass() && object->GetClass().IsA(*kind.ReferredClass());
}

namespace {

// Compares float by float, so that NaNs in the same place match. The caller must have made sure
// that both values have one type, as b.As<T>() is read without a test.
template <class... T>
bool SameNumbers(const Value& a, const Value& b) {
    const auto same = []<class U>(const U* x, const U* y) {
        constexpr size_t COUNT = sizeof(U) / sizeof(float);
        const auto* const p = reinterpret_cast<const float*>(x);
        const auto* const q = reinterpret_cast<const float*>(y);
        for (size_t i = 0; i < COUNT; ++i)
            if (!(p[i] == q[i] || (std::isnan(p[i]) && std::isnan(q[i])))) return false;
        return true;
    };
    return ((a.As<T>() && same(a.As<T>(), b.As<T>())) || ...);
}

}

bool EqualAsKind(const Value& received, const Value& expected) {
    if (const Value* any = received.As<Value>()) return EqualAsKind(*any, expected);
    if (const Value* any = expected.As<Value>()) return EqualAsKind(received, *any);
    if (received.IsNone() || expected.IsNone()) return false;
    if (received.GetType()->ReferredClass()) {
        const Object* const object = received.GetType()->Referred(received.Data());
        // Two null references are not equal: there has to be an object, and it must be the same
        // one.
        return object && object == expected.GetType()->Referred(expected.Data());
    }
    if (received == expected) return true;
    // Past this line both have one type, so expected.As<double>() can be read once
    // received.As<double>() is there.
    if (received.GetType() != expected.GetType()) return false;
    if (const double* number = received.As<double>()) return std::isnan(*number) && std::isnan(*expected.As<double>());
    return SameNumbers<float, Quaternion, Color, Rect>(received, expected);
}

DESCRIBE(EventCondition, ConditionTask, FIELDS(eventName))

}
