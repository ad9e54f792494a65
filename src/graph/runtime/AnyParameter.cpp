/*
 * Implements parameters whose type is known only at run time. Each holds either a constant or,
 * when bound, the name of a blackboard variable, written in content as {"$": name}. An
 * AnyParameter has a fixed type and converts to it; a FreeParameter takes the type that its
 * content names.
 */
#include "graph/runtime/AnyParameter.h"

namespace Engine {

AnyParameter::AnyParameter(const Type* type) {
    if (!type) throw std::logic_error("a generic class is made for a kind of value");
    value = Value(*type);
}

Value AnyParameter::Get() const {
    if (!bound || variable == Name()) return value;
    const Variable* const found = FindVariable();
    if (found && found->GetType() == GetType()) return found->GetValue();
    // A missing variable leaves this value as it was made, so the caller still gets one of the
    // right type.
    Value converted(GetType());
    if (found) GetType().Convert(converted.Data(), found->GetValue());
    return converted;
}

bool AnyParameter::Set(const Value& newValue) {
    if (!bound) return GetType().Convert(value.Data(), newValue);
    if (variable == Name()) return true;
    Variable* found = FindVariable();
    // Writing to a missing variable adds it with the parameter's type.
    if (!found) found = AddVariable(GetType());
    return found && found->Set(newValue);
}

void Kind<AnyParameter>::Read(AnyParameter& to, const Json& json, Content& content) {
    const auto& members = json.Members();
    if (members.size() == 1 && members[0].first == "$") return to.Bind(members[0].second.Text());
    to.bound = false;
    to.GetType().Read(to.value.Data(), json, content);
}

Json Kind<AnyParameter>::Write(const AnyParameter& value) {
    if (value.bound) return Json::Object{{"$", value.GetVariableName()}};
    return value.GetType().Write(value.value.Data());
}

void Kind<AnyParameter>::Detach(AnyParameter& value, const CloneMap& clones) {
    // The copy must belong to the element being built, not to the one it was copied from.
    value.Attach(Building::GetObject());
    value.GetType().Detach(value.value.Data(), clones);
}

Value FreeParameter::Get() const {
    if (!bound) return value;
    const Variable* const found = FindVariable();
    // Without a fixed type there is nothing to fall back on, so a missing variable gives no value.
    return found ? found->GetValue() : Value();
}

void Kind<FreeParameter>::Read(FreeParameter& to, const Json& json, Content& content) {
    const auto& members = json.Members();
    if (members.size() == 1 && members[0].first == "$") return to.Bind(members[0].second.Text());
    // {"X": 5} reads 5 as a value of the type named X; an unknown name is a fault and leaves the
    // parameter unchanged.
    const Type* const type = members.size() == 1 ? Type::Find(members[0].first) : nullptr;
    if (!type) return Detail::Fault(content, "expected the value under the name of its type");
    to.bound = false;
    to.value = Value(*type);
    type->Read(to.value.Data(), members[0].second, content);
}

Json Kind<FreeParameter>::Write(const FreeParameter& value) {
    if (value.bound) return Json::Object{{"$", value.GetVariableName()}};
    if (value.value.IsNone()) return nullptr;
    const Type& type = *value.value.GetType();
    return Json::Object{{type.Name(), type.Write(value.value.Data())}};
}

void Kind<FreeParameter>::Detach(FreeParameter& value, const CloneMap& clones) {
    value.Attach(Building::GetObject());
    if (!value.value.IsNone()) value.value.GetType()->Detach(value.value.Data(), clones);
}

}
