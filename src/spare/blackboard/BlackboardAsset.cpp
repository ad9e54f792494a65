/*
 * The blackboard is filled on first use: GetBlackboard names it and adds the variables from
 * content once. Adding and removing go through it, so they work on the filled one.
 */
#include "spare/blackboard/BlackboardAsset.h"

namespace RedoDoror {

Blackboard& BlackboardAsset::GetBlackboard() {
    if (!std::exchange(filled, true)) {
        SetName(blackboardName);
        variables.AddTo(blackboard);
    }
    return blackboard;
}

void BlackboardAsset::SetName(std::string_view newName) {
    // An asset named "Shop" gives "Shop_BB" when the new name is empty.
    blackboard.SetName(newName.empty() ? name + "_BB" : std::string(newName));
}

Variable* BlackboardAsset::AddVariable(std::string_view variable, const Type& type) {
    Variable* const added = GetBlackboard().AddVariable(Name(variable), type);
    onVariableAdded(added);
    return added;
}

std::unique_ptr<Variable> BlackboardAsset::RemoveVariable(std::string_view variable) {
    auto removed = GetBlackboard().RemoveVariable(variable);
    onVariableRemoved(removed.get());
    return removed;
}

DESCRIBE(BlackboardAsset, Asset, FIELDS(variables, blackboardName))

}
