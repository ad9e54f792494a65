/*
 * Replaces the stored state of each bet that the answer names; bets it leaves out keep theirs.
 */
#include "slot/machine/BetStates.h"

#include "blackboard/BlackboardTree.h"

namespace ZaruDovido::Slot {

using namespace BlackboardUtils;

// Copies, as a spin's answer goes with it.
void KeepBetStates(std::string_view path) {
    const auto told = FindVariable<Dictionary<int64_t, Ref<Blackboard>>>(path);
    if (!told) return;
    Blackboard* const bets = GetOrCreateBlackboard(FindValue<Ref<Blackboard>>("./game"), "bets");
    for (const auto& [bet, state] : *told) {
        // Destroyed first, so that no variable of the old state outlives the copy.
        DestroyBlackboard(bets, std::to_string(bet));
        CopyBlackboard(state, GetOrCreateBlackboard(bets, std::to_string(bet)));
    }
}

}
