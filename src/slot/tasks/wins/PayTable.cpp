/*
 * Looks up pays by symbol index and by number of symbols, in lists that stay in the blackboards.
 */
#include "slot/tasks/wins/PayTable.h"

#include <fmt/format.h>

namespace Korvane::Tasks::Actions::Contents {

void PayTable::Read(const BlackboardList& table) {
    pays.clear();
    for (const Blackboard* symbol : table) {
        const Variable* const value = symbol ? symbol->GetVariable(BlackboardUtils::LIST_WRAPPER_KEY) : nullptr;
        // Keeps a pointer, so the table must outlive the calls of Get. An entry without a list
        // becomes null and still holds its place, which keeps the later symbol indices right.
        pays.push_back(value && value->Is<List<int64_t>>() ? &value->Get<List<int64_t>>() : nullptr);
    }
}

int64_t PayTable::Get(int symbolIndex, int count) const {
    // No symbols pay nothing, even for a symbol that the table doesn't have.
    if (count == 0) return 0;
    const bool known = symbolIndex >= 0 && symbolIndex < GetSymbolCount() && pays[symbolIndex];
    if (known && count > 0 && count <= static_cast<int>(pays[symbolIndex]->size()))
        return (*pays[symbolIndex])[count - 1];
    throw std::out_of_range(fmt::format("FindEarnCreditException: gameTitle({0}), symbolIndex({1}), hitCount({2})",
                                        BlackboardUtils::FindVariable<std::string>("./game/gameTitle").Or(""),
                                        symbolIndex, count));
}

}
