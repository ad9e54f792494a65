#pragma once

#include "blackboard/json/NamingStrategy.h"
#include "core/Namespaces.h"
#include "engine/describe/Value.h"

namespace RedoDoror {

// An object of which only this place in the program knows: its members by their names, in order.
struct Members : std::vector<std::pair<std::string_view, Value>> {
    using vector::vector;
};

// Tells the JSON writer how the members of records and such objects are named.
class BlackboardJsonSerializerStrategy {
public:
    std::shared_ptr<const INamingStrategy> namingStrategy;

    // Throws std::runtime_error when two members get the same key.
    Json Write(const Value& value) const;
};

}
