#pragma once

#include "slot/machine/symbols/TableSymbolBehaviour.h"

namespace ZaruDovido::Slot {

// A symbol that shows what it is worth. The server tells that as its "credit" or "jackpot", or by its "index" among the
// coins; one that passes by is any of these. One that "waits" shows for how many respins, and one that
// lands as a jackpot does what "Jackpot" says too.
class CoinSymbolBehaviour : public TableSymbolBehaviour {
    OBJECT(CoinSymbolBehaviour)

    std::string creditText;          // the key of a text for its credit, where that isn't just a number
    std::string spinsText;           // and for the respins that it will bring, where it says so
    std::vector<double> coinValues;  // in bets; -1 and below are the jackpots, from the smallest
    std::vector<int> weights;        // of those that pass by, where they aren't all alike

    bool paysOnBoard = false;  // what passes by outside of respins is worth nothing

    // "1.5K", or the name of a jackpot.
    static std::string TextOf(double coinValue);
    // What coins multiply: "./game/symbolCoinBaseBet" where the game has one, else the bet.
    static int64_t GetBet();

    void CountDown();
    // Its credit has changed where it lies.
    void Recount();
    void ShowWorth() override { look().text->SetText(GetShownWorth()); }

protected:
    // For one that passes by.
    virtual int DrawCoinIndex() const;
    void OnEntry() override;
    void OnStopEffect() override;

    int coinIndex = 0, waits = 0;

private:
    std::string GetShownWorth() const;
};

}
