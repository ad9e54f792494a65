/*
 * Keeps the sums of credits and turns in the blackboards of the game, and searches the bonus
 * results in a spin's response. Wins climb from a node through its "parent" references, while
 * stakes count only in the node itself and in the game. The searches share FindBonus, which skips
 * null entries and returns the first result that fits, in list order.
 */
#include "blackboard/ContentBlackboardUtils.h"

#include "core/host/MetaSystem.h"

namespace RedoDoror {

using namespace BlackboardUtils;

namespace {

template <class T>
T Add(const VariableOf<T>& variable, T amount) {
    if (!variable) return T();
    variable.Set(*variable + amount);
    return *variable;
}

BlackboardList BonusResults(Blackboard* spin) {
    return FindVariable<BlackboardList>(spin, "response/bonusResult").Or({});
}

template <class Fits>
Blackboard* FindBonus(Blackboard* spin, Fits fits) {
    for (Blackboard* const result : BonusResults(spin))
        if (result && fits(*result)) return result;
    return nullptr;
}

auto HasId(int id) {
    return [=](Blackboard& result) { return result.GetValue<int>("bonusId") == id; };
}

// Marks the result as unused where it says nothing.
bool IsUnused(Blackboard& result) {
    // A missing "used" is added as false and so counts as unused. If the name belongs to a
    // variable of another type, the result is passed over.
    const auto used = GetOrCreateVariable<bool>(&result, "used");
    return used && !*used;
}

}

void ContentBlackboardUtils::AddTurnCount(Blackboard* bb) {
    Add(GetOrCreateVariable<int>("/turnCount"), 1);
    const int turns = Add(GetOrCreateVariable<int>("./game/turnCount"), 1);
    // The count already includes this turn, so the first turn of a game counts 1 and gets index 0.
    SetOrCreateValue(bb, "turnIndex", turns - 1);
}

void ContentBlackboardUtils::AddEarnCredit(Blackboard* bb, int64_t earnCredit) {
    if (!bb) return;
    Add(GetOrCreateVariable<int64_t>(bb, "singleCredit"), earnCredit);
    // For a win of 50 in a bonus whose parents are a spin and then a turn, each of the three earns
    // 50, but only the bonus gets it as singleCredit. The chain of parents must end, or this never
    // does.
    for (Blackboard* node = bb; node; node = node->GetValue<Ref<Blackboard>>("parent"))
        Add(GetOrCreateVariable<int64_t>(node, "earnCredit"), earnCredit);
    Add(GetOrCreateVariable<int64_t>("./game/earnCredit"), earnCredit);
}

void ContentBlackboardUtils::AddSpentCredit(Blackboard* bb, int64_t spentCredit) {
    Add(GetOrCreateVariable<int64_t>(bb, "spentCredit"), spentCredit);
    Add(GetOrCreateVariable<int64_t>("./game/spentCredit"), spentCredit);
    MetaSystem::SpentCredit(spentCredit);
}

Blackboard* ContentBlackboardUtils::GetBonusResponse(Blackboard* spin, int id) { return FindBonus(spin, HasId(id)); }

Blackboard* ContentBlackboardUtils::GetBonusResponse1(Blackboard* spin, std::string_view uid) {
    return FindBonus(spin, [=](Blackboard& result) { return result.GetValue<std::string>("uid") == uid; });
}

BlackboardList ContentBlackboardUtils::GetBonusResponseList(Blackboard* spin, int id) {
    // Starts as an empty list, so that is the answer when nothing fits.
    auto found = BlackboardList::Empty();
    for (Blackboard* const result : BonusResults(spin))
        if (result && HasId(id)(*result)) found.push_back(result);
    return found;
}

Blackboard* ContentBlackboardUtils::GetNextUnusedBonusResponse(Blackboard* spin) { return FindBonus(spin, IsUnused); }

Blackboard* ContentBlackboardUtils::GetNextUnusedBonusResponse(Blackboard* spin, int id) {
    // The id is tested first, so "used" is added only to results of that kind.
    return FindBonus(spin, [=](Blackboard& result) { return HasId(id)(result) && IsUnused(result); });
}

}
