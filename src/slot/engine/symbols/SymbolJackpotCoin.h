#pragma once

#include "core/random/WeightRandomGenerator.h"
#include "engine/draw/sprite/SpriteRenderer.h"
#include "engine/draw/text/SceneText.h"
#include "graph/VariableOf.h"
#include "slot/engine/symbols/Symbol.h"

namespace RedoDoror {

enum class CoinType { None, Coin, Jackpot };
ENUM_NAMES(CoinType, None, Coin, Jackpot)

// Shows what a coin symbol is worth at the current bet, or the picture of its jackpot. Content binds its operations to
// the events of the symbol.
//
// Which coin it is stands in the custom data of the symbol's record, so that it stays the same on its way over the
// reel.
class SymbolJackpotCoinBase : public Component {
    OBJECT(SymbolJackpotCoinBase)

    SymbolAttribute symbolMask = SymbolAttribute::Scatter2;  // of the symbols that are coins
    Ref<SceneText> coinText;
    Ref<SpriteRenderer> jackpotImage;  // or none
    std::vector<Ref<Picture>> jackpotSprites;
    int jackpotIndex = 0;  // the first coin that is a jackpot
    Ref<WeightRandomGeneratorBase> randomGenerator;

    // -1 for none.
    int coinIndex() const;
    void SetCoinIndex(int index);
    int64_t coinCredit() const { return credit; }
    void SetCoinCredit(int64_t value) { credit = value; }
    const std::string& coinTextString() const { return coinText->GetText(); }

    void Clear(Ref<Symbol>) { Show(false, false); }
    void Change(Ref<Symbol> symbol);
    void Apply(Ref<Symbol> symbol);
    void UpdateCoin(Ref<Symbol>);
    // Shows the credit.
    void SetText();

protected:
    SymbolJackpotCoinBase() = default;

    virtual int64_t GetCoinValue(int64_t bet) const = 0;
    virtual int GetJackpotSpriteIndex() const { return coinIndex() - jackpotIndex; }
    void Show(bool text, bool jackpot) const;

    VariableOf<int64_t> bet;
    Shared<SymbolInfo> symbolInfo;  // the record last seen

private:
    int ownIndex = -1;  // where the record has none
    int64_t credit = 0;
};

class SymbolJackpotCoin : public SymbolJackpotCoinBase {
    OBJECT(SymbolJackpotCoin)

    std::vector<int> coinValues;  // in bets

protected:
    int64_t GetCoinValue(int64_t bet) const override { return bet * coinValues.at(coinIndex()); }
};

class SymbolJackpotCoinDouble : public SymbolJackpotCoinBase {
    OBJECT(SymbolJackpotCoinDouble)

    std::vector<double> coinValues;

protected:
    int64_t GetCoinValue(int64_t bet) const override;
};

struct CoinValueDoubleInfo {
    RECORD(CoinValueDoubleInfo)
    std::vector<double> coinValues;
};

// Has several sets of values, and uses one of them at a time.
class MultipleSymbolJackpotCoinDouble : public SymbolJackpotCoinBase {
    OBJECT(MultipleSymbolJackpotCoinDouble)

    std::vector<CoinValueDoubleInfo> coinValues;
    int coinValuesIndex = 0;

protected:
    int64_t GetCoinValue(int64_t bet) const override;
};

}
