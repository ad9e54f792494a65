/*
 * Changes a variable's value within its fixed type and tells listeners when it differs afterwards.
 */
#include "graph/Variable.h"

namespace Engine {

Variable::~Variable() = default;

bool Variable::Set(const Value& newValue) {
    if (newValue.IsNone()) return Set(Value(GetType()));
    // With no listeners ever added, the copy for comparing is spared.
    if (!changed) return GetType().Convert(value.Data(), newValue);
    const Value before = value;
    if (!GetType().Convert(value.Data(), newValue)) return false;
    // Compared after conversion, so an equal value of another kind tells nobody.
    if (!(value == before)) (*changed)(*this);
    return true;
}

void Variable::Listen(Callback<void(Variable&)> listener) {
    if (!changed) changed = std::make_unique<Callbacks<Variable&>>();
    changed->Add(std::move(listener));
}

void Variable::Unlisten(const Callback<void(Variable&)>& listener) {
    if (changed) changed->Remove(listener);
}

DESCRIBE(Variable, Object)

}
