#pragma once

#include "engine/base/Json.h"
#include "wire/codec/Message.h"

namespace Korvane::Local {

using namespace ClientModels;
using Engine::Json;

// The body of the message that a JSON object describes: fields by their names, enumerations by name or number, a map
// as an object, a union after its selector. Throws std::runtime_error for what the message doesn't have.
std::string Encode(const MessageTable& table, const Json& json);

template <class M>
M FromJson(const Json& json) {
    return M::Deserialize(Encode(M::TABLE, json));
}

// An enumeration's value by its name there.
template <class Enum>
std::string_view NameOf(Enum value) {
    for (const auto& [name, number] : EnumNames(value))
        if (number == static_cast<int64_t>(value)) return name;
    return {};
}

// 0 for what is no whole number.
inline int64_t Whole(const Json& json) { return json.Is<int64_t>() ? *json.As<int64_t>() : 0; }

// Objects are merged member by member, lists are joined, all else is replaced. In the client's content lists are
// replaced too, and joined only by a "+".
void Merge(Json& into, const Json& more);

// The nested message, which is made if it isn't there yet.
template <class M>
M& Made(Nested<M>& nested) {
    return *nested;
}

}
