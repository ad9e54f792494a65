#pragma once

#include "slot/machine/ReelWindow.h"

namespace ZaruDovido::Slot {

// How reels stand, with their heights and symbols, to be back after a bonus that spins them.
class ReelStanding {
public:
    explicit ReelStanding(Ref<ReelWindow> window);
    void Restore() const;

private:
    const Ref<ReelWindow> window;
    const List<int> heights;
    List<int> places;
    std::vector<std::pair<Cell, Shared<SymbolInfo>>> symbols;
};

}
