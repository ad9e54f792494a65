#pragma once

#include "slot/engine/records/HearsWins.h"
#include "slot/engines2/wins/WinningSubsets.h"

namespace ZaruDovido::Slot::ORB {  // orbit

// Stands between the wins as the second stack counts them, and as the sign, the sounds and the bar know them: what the
// channel of wins says is announced by the subset that has the win.
class ORBWins : public HearsWins<Component> {
    OBJECT(ORBWins)

    Ref<Zerad::SpinOutputLineWin> lineWins;
    Ref<Zerad::SpinOutputScatterWin> scatterWin;

    // The lines and pays of the game, as the server has sent them.
    void LoadPays() const;
    // Those of the last evaluation, the highest first.
    List<SymbolWin> GetWins() const;

protected:
    void OnTotalWin(const List<SymbolWin>&) override;
    void OnWin(const SymbolWin& win) override;
    void OnSkipWin() override;
};

}
