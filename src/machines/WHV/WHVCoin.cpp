#include "machines/WHV/WHVCoin.h"

#include <numeric>

#include "blackboard/BlackboardUtils.h"
#include "engine/base/Random.h"
#include "slot/machine/symbols/CoinSymbolBehaviour.h"

namespace ZaruDovido::Slot::WHV {

namespace {

constexpr int coinTypes[] = {-5, -4, -3, -2, -1, 100, 50, 30, 10, 5, 3, 2, 1};
constexpr int probabilities[][std::size(coinTypes)] = {{0, 0, 0, 0, 0, 0, 0, 0, 0, 0, 0, 0, 1},
                                                       {0, 0, 0, 0, 0, 0, 0, 0, 0, 0, 0, 0, 1},
                                                       {0, 0, 0, 0, 80, 0, 0, 0, 0, 0, 650, 350, 250},
                                                       {0, 0, 0, 250, 220, 0, 0, 0, 700, 330, 100, 0, 0},
                                                       {2, 80, 410, 0, 0, 410, 650, 750, 630, 0, 0, 0, 0}};
constexpr int JACKPOT_TIERS = 5;

}

int WHVUtil::GetRandomIndexByWeight(std::span<const int> weights) {
    int left = Random::Range(0, std::accumulate(weights.begin(), weights.end(), 0)), index = 0;
    while (index + 1 < std::ssize(weights) && (left -= weights[index]) >= 0) ++index;
    return index;
}

Coin WHVCoinController::OfType(int type) { return {type, type * BlackboardUtils::FindValue<int64_t>("./betCredit")}; }

Coin WHVCoinController::Apply(const BaseSymbol& symbol) {
    const Value* const type = symbol.symbolInfo->customData.Find("index");
    return OfType(type ? type->To<int>() : 0);
}

Coin WHVCoinController::ApplyRandomCoin(int currentColumn) {
    const int column = std::clamp(currentColumn, 0, static_cast<int>(std::size(probabilities)) - 1);
    return OfType(coinTypes[WHVUtil::GetRandomIndexByWeight(probabilities[column])]);
}

Coin WHVCoinController::Apply3RandomCoin() { return OfType(std::array{3, 5, 10}[Random::Range(0, 3)]); }

void WHVCoinBehaviour::SetObjectText() {
    if (FindCustomData("index")) coinDatas = WHVCoinController::Apply(symbol());
    else if (!coinDatas) coinDatas = DrawCoin();
    look().text->SetText(CoinSymbolBehaviour::TextOf(std::max(coinDatas->type, -JACKPOT_TIERS)));
}

bool IsFreeSpin() { return BlackboardUtils::FindVariable<bool>("./customData/isFreeSpin").Or(false); }

DESCRIBE(WHVCoinBehaviour, TableSymbolBehaviour)

}
