#pragma once

#include "blackboard/BlackboardTree.h"

// Appends to lists of blackboards, where BlackboardUtils replaces them.
namespace Korvane::MetaBlackboardUtils {

// Removes the list with its elements. The container stays, empty.
void ClearBlackboardList(Blackboard* bb, std::string_view key);
Blackboard* AddCopyToBlackboardList(Blackboard* bb, std::string_view key, const Blackboard* target);

// One element more for each item.
template <class T>
void SerializeList(Blackboard* bb, const List<T>& serializableList,
                   const std::type_identity_t<BlackboardUtils::SerializeToBB<T>>& serializeFunc,
                   std::string_view listVariableName) {
    if (!bb || !serializeFunc || listVariableName.empty()) return;
    for (const T& item : serializableList) {
        Blackboard* const element = BlackboardUtils::CreateBlackboard("element");
        serializeFunc(*element, item);
        BlackboardUtils::AddToBlackboardList(bb, listVariableName, element);
    }
}

// The first variable of that type at one of the paths. Each path starts from the blackboard that the one before it led
// to; one that leads nowhere ends the search.
template <class T>
VariableOf<T> FindVariable(Blackboard* bb, std::span<const std::string_view> names) {
    for (const std::string_view path : names) {
        std::string_view name;
        bb = BlackboardUtils::FindBlackboard(bb, path, name);
        if (!bb) break;
        Variable* const found = bb->GetVariable(name);
        if (found && found->Is<T>()) return VariableOf<T>(found);
    }
    return {};
}

}
