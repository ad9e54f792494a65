/*
 * Works out what a bet costs with its extra share, and reads bet lists and free-spin counts from
 * the blackboard. For a bet index, GetTotalBet first settles which ratio applies and then lets
 * GetExtraBet turn that ratio into credits. The overload without an index does no sums and reads
 * the stored total of the turn.
 */
#include "state/games/Bets.h"

#include <algorithm>

#include "engine/base/Log.h"

namespace Korvane::BlackboardQueryUtils {

using namespace BlackboardUtils;

namespace {

// The entry of "./game/extraBetRatioList" that counts for a bet.
int GetExtraBetRatioIndex(int betIndex, int ratioCount) {
    // Without forcing, one ratio index holds for all bets. With it, each bet has its own, capped
    // at the last ratio: with 3 ratios, a forced 5 becomes 2.
    if (!IsUseForcedExtraBetRatio()) return StateValue<int>{"./extraBetRatioIndex"}();
    return std::min(ratioCount - 1, ItemAt(StateValue<List<int>>{"./forcedExtraBetRatioIndexList"}(), betIndex));
}

}

int64_t GetExtraBet(int64_t bet, int ratioIndex) {
    Blackboard* const ratio = ItemAt(StateValue<BlackboardList>{"./game/extraBetRatioList"}(), ratioIndex);
    const int denominator = ReadValue<int>(ratio, "denominator");
    // Multiplying first keeps the fraction: 150 at 1/4 gives 37, while 1/4 in whole numbers would
    // be 0.
    return denominator == 0 ? 0 : bet * ReadValue<int>(ratio, "numerator") / denominator;
}

int64_t GetTotalBet(int betIndex) {
    const auto bets = GetBetList();
    if (betIndex < 0 || betIndex >= static_cast<int>(bets.size())) {
        Log::Warning("BlackboardQueryUtils.GetTotalBet failure. betList:{}, betIndex:{}",
                     bets.IsNone() ? "True" : "False", betIndex);
        return 0;
    }
    const int64_t bet = bets[betIndex];
    const auto ratios = StateValue<BlackboardList>{"./game/extraBetRatioList"}();
    return bet + GetExtraBet(bet, GetExtraBetRatioIndex(betIndex, static_cast<int>(ratios.size())));
}

int64_t GetTotalBet() { return StateValue<int64_t>{"./totalBetCredit"}(); }

int64_t GetRawBaseBet(int gameId) {
    const auto wagers = StateValue<Dictionary<int, int64_t>>{"/baseWagerDict"}();
    const int64_t* const wager = wagers.Find(gameId);
    return wager ? *wager : 0;
}

Blackboard* GetExtraBetInfo(int gameId) {
    const auto games = StateValue<Ref<Blackboard>>{"/extraBetInfoDict"}();
    return games ? games->GetValue<Ref<Blackboard>>(std::to_string(gameId)).Get() : nullptr;
}

List<int64_t> GetRestrictionMinBetList() {
    const auto restrictions = StateValue<BlackboardList>{"./restrictionList"}();
    if (restrictions.IsNone()) return {};
    auto bets = List<int64_t>::Empty();
    for (Blackboard* const restriction : restrictions) bets.push_back(ReadValue<int64_t>(restriction, "minBet"));
    return bets;
}

// Only an exact match counts: with minimums of 100 and 500, a bet of 300 gives 0.
int GetBetIndexByRestrictionList() { return std::max(GetRestrictionMinBetList().IndexOf(GetCurrentBet()), 0); }

void UpdateBonusSpinCountPerBet(int64_t betCredit, int spinCount, std::string_view where) {
    // Writes through the found pointer, so a bet without a count stays without one.
    if (const auto counts = FindVariable<Dictionary<int64_t, int>>(where))
        if (int* const count = counts->Find(betCredit)) *count = spinCount;
}

}
