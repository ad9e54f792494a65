/*
 * Copies a reward result from the blackboard into plain cells, with their prizes scaled by
 * GetAmount when the card is a reward. The planners and the popup then work on these cells and
 * read further keys through the card.
 */
#include "meta/scratchers/cards/ScratchCard.h"

#include "state/rules/MultiplierUtils.h"

namespace Korvane {

using namespace ClientModels;
using BlackboardQueryUtils::ReadValue;

// In this list result means the parameter: the member of that name is declared after rule, name
// and credit and is not yet set when they are read.
ScratchCard::ScratchCard(Ref<Blackboard> result, const ScratcherCellAssets& assets, bool isReward)
    : rule(ReadValue(result, "scratcherRule", RewardScratcherRule::UNKNOWN)),
      name(ReadValue(result, "scratcherName", ScratcherName::UNKNOWN)),
      credit(ReadValue<int64_t>(result, "credit")),
      result(result),
      isReward(isReward) {
    // Cells point to their signs inside the assets, which therefore have to outlive the card.
    for (Blackboard* const symbol : Read<BlackboardList>("symbolList")) {
        const int id = ReadValue<int>(symbol, "symbolId");
        cells.push_back({ReadValue(symbol, "symbolType", ScratcherSymbolType::SYMBOL), id,
                         GetAmount(ReadValue<int64_t>(symbol, "prize")), ReadValue<int>(symbol, "coverId"),
                         ReadValue<bool>(symbol, "isHighWin"), ReadValue<bool>(symbol, "isHit"),
                         &assets.GetScratcherSymbolAsset(id)});
    }
}

int64_t ScratchCard::GetAmount(int64_t prize) const {
    const auto reward = Read<Ref<Blackboard>>("rewardInfo");
    return isReward && reward ? MultiplierUtils::GetRewardMultiplierValue(prize, reward, {"scratcher"}) : prize;
}

std::vector<int64_t> ScratchCard::ReadAmounts(std::string_view key) const {
    std::vector<int64_t> amounts;
    for (const int64_t prize : Read<List<int64_t>>(key)) amounts.push_back(GetAmount(prize));
    return amounts;
}

}
