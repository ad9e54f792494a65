/*
 * Gives access to the open game's blackboard and, through it, to the sections for its turn, spin
 * and bonus.
 */
#include "blackboard/ContentBlackboard.h"

namespace RedoDoror {

Blackboard* ContentBlackboard::Get() {
    const auto& instance = Instance();
    return instance && instance->blackboard ? &instance->blackboard->GetBlackboard() : nullptr;
}

Blackboard* ContentBlackboard::Get(EntityType entityType) {
    // Indexed by the value of EntityType, so both must keep the same order.
    static constexpr std::string_view SECTIONS[] = {TURN, SPIN, BONUS};
    const auto section = static_cast<size_t>(entityType);
    const Blackboard* const content = Get();
    return content && section < std::size(SECTIONS) ? content->GetValue<Ref<Blackboard>>(SECTIONS[section]) : nullptr;
}

bool ContentBlackboard::IsInTurn() {
    const Blackboard* const content = Get();
    // The turn outlasts its end, so "current" must be there too.
    return content && Turn() && content->GetVariable("current");
}

DESCRIBE(ContentBlackboard, Component, FIELDS(blackboard))

}
