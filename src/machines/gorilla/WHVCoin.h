#pragma once

#include "machines/common/PrizeCoins.h"
#include "slot/machine/symbols/TableSymbolBehaviour.h"

namespace ZaruDovido::Slot::WHV {  // gorilla

constexpr int PRIZE = 10;  // the symbol

// The type of a coin is in bets.
namespace WHVCoinController {
Coin OfType(int type);
// The server's coin of a symbol, and any for one that only passes by.
Coin Apply(const BaseSymbol& symbol);
Coin ApplyRandomCoin(int currentColumn);
Coin Apply3RandomCoin();
}

// A symbol that has a coin.
class WHVCoinBehaviour : public TableSymbolBehaviour {
    OBJECT(WHVCoinBehaviour)

    std::vector<Color> fonts;          // of values, by the reel from the second on
    std::vector<Color> jackpotColors;  // of their names, by the tier
    std::optional<Coin> coinDatas;

    void ShowWorth() override;

protected:
    void OnEntry() override;
    virtual Coin DrawCoin() const = 0;
    // Shows the server's coin, else the one that it has, else a new one. Its effects take the text over.
    void SetObjectText();
};

bool IsFreeSpin();
// The reels that a gold gorilla fills in the open spin.
List<int> GetExpandedColumns();

}
