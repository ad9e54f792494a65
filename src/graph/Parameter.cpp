/*
 * Ties a parameter to a variable by name. Each access resolves the name anew, so a variable or
 * global blackboard that appears later is found.
 */
#include "graph/Parameter.h"

#include "engine/base/Log.h"

namespace Engine {

namespace {

// The blackboard that a name speaks of, and the name there.
std::pair<Blackboard*, std::string_view> Resolve(std::string_view name, const GraphElement* element) {
    const size_t slash = name.find('/');
    // Split at the first slash: "Board/a/b" means "a/b" on Board.
    if (slash == name.npos) return {element ? element->GetBlackboard() : nullptr, name};
    return {Blackboard::FindGlobal(name.substr(0, slash)), name.substr(slash + 1)};
}

}

bool ParameterBase::ReadBinding(const Json& json) {
    const auto& members = json.Members();
    // An object with more members than "$" is read as a constant.
    bound = members.size() == 1 && members[0].first == "$";
    if (bound) variable = Name(members[0].second.Text());
    return bound;
}

Json ParameterBase::WriteBinding() const { return Json::Object{{"$", GetVariableName()}}; }

Variable* ParameterBase::FindVariable() const {
    const auto [blackboard, name] = Resolve(variable.Text(), element);
    return blackboard ? blackboard->GetVariable(name) : nullptr;
}

Variable* ParameterBase::AddVariable(const Type& type) const {
    const auto [blackboard, name] = Resolve(variable.Text(), element);
    // Added without the prefix: "Board/credit" becomes "credit" on Board.
    if (blackboard) return blackboard->AddVariable(Name(name), type);
    Log::Error("{}: there is no blackboard to keep '{}'", element ? element->Path() : "graph", variable.Text());
    return nullptr;
}

}
