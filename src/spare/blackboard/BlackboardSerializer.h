#pragma once

#include "core/Namespaces.h"
#include "graph/Blackboard.h"

namespace RedoDoror {

// Tells which blackboards in a tree belong to it, and turns them into plain data.
class IBlackboardDeserializeStrategy {
public:
    virtual ~IBlackboardDeserializeStrategy() = default;
    // False when the input is neither a blackboard nor a list of them. The parent carries the blackboard that has it.
    virtual bool TryDeserializeBlackboard(const SceneObject* parent, const Value& input, Value& output) const = 0;
};

// Follows only blackboards that lie below their holder, so that it always comes to an end. The others become the text
// "Incorrect Path".
class SimpleBlackboardDeserializeStrategy : public IBlackboardDeserializeStrategy {
public:
    bool TryDeserializeBlackboard(const SceneObject* parent, const Value& input, Value& output) const override;
};

// Turns a tree of blackboards into plain data: dictionaries by the names of variables, lists, numbers, flags and texts.
// What has no plain form becomes none.
namespace BlackboardSerializer {

using Strategy = const IBlackboardDeserializeStrategy*;

// Used where a call names none; none sets the simple one back.
Strategy GetCurrentBlackboardDeserializeStrategy();
void SetCurrentBlackboardDeserializeStrategy(Strategy strategy);

Dictionary<std::string, Value> Deserialize(const Blackboard& bb, Strategy blackboardDeserializeStrategy = nullptr);
Value DeserializeValue(const Blackboard& bb, const Value& value, Strategy blackboardDeserializeStrategy = nullptr);

// Whether it is a number, a flag, a text or an enumeration.
bool IsBuiltInOrEnumType(const Value& value);

}

}
