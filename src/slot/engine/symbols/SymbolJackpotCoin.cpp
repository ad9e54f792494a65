/*
 * Decides which coin a symbol is and shows its worth or its jackpot picture. Change draws an index
 * at random for a coin whose record has no data yet; Apply reads it back, has the subclass turn
 * the bet into a credit, and shows the text, the picture or neither. Both first take over the
 * symbol's record, since coinIndex reads from the one last seen.
 */
#include "slot/engine/symbols/SymbolJackpotCoin.h"

#include "blackboard/BlackboardUtils.h"
#include "blackboard/ContentBlackboard.h"
#include "core/text/FormatUtility.h"
#include "slot/engine/records/Credits.h"
#include "slot/engine/records/SymbolMask.h"

namespace RedoDoror {

namespace {

constexpr std::string_view SYMBOL_COIN_BASE_BET_PATH = "./game/symbolCoinBaseBet", BET_CREDIT = "betCredit",
                           INDEX = "index";

}

int SymbolJackpotCoinBase::coinIndex() const {
    const Value* const index = symbolInfo ? symbolInfo->customData.Find(INDEX) : nullptr;
    return index ? index->To<int>() : ownIndex;
}

void SymbolJackpotCoinBase::SetCoinIndex(int index) {
    // An index left in the record would win over ownIndex in coinIndex. Whatever else the custom
    // data held goes too.
    if (symbolInfo) symbolInfo->customData = {};
    ownIndex = index;
}

void SymbolJackpotCoinBase::Change(Ref<Symbol> symbol) {
    symbolInfo = symbol->symbolInfo;
    // A symbol that isn't a coin loses its data and gets -1. A coin that has data keeps it, so
    // repeated calls don't draw again.
    if (!SymbolMask::HasAttribute(*symbolInfo, symbolMask)) SetCoinIndex(-1);
    else if (symbolInfo->customData.IsNone())
        symbolInfo->customData = {{std::string(INDEX), randomGenerator->TakeOne()}};
}

void SymbolJackpotCoinBase::UpdateCoin(Ref<Symbol>) {
    Blackboard* const content = ContentBlackboard::Get();
    // Looked up until found, then kept. The second name is tried only where the first gives
    // nothing, and one of them must exist.
    if (!bet) bet = BlackboardUtils::FindVariable<int64_t>(content, SYMBOL_COIN_BASE_BET_PATH);
    if (!bet) bet = BlackboardUtils::FindVariable<int64_t>(content, BET_CREDIT);
    credit = GetCoinValue(*bet);
}

void SymbolJackpotCoinBase::Apply(Ref<Symbol> symbol) {
    symbolInfo = symbol->symbolInfo;
    const int index = coinIndex();
    if (index == -1 || !symbol->isPivot()) return Show(false, false);
    // Runs for jackpots as well, so coinValues needs entries for their indexes too, or at()
    // throws.
    UpdateCoin(symbol);
    // With jackpotIndex 5, coin 4 shows its credit and coin 5 by default sprite 5 - 5 = 0. Without
    // a jackpotImage, coin 5 shows its credit.
    const bool isJackpot = jackpotImage && index >= jackpotIndex;
    if (isJackpot) jackpotImage->sprite = jackpotSprites.at(GetJackpotSpriteIndex());
    else SetText();
    Show(!isJackpot, isJackpot);
}

void SymbolJackpotCoinBase::SetText() { coinText->SetText(FormatUtility::SimpleNumberFormat(credit)); }

void SymbolJackpotCoinBase::Show(bool text, bool jackpot) const {
    coinText->sceneObject->SetActive(text);
    if (jackpotImage) jackpotImage->sceneObject->SetActive(jackpot);
}

int64_t SymbolJackpotCoinDouble::GetCoinValue(int64_t bet) const {
    return MultiplyCredit(bet, coinValues.at(coinIndex()));
}

int64_t MultipleSymbolJackpotCoinDouble::GetCoinValue(int64_t bet) const {
    return MultiplyCredit(bet, coinValues.at(coinValuesIndex).coinValues.at(coinIndex()));
}

DESCRIBE(SymbolJackpotCoinBase, Component,
         FIELDS(symbolMask, coinText, jackpotImage, jackpotSprites, jackpotIndex, randomGenerator),
         OPERATIONS(Clear, Change, Apply, UpdateCoin, SetText))
DESCRIBE(SymbolJackpotCoin, SymbolJackpotCoinBase, FIELDS(coinValues))
DESCRIBE(SymbolJackpotCoinDouble, SymbolJackpotCoinBase, FIELDS(coinValues))
DESCRIBE(MultipleSymbolJackpotCoinDouble, SymbolJackpotCoinBase, FIELDS(coinValues, coinValuesIndex))
DESCRIBE_RECORD(CoinValueDoubleInfo, FIELDS(coinValues))

}
