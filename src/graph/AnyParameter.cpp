/*
 * Reads and writes parameters whose kind is known only at run time. Each is either a constant or
 * bound to a variable by name, and Get and Set choose between the two by that binding.
 * AnyParameter keeps to one kind and converts what differs, while FreeParameter takes values as
 * they come. The Kind functions load, save and clone both forms.
 */
#include "graph/AnyParameter.h"

namespace Engine {

AnyParameter::AnyParameter(const Type* type) {
    // The kind is needed from the start, because GetType() dereferences the type of the value
    // without a test.
    if (!type) throw std::logic_error("a generic class names the kind of value that it is for: SetListIndex<int>");
    value = Value(*type);
}

Value AnyParameter::Get() const {
    // A binding that still has the default name points at no variable, so the constant is read
    // instead.
    if (!bound || variable == Name()) return value;
    const Variable* const found = FindVariable();
    if (found && found->GetType() == GetType()) return found->GetValue();
    // Starts as a fresh value of the parameter's kind, which is also the result when the variable
    // is missing. The caller thus gets the right kind in either case.
    Value converted(GetType());
    if (found) GetType().Convert(converted.Data(), found->GetValue());
    return converted;
}

bool AnyParameter::Set(const Value& newValue) {
    if (!bound) return GetType().Convert(value.Data(), newValue);
    // With no variable named, the value is dropped and the call still reports success.
    if (variable == Name()) return true;
    Variable* found = FindVariable();
    // A missing variable is made with the parameter's kind, not with that of the new value.
    if (!found) found = AddVariable(GetType());
    return found && found->Set(newValue);
}

void Kind<AnyParameter>::Read(AnyParameter& to, const Json& json, Content& content) {
    // A binding is tried first; only when the JSON holds none is it read as a constant of the
    // parameter's kind.
    if (!to.ReadBinding(json)) to.GetType().Read(to.value.Data(), json, content);
}

Json Kind<AnyParameter>::Write(const AnyParameter& value) {
    return value.bound ? value.WriteBinding() : value.GetType().Write(value.value.Data());
}

void Kind<AnyParameter>::Detach(AnyParameter& value, const CloneMap& clones) {
    // A clone is attached to the object being built, and references inside its constant are passed
    // through the clone map.
    value.Attach(Building::GetObject());
    value.GetType().Detach(value.value.Data(), clones);
}

Value FreeParameter::Get() const {
    if (!bound) return value;
    const Variable* const found = FindVariable();
    return found ? found->GetValue() : Value();
}

void FreeParameter::Set(const Value& newValue) {
    if (!bound) {
        // The constant takes over the kind of the new value too, unlike that of an AnyParameter.
        value = newValue;
    } else if (!(variable == Name())) {
        Variable* found = FindVariable();
        // None has no type to make a variable with, so it can only be written to one that exists.
        if (!found && !newValue.IsNone()) found = AddVariable(*newValue.GetType());
        if (found) found->Set(newValue);
    }
}

void Kind<FreeParameter>::Read(FreeParameter& to, const Json& json, Content& content) {
    if (!to.ReadBinding(json)) TypeOf<Value>().Read(&to.value, json, content);
}

Json Kind<FreeParameter>::Write(const FreeParameter& value) {
    return value.bound ? value.WriteBinding() : TypeOf<Value>().Write(&value.value);
}

void Kind<FreeParameter>::Detach(FreeParameter& value, const CloneMap& clones) {
    value.Attach(Building::GetObject());
    TypeOf<Value>().Detach(&value.value, clones);
}

}
