#pragma once

#include "machines/common/LandingSymbolBehaviour.h"
#include "machines/common/PrizeCoins.h"

namespace ZaruDovido::Slot::RCS {  // cat

constexpr int WILD = 0, LAST_ORDINARY = 10, PRIZE = 11, BLANK = 13;  // symbols
enum Effect { LANDING, WINNING, WAITING };                           // their cached objects

// The type of a coin is in hundredths of the bet.
namespace RCSCoinController {
Coin OfType(int type);
Coin ApplyRandomCoin(int currentColumn);
}

// A pink coin with a value, or a gold one with a jackpot: the server's "index", or any while it passes by.
class RCSPrizeSymbolBehaviour : public LandingSymbolBehaviour {
    OBJECT(RCSPrizeSymbolBehaviour)

    Ref<SpriteRenderer> plate;
    Color pink, gold;

    Coin coinDatas;
    bool coinDimmed = false;  // it doesn't pay

    static RCSPrizeSymbolBehaviour& Of(const BaseSymbol& symbol);
    bool isGold() const { return coinDatas.type < 0; }

    void Change();
    void Expectation() { ShowAfterLanding({.picture = false, .effect = WAITING}); }
    void Hit() { Show({.picture = false, .effect = WINNING}); }
    void Still() { Show({.picture = true}); }
    void Idle() { ShowAfterLanding({.picture = true}); }
    void ShowWorth() override;
    void ForceGiveCoin();
    // Its plate fills the cell, also where rows have become flatter.
    void FitPlate() const;
    void ForceSkip();
    void CoinDimmed();

protected:
    void OnEntry() override;
    void OnStopEffect() override;
    void OnWin() override { Hit(); }

private:
    bool IsGoldCheshireInColumn() const;

    inline static int lastSoundColumn = -1;
};

}
