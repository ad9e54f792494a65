/*
 * Turns a described value into JSON by recursion. Member sets and records become objects with
 * names from the strategy, lists become arrays, dictionaries become objects, and the rest is
 * written by its own type.
 */
#include "blackboard/json/SerializerStrategy.h"

#include "engine/describe/Class.h"

namespace RedoDoror {

Json BlackboardJsonSerializerStrategy::Write(const Value& value) const {
    if (value.IsNone()) return nullptr;
    const Type& type = *value.GetType();

    Json::Object members;
    const auto add = [&](std::string_view name, const Value& member) {
        // Copied, because writing the member may call the strategy again and overwrite the
        // returned name.
        const std::string key(namingStrategy ? namingStrategy->ToJsonPropertyName(name) : name);
        // Different names can meet after renaming: the snake case strategy makes bonus_id of both
        // bonusId and bonusID.
        for (const auto& [taken, other] : members)
            if (taken == key) throw std::runtime_error("two members of an object are written as " + key);
        members.emplace_back(key, Write(member));
    };
    if (const auto* object = value.As<Members>()) {
        for (const auto& [name, member] : *object) add(name, member);
        return members;
    }
    if (const Fields* const fields = type.AsRecord()) {
        for (const Field& field : *fields)
            add(field.name, Value(*field.type, field.at(const_cast<void*>(value.Data()))));
        return members;
    }
    // A list that is none falls through to the type's own Write instead of becoming an empty
    // array.
    if (const ListAccess* const list = type.AsList(); list && !type.IsNone(value.Data())) {
        Json::List items;
        for (size_t i = 0, count = list->count(value.Data()); i < count; ++i)
            items.push_back(Write(Value(list->item, list->at(value.Data(), i))));
        return items;
    }
    if (const DictionaryAccess* const entries = type.AsDictionary(); entries && !type.IsNone(value.Data())) {
        for (size_t i = 0, count = entries->count(value.Data()); i < count; ++i) {
            const auto [key, entry] = entries->at(value.Data(), i);
            // Keys are data, not member names, so the strategy doesn't touch them.
            members.emplace_back(entries->key.Text(key), Write(Value(entries->value, entry)));
        }
        return members;
    }
    return type.Write(value.Data());
}

}
