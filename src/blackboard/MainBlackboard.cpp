/*
 * Finds the session's blackboard through the singleton, or none without an instance or holder.
 */
#include "blackboard/MainBlackboard.h"

namespace RedoDoror {

Blackboard* MainBlackboard::Get() {
    const auto& instance = Instance();
    return instance && instance->blackboard ? &instance->blackboard->GetBlackboard() : nullptr;
}

DESCRIBE(MainBlackboard, Component, FIELDS(blackboard))

}
