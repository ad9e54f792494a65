/*
 * Turns coin types into coins and keeps one on each symbol behaviour that shows it. A type comes
 * from the symbol's data or from a draw, and is multiplied by the current bet. SetObjectText
 * settles which coin counts, stores it in coinDatas and writes its text and colour.
 */
#include "machines/gorilla/WHVCoin.h"

#include "blackboard/BlackboardUtils.h"
#include "engine/base/Random.h"
#include "slot/machine/BonusUtils.h"
#include "slot/machine/symbols/SymbolFit.h"

namespace ZaruDovido::Slot::WHV {  // gorilla

namespace {

// DrawCoinIndex gives a place in this table, not a type, so the order matters: place 5 is the coin
// of 100 bets.
constexpr int coinTypes[COIN_TYPE_COUNT] = {-5, -4, -3, -2, -1, 100, 50, 30, 10, 5, 3, 2, 1};
constexpr int EXPANSION_BONUS = 22504;

}

Coin WHVCoinController::OfType(int type) { return {type, type * BlackboardUtils::FindValue<int64_t>("./betCredit")}; }

Coin WHVCoinController::Apply(const BaseSymbol& symbol) {
    const Value* const type = symbol.symbolInfo->customData.Find("index");
    return OfType(type ? type->To<int>() : 0);
}

Coin WHVCoinController::ApplyRandomCoin(int currentColumn) { return OfType(coinTypes[DrawCoinIndex(currentColumn)]); }

Coin WHVCoinController::Apply3RandomCoin() { return OfType(std::array{3, 5, 10}[Random::Range(0, 3)]); }

void WHVCoinBehaviour::OnEntry() {
    // SetObjectText draws only when no coin is held, so an old coin would otherwise stay on.
    coinDatas.reset();
    TableSymbolBehaviour::OnEntry();
}

void WHVCoinBehaviour::ShowWorth() {
    if (!coinDatas) return;
    // Keeps the type and works out the value anew: type 3 at a bet of 200 is worth 600.
    coinDatas = WHVCoinController::OfType(coinDatas->type);
    SetObjectText();
}

void WHVCoinBehaviour::SetObjectText() {
    if (FindCustomData("index")) coinDatas = WHVCoinController::Apply(symbol());
    else if (!coinDatas) coinDatas = DrawCoin();
    const int tier = coinDatas->GetTier();
    look().text->SetText(coinDatas->GetText());
    // Tier 1 takes jackpotColors[0]. Columns 0 and 1 share fonts[0], and column 4 takes fonts[3].
    look().text->color = tier > 0 ? jackpotColors.at(tier - 1) : fonts.at(std::max(0, symbol().column - 1));
    FitSymbol(*Ref(symbol().Get<Symbol>()));
}

bool IsFreeSpin() { return BlackboardUtils::FindVariable<bool>("./customData/isFreeSpin").Or(false); }

List<int> GetExpandedColumns() {
    const Blackboard* const result = BonusUtils::GetBonusResponse(EXPANSION_BONUS);
    return result ? result->GetValue<List<int>>("expandedColumnList") : List<int>::Empty();
}

DESCRIBE(WHVCoinBehaviour, TableSymbolBehaviour, FIELDS(fonts, jackpotColors))

}
