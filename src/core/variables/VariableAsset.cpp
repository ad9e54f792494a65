/*
 * Sets variable assets by a Value and tells their listeners. The value is stored first, so that
 * listeners read the new one, and a Store that throws keeps them from being told at all.
 */
#include "core/variables/VariableAsset.h"

namespace RedoDoror {

void VariableAsset::Refuse(const Value& newValue) const {
    throw std::invalid_argument(Path() + " holds no " + (newValue.IsNone() ? "none" : newValue.GetType()->Name()));
}

void VariableAsset::SetObjectValue(const Value& newValue) {
    if (isProtected || newValue == GetObjectValue()) return;
    Store(newValue);
    Dispatch();
}

void VariableAsset::Dispatch(const Value& newValue) {
    Store(newValue);
    Dispatch();
}

DESCRIBE(VariableAsset, Asset, FIELDS(isProtected))
#define VARIABLE(Self_, ...) DESCRIBE(Self_, __VA_ARGS__)
#include "core/variables/Variables.def"
#undef VARIABLE
DESCRIBE(VariableVoid, VariableAsset)

}
