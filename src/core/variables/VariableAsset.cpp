#include "core/variables/VariableAsset.h"

namespace RedoDoror {

Value VariableAsset::Converted(const Value& newValue) const {
    Value converted(GetValueType());
    if (GetValueType().Convert(converted.Data(), newValue)) return converted;
    throw std::invalid_argument(Path() + " holds no " + (newValue.IsNone() ? "none" : newValue.GetType()->Name()));
}

void VariableAsset::SetObjectValue(const Value& newValue) {
    const Value converted = Converted(newValue);
    if (isProtected || converted == GetObjectValue()) return;
    Store(converted);
    Dispatch();
}

void VariableAsset::Dispatch(const Value& newValue) {
    Store(Converted(newValue));
    Dispatch();
}

DESCRIBE(VariableAsset, Asset, FIELDS(isProtected))
#define VARIABLE(Self_, ...) DESCRIBE(Self_, __VA_ARGS__)
#include "core/variables/Variables.def"
#undef VARIABLE
DESCRIBE(VariableVoid, VariableAsset)

}
