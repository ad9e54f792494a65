/*
 * Keeps variables by name under a fixed type. The methods that add or set first look the name up:
 * a free name goes to Add, a taken one is checked for its type, and a mismatch ends in Clash,
 * which raises a fault and gives null. The store owns its variables, so the pointers handed out
 * are borrowed.
 */
#include "graph/Blackboard.h"

#include "engine/base/Log.h"
#include "engine/object/SceneObject.h"

namespace Engine {

std::string Blackboard::Path() const { return sceneObject ? sceneObject->Path() : GetName(); }

const std::string& Blackboard::GetName() const { return name.empty() && sceneObject ? sceneObject->name : name; }

Variable* Blackboard::GetVariable(std::string_view variable, const Type& type) const {
    Variable* const found = Find(variable);
    return found && IsKindOf(found->GetType(), type) ? found : nullptr;
}

Variable* Blackboard::Add(Name variable, const Type& type) {
    // The slot's former variable would be destroyed here, so callers first make sure that the name
    // is free.
    auto& added = variables[variable];
    added = std::make_unique<Variable>(variable, type);
    return added.get();
}

Variable* ReportWrongType(const Variable& found, const Type& wanted) {
    Fault("wrong type", "variable '{}' is of type {}, not {}", found.name.Text(), found.GetType().Name(),
          wanted.Name());
    return nullptr;
}

Variable* Blackboard::Clash(Variable& taken, const Type& type) const {
    Fault("wrong type", "[Blackboard] {}: variable '{}' is of type {}, not {}", Path(), taken.name.Text(),
          taken.GetType().Name(), type.Name());
    return nullptr;
}

Variable* Blackboard::AddVariable(Name variable, const Type& type) {
    Variable* const found = Find(variable);
    if (!found) return Add(variable, type);
    if (!IsKindOf(found->GetType(), type)) return Clash(*found, type);
    Log::Warning("[Blackboard] {}: variable '{}' is there already", Path(), variable.Text());
    return found;
}

std::unique_ptr<Variable> Blackboard::RemoveVariable(std::string_view variable) {
    auto* const found = variables.Find(variable);
    if (!found) return nullptr;
    // Ownership moves out before the entry goes, so the variable lives on with the caller.
    std::unique_ptr<Variable> removed = std::move(*found);
    variables.Remove(variable);
    return removed;
}

Variable* Blackboard::SetValue(std::string_view variable, const Value& value) {
    Variable* found = Find(variable);
    // A none value has no type to make a variable from; on an existing variable it goes on to Set,
    // which resets it.
    if (!found && value.IsNone()) return nullptr;
    if (!found) found = Add(Name(variable), *value.GetType());
    if (found->Set(value)) return found;
    return Clash(*found, *value.GetType());
}

bool IsKindOf(const Type& type, const Type& declared) {
    if (type == declared) return true;
    // Kinds that refer to no class must match exactly. A reference to BlackboardHolder can stand
    // where one to Component is declared, but not the other way round.
    const Class* const derived = type.ReferredClass();
    const Class* const base = declared.ReferredClass();
    return derived && base && derived->IsA(*base);
}

DESCRIBE(Blackboard, Object)
REGISTER_TYPE(Ref<Blackboard>)
REGISTER_TYPE(Ref<SceneObject>)

}
