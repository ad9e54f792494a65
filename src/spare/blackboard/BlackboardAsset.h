#pragma once

#include "core/Namespaces.h"
#include "engine/content/Asset.h"
#include "graph/BlackboardHolder.h"

namespace RedoDoror {

// A blackboard that ships as an asset of its own. It stands on no scene object, so it can't have children.
class BlackboardAsset : public Asset {
    OBJECT(BlackboardAsset)

    VariableList variables;      // those that content gives it
    std::string blackboardName;  // else the asset's with "_BB"

    Blackboard& GetBlackboard();
    const std::string& GetName() { return GetBlackboard().GetName(); }
    void SetName(std::string_view newName);

    // As the blackboard does it, with a notice for each call, also when it brought none or one that was there.
    Variable* AddVariable(std::string_view variable, const Type& type);
    std::unique_ptr<Variable> RemoveVariable(std::string_view variable);
    Callbacks<Variable*> onVariableAdded, onVariableRemoved;

private:
    Blackboard blackboard;
    bool filled = false;
};

}
