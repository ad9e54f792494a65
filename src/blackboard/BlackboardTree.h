#pragma once

#include <functional>

#include "blackboard/BlackboardUtils.h"

// Child blackboards, lists and dictionaries of them. Each lives on a scene object of its own below that of the
// blackboard that holds it, and goes with it; the elements of a list stand below a container that is named by the key.
namespace RedoDoror {

using BlackboardList = List<Ref<Blackboard>>;

namespace BlackboardUtils {

// The name of the value inside an element of a list or dictionary that is itself a list or a plain value.
constexpr std::string_view LIST_WRAPPER_KEY = "value";

// Writes the fields of a value into a blackboard, or a plain value under a key.
template <class T>
using SerializeToBB = std::function<void(Blackboard& b, const T& value)>;
template <class T>
using SerializeToBBEntry = std::function<void(Blackboard& b, std::string_view key, const T& value)>;

// On a root of its own, until it is appended to a list.
Blackboard* CreateBlackboard(std::string name);
// The child blackboard of that key. None when the variable holds none, or something else.
Blackboard* GetOrCreateBlackboard(Blackboard* bb, Name key);
inline Blackboard* GetOrCreateBlackboard(Blackboard* bb, std::string_view key) {
    return GetOrCreateBlackboard(bb, Name(key));
}
// Removes the variable, whatever it holds, and a blackboard that it held with all below it.
void DestroyBlackboard(Blackboard* bb, std::string_view key);
void ClearBlackboard(Blackboard* bb);

BlackboardList GetOrCreateBlackboardList(Blackboard* bb, std::string_view key);
BlackboardList AddToBlackboardList(Blackboard* bb, std::string_view key, Blackboard* child);
void RemoveAtBlackboardList(Blackboard* bb, std::string_view key, int index);
void DestroyBlackboardList(Blackboard* bb, std::string_view key);
inline void DestroyBlackboardDict(Blackboard* bb, std::string_view key) { DestroyBlackboardList(bb, key); }

// A list of that many new blackboards in place of what the key held, each filled before the list is there.
void SetOrCreateList(Blackboard* bb, Name key, const std::string& elementName, size_t count,
                     const std::function<void(Blackboard& element, size_t index)>& fill);

// Adds all variables of one blackboard to another. Lists of blackboards are shared with it.
void CopyBlackboardVariables(const Blackboard* from, Blackboard* to);
// The same with lists of blackboards copied too.
void CopyBlackboard(const Blackboard* src, Blackboard* dst);

namespace Detail {
Blackboard& AddBlackboard(const std::string& name, SceneObject* parent);

template <class T>
std::string SimpleName() {
    const std::string_view name = FullName<T>();
    return std::string(name.substr(name.rfind('.') + 1));
}
template <class T>
std::string KeyText(const T& key) {
    return TypeOf<T>().Text(&key);
}
}

// One element for each item. A list that is none leaves what is there.
template <class T>
void SetOrCreateList(Blackboard* bb, std::string_view key, const List<T>& list,
                     const std::type_identity_t<SerializeToBB<T>>& serialize) {
    if (list.IsNone()) return;
    SetOrCreateList(bb, Name(key), Detail::SimpleName<T>(), list.size(),
                    [&](Blackboard& element, size_t i) { serialize(element, list[i]); });
}

// One child for each entry, in a blackboard that has none of these keys yet.
template <class K, class V>
void SetOrCreateDict(Blackboard* bb, const Dictionary<K, V>& dict,
                     const std::type_identity_t<SerializeToBB<V>>& serialize) {
    if (!bb || !bb->sceneObject) return;
    for (const auto& [key, value] : dict) {
        const std::string name = Detail::KeyText(key);
        Blackboard& child = Detail::AddBlackboard(name, bb->sceneObject);
        serialize(child, value);
        SetOrCreateValue(bb, name, &child);
    }
}
// The same in a new child blackboard in place of what the key held. A dictionary that is none leaves that.
template <class K, class V>
void SetOrCreateDict(Blackboard* bb, std::string_view key, const Dictionary<K, V>& dict,
                     const std::type_identity_t<SerializeToBB<V>>& serialize) {
    if (dict.IsNone()) return;
    DestroyBlackboard(bb, key);
    SetOrCreateDict(GetOrCreateBlackboard(bb, key), dict, serialize);
}

// Make of what writes an element what writes it as a list, a plain value or a dictionary inside an element.
template <class T>
SerializeToBB<List<T>> WrapAnonymousList(SerializeToBB<T> serialize) {
    return [=](Blackboard& b, const List<T>& value) { SetOrCreateList(&b, LIST_WRAPPER_KEY, value, serialize); };
}
template <class T>
SerializeToBB<T> WrapAnonymousList2(SerializeToBBEntry<T> serialize) {
    return [=](Blackboard& b, const T& value) { serialize(b, LIST_WRAPPER_KEY, value); };
}
template <class K, class V>
SerializeToBB<Dictionary<K, V>> WrapDict(SerializeToBB<V> valueSerialize) {
    return [=](Blackboard& b, const Dictionary<K, V>& value) { SetOrCreateDict(&b, value, valueSerialize); };
}
template <class K, class V>
SerializeToBB<Dictionary<K, V>> WrapDict2(SerializeToBBEntry<V> valueSerialize) {
    return [=](Blackboard& b, const Dictionary<K, V>& dict) {
        for (const auto& [key, value] : dict) valueSerialize(b, Detail::KeyText(key), value);
    };
}

}

}
