#pragma once

#include "blackboard/BlackboardTree.h"

// How lists are searched, and what they hold is read. A missing blackboard reads as an empty one.
namespace Korvane::BlackboardQueryUtils {

// The value at a path from that blackboard, or the other one when there is none.
template <class T>
T ReadValue(Blackboard* bb, std::string_view path, T other = T()) {
    return bb ? BlackboardUtils::FindVariable<T>(bb, path).Or(std::move(other)) : other;
}

// The first element that has that value under the key, or null.
template <class T>
Blackboard* FindElement(const BlackboardList& list, std::string_view key, const T& value) {
    for (Blackboard* const element : list) {
        const Variable* const variable = element ? element->GetVariable(key) : nullptr;
        if (variable && variable->Is<T>() && variable->Get<T>() == value) return element;
    }
    return nullptr;
}

// The first such element of the lists that the elements have under another key.
template <class T>
Blackboard* FindInLists(const BlackboardList& list, std::string_view listKey, std::string_view key, const T& value) {
    for (Blackboard* const element : list)
        if (Blackboard* const found = FindElement(ReadValue<BlackboardList>(element, listKey), key, value))
            return found;
    return nullptr;
}

// Destroys the first element of a blackboard's list that has that value under the key.
template <class T>
void RemoveElement(Blackboard* bb, std::string_view listKey, std::string_view key, const T& value) {
    const auto list = ReadValue<BlackboardList>(bb, listKey);
    if (Blackboard* const found = FindElement(list, key, value))
        BlackboardUtils::RemoveAtBlackboardList(bb, listKey, list.IndexOf(found));
}

// The item at the index, or the other value where the list has none.
template <class T>
T ItemAt(const List<T>& list, int index, std::type_identity_t<T> other = T()) {
    return index >= 0 && index < static_cast<int>(list.size()) ? static_cast<T>(list[index]) : other;
}

}
