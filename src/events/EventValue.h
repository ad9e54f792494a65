#pragma once

#include "core/Namespaces.h"
#include "graph/AnyParameter.h"

namespace Korvane {

// The value that a task's event carries: one of the kind that the task is made for, `SendSlotEvent<int>`, or none for
// the plain `SendSlotEvent`.
class EventValue : public AnyParameter {
public:
    EventValue() : EventValue(Class::InMaking()->argument) {}

    Value Get() const { return exists ? AnyParameter::Get() : Value(); }

    bool exists;

private:
    explicit EventValue(const Type* kind) : AnyParameter(kind ? kind : &TypeOf<bool>()), exists(kind) {}
};

}

template <>
struct Engine::Kind<Korvane::EventValue> : Kind<AnyParameter> {};
