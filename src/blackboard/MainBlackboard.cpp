#include "blackboard/MainBlackboard.h"

#include "engine/object/World.h"

namespace RedoDoror {

Blackboard* MainBlackboard::Get() {
    static Ref<MainBlackboard> instance;
    if (!instance) instance = World::Current().FindOne<MainBlackboard>();
    return instance && instance->blackboard ? &instance->blackboard->GetBlackboard() : nullptr;
}

DESCRIBE(MainBlackboard, Component, FIELDS(blackboard))

}
