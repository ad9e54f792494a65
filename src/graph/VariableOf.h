#pragma once

#include "graph/Variable.h"

namespace RedoDoror {

using namespace Engine;

// A variable found with its type. It may be kept: it reads as missing once its blackboard is gone.
//
//     if (const auto credit = FindVariable<int64_t>("/me/credit")) label->SetText(Format(*credit));
template <class T>
class VariableOf {
public:
    VariableOf() = default;
    // The variable must be of exactly that type.
    explicit VariableOf(Variable* variable) : variable(variable) {}

    explicit operator bool() const { return variable != nullptr; }
    Variable* Get() const { return variable; }

    // Throws MissingObject when there is none.
    const T& operator*() const { return variable->template Get<T>(); }
    const T* operator->() const { return &**this; }
    void Set(const T& value) const { variable->SetExact(value); }
    // The value, or that one when the variable is missing.
    T Or(T other) const { return *this ? **this : other; }

private:
    Ref<Variable> variable;
};

}
