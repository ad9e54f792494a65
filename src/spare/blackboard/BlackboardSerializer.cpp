/*
 * Deserialize hands the value of each variable to DeserializeValue, which asks the strategy first
 * and then tries dictionary, list and plain value in turn. The strategy calls Deserialize again
 * for a nested blackboard it accepts, and the helpers for containers call DeserializeValue for
 * their items, so these functions recurse together.
 */
#include "spare/blackboard/BlackboardSerializer.h"

#include "engine/object/SceneObject.h"

namespace RedoDoror {

namespace {

const SimpleBlackboardDeserializeStrategy SIMPLE;
BlackboardSerializer::Strategy current = &SIMPLE;

Value DeserializeDictionary(const Blackboard& bb, const DictionaryAccess& access, const Value& dictionary,
                            BlackboardSerializer::Strategy strategy) {
    auto result = Dictionary<std::string, Value>::Empty();
    for (size_t i = 0, count = access.count(dictionary.Data()); i < count; ++i) {
        const auto [key, value] = access.at(dictionary.Data(), i);
        // The first key decides for the whole dictionary: when it is not plain, the result is
        // none.
        if (i == 0 && !BlackboardSerializer::IsBuiltInOrEnumType(Value(access.key, key))) return {};
        result[access.key.Text(key)] = BlackboardSerializer::DeserializeValue(bb, Value(access.value, value), strategy);
    }
    return result;
}

Value DeserializeList(const Blackboard& bb, const ListAccess& access, const Value& list,
                      BlackboardSerializer::Strategy strategy) {
    // Item 0 exists, because DeserializeValue comes here only with a count above zero. A list
    // whose first item is plain goes back unchanged.
    if (BlackboardSerializer::IsBuiltInOrEnumType(Value(access.item, access.at(list.Data(), 0)))) return list;
    auto result = List<Value>::Empty();
    for (size_t i = 0, count = access.count(list.Data()); i < count; ++i)
        result.push_back(
            BlackboardSerializer::DeserializeValue(bb, Value(access.item, access.at(list.Data(), i)), strategy));
    return result;
}

}

bool SimpleBlackboardDeserializeStrategy::TryDeserializeBlackboard(const SceneObject* parent, const Value& input,
                                                                   Value& output) const {
    // Climbs at most that many parents and accepts the blackboard only when it meets the given
    // one: a direct child needs 1 level, an element inside a container 2. A null blackboard has
    // nothing to climb and gets the text.
    const auto deserialize = [&](const Blackboard* bb, int levels) -> Value {
        const SceneObject* above = bb ? bb->sceneObject : nullptr;
        while (above && levels-- > 0) {
            above = above->GetParent();
            if (above && above == parent) return BlackboardSerializer::Deserialize(*bb);
        }
        return "Incorrect Path";
    };
    if (const auto* list = input.As<List<Ref<Blackboard>>>(); list && !list->IsNone()) {
        // Its elements stand below a container.
        auto result = List<Value>::Empty();
        for (const Blackboard* const element : *list) result.push_back(deserialize(element, 2));
        output = result;
        return true;
    }
    if (const auto* bb = input.As<Ref<Blackboard>>(); bb && *bb) {
        output = deserialize(*bb, 1);
        return true;
    }
    return false;
}

BlackboardSerializer::Strategy BlackboardSerializer::GetCurrentBlackboardDeserializeStrategy() { return current; }

void BlackboardSerializer::SetCurrentBlackboardDeserializeStrategy(Strategy strategy) {
    // Only the pointer is kept, so the strategy must live as long as it is current.
    current = strategy ? strategy : &SIMPLE;
}

Dictionary<std::string, Value> BlackboardSerializer::Deserialize(const Blackboard& bb, Strategy strategy) {
    auto result = Dictionary<std::string, Value>::Empty();
    for (const auto& [name, variable] : bb.GetVariables())
        result[name.Text()] = DeserializeValue(bb, variable->GetValue(), strategy);
    return result;
}

Value BlackboardSerializer::DeserializeValue(const Blackboard& bb, const Value& value, Strategy strategy) {
    Value output;
    // This comes before the test for lists, as a list of blackboards would otherwise be taken
    // apart by DeserializeList.
    if ((strategy ? strategy : current)->TryDeserializeBlackboard(bb.sceneObject, value, output)) return output;
    if (value.IsNone()) return {};
    const Type& type = *value.GetType();
    // An empty dictionary or list skips both branches and becomes none in the last line.
    if (const auto* access = type.AsDictionary(); access && access->count(value.Data()) > 0)
        return DeserializeDictionary(bb, *access, value, strategy);
    if (const auto* access = type.AsList(); access && access->count(value.Data()) > 0)
        return DeserializeList(bb, *access, value, strategy);
    return IsBuiltInOrEnumType(value) ? value : Value();
}

bool BlackboardSerializer::IsBuiltInOrEnumType(const Value& value) {
    return value.As<bool>() || value.As<std::string>() || Engine::Detail::NumberOf(value);
}

}
