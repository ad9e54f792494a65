/*
 * Gives coins their type and value, from the symbol's own data or by a draw. Positive types
 * multiply the bet: type 30 at a bet of 200 is worth 6000.
 */
#include "machines/WHV/WHVCoin.h"

#include "blackboard/BlackboardUtils.h"
#include "engine/base/Random.h"
#include "slot/machine/symbols/CoinSymbolBehaviour.h"

namespace ZaruDovido::Slot::WHV {

namespace {

constexpr int coinTypes[COIN_TYPE_COUNT] = {-5, -4, -3, -2, -1, 100, 50, 30, 10, 5, 3, 2, 1};
constexpr int JACKPOT_TIERS = 5;

}

Coin WHVCoinController::OfType(int type) { return {type, type * BlackboardUtils::FindValue<int64_t>("./betCredit")}; }

Coin WHVCoinController::Apply(const BaseSymbol& symbol) {
    const Value* const type = symbol.symbolInfo->customData.Find("index");
    // A symbol without an "index" yields type 0, worth 0.
    return OfType(type ? type->To<int>() : 0);
}

Coin WHVCoinController::ApplyRandomCoin(int currentColumn) { return OfType(coinTypes[DrawCoinIndex(currentColumn)]); }

Coin WHVCoinController::Apply3RandomCoin() { return OfType(std::array{3, 5, 10}[Random::Range(0, 3)]); }

void WHVCoinBehaviour::SetObjectText() {
    // The symbol's own index overrides a coin already held. Without one, a held coin is kept, so
    // setting the text again doesn't draw again.
    if (FindCustomData("index")) coinDatas = WHVCoinController::Apply(symbol());
    else if (!coinDatas) coinDatas = DrawCoin();
    look().text->SetText(CoinSymbolBehaviour::TextOf(std::max(coinDatas->type, -JACKPOT_TIERS)));
}

bool IsFreeSpin() { return BlackboardUtils::FindVariable<bool>("./customData/isFreeSpin").Or(false); }

DESCRIBE(WHVCoinBehaviour, TableSymbolBehaviour)

}
