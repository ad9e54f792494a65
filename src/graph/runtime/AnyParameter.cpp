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
    Value converted(GetType());
    if (found) GetType().Convert(converted.Data(), found->GetValue());
    return converted;
}

bool AnyParameter::Set(const Value& newValue) {
    if (!bound) return GetType().Convert(value.Data(), newValue);
    if (variable == Name()) return true;
    Variable* found = FindVariable();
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
    value.Attach(GraphElement::Building::Current());
    value.GetType().Detach(value.value.Data(), clones);
}

}
