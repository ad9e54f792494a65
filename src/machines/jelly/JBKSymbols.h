#pragma once

#include "slot/machine/symbols/TableSymbolBehaviour.h"

namespace ZaruDovido::Slot::JBK {  // jelly

constexpr int FIRST_MATCH = 12, MATCH_KINDS = 4, CANDY = 16, POT = 17, BLANK = 18;  // symbols
constexpr int MATCH_COUNT = 6;  // so many of one kind side by side are a match
constexpr int MEGA = -4;        // a prize

constexpr bool IsMatchSymbol(int symbol) { return symbol >= FIRST_MATCH && symbol < FIRST_MATCH + MATCH_KINDS; }

// A prize is in units of the bet; from -1 down it is a jackpot, from the smallest.
int64_t CreditOfPrize(int prize);
int GetPrize(const BaseSymbol& symbol);
// What the jackpot of an index pays at the bet that is set. Throws std::out_of_range where there is none.
int64_t CreditOfJackpot(int jackpotIndex);

// A symbol that may carry a value. Where the server has named none it draws one, only to show something.
class JBKSymbolBehaviour : public TableSymbolBehaviour {
    OBJECT(JBKSymbolBehaviour)

    void ActiveFalseAnimator() { ShowPicture(false); }

protected:
    void OnEntry() override;

    // The value under a key, from now on: the one that is there, or else one from a table of the game.
    int Generate(const std::string& key, std::string_view table, const List<int>& weights) const;
    void ShowPrize(int prize) const;
};

class JBKMatchBehaviour : public JBKSymbolBehaviour {
    OBJECT(JBKMatchBehaviour)

    bool IsWrapped() const { return IsCached(WRAP); }
    void Wrap();
    void Hit() { Do({.picture = false, .effect = WIN}); }
    void JackpotWin() { Do({.hidesEffects = true, .picture = false, .effect = JACKPOT_WIN}); }
    void Explode() { Do({.hidesEffects = true, .picture = false, .effect = EXPLODE}); }

    void ShowWorth() override;

protected:
    void OnSkip() override { Do({.hidesEffects = true, .picture = true}); }

private:
    enum Effect { WRAP, WIN, EXPLODE, JACKPOT_WIN };
};

}
