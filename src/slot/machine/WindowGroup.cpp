/*
 * Shows several reel windows as one and spins them together. Show and Hide swap them with the base
 * reels of the MachineFlow found above this object, and the surroundings follow. Respin turns
 * landings into symbol lists by way of MakeSymbol, then starts and stops the windows and ends once
 * all have stopped.
 */
#include "slot/machine/WindowGroup.h"

#include "slot/machine/Awaiting.h"
#include "slot/machine/MachineFlow.h"

namespace ZaruDovido::Slot {

void WindowGroup::Show() const {
    Ref(sceneObject->GetAbove<MachineFlow>())->ShowTogether(windows);
    surroundings->SetActive(true);
}

void WindowGroup::Hide() const {
    surroundings->SetActive(false);
    MachineFlow& flow = *Ref(sceneObject->GetAbove<MachineFlow>());
    flow.ShowReels(flow.baseReels);
}

void WindowGroup::Fill(int symbol) const {
    for (const auto& window : windows) {
        window->machine().Shuffle();  // or all would spin in step
        window->Fill(symbol);
    }
}

Shared<SymbolInfo> WindowGroup::MakeSymbol(const Landing& landing) const {
    const ReelWindow& board = *windows.at(landing.window);
    // Jackpots count from 0, so jackpot 0 without credit still makes a coin; only a negative one
    // without credit leaves a plain symbol.
    if (landing.credit == 0 && landing.jackpot < 0) return board.MakeSymbol(landing.symbol);
    return board.MakeCoin(landing.symbol, landing.credit, landing.jackpot);
}

Routine WindowGroup::Respin(int count, std::vector<Landing> landings, int blank,
                            std::function<bool(int, Cell)> isHeld) {
    std::vector<SymbolList> symbols;
    for (int i = 0; i < count; ++i) {
        symbols.push_back(SymbolList::Empty());
        while (symbols[i].size() < windows.at(i)->machine().reels.size())
            symbols[i].push_back(windows[i]->MakeSymbol(blank));
    }
    // Landings replace blanks by reel index, so of two on the same reel the later one wins. This
    // comes before the spins because at() may throw.
    for (const Landing& landing : landings) {
        const int reel = windows.at(landing.window)->ReelAt(landing.cell).reelIndex;
        symbols.at(landing.window)[reel] = MakeSymbol(landing);
    }

    std::vector<Routine> stops;
    for (int i = 0; i < count; ++i) {
        windows[i]->Spin([&](Cell cell) { return isHeld && isHeld(i, cell); });
        windows[i]->SetSymbols(symbols[i]);
        stops.push_back(windows[i]->Stop());
    }
    co_await AwaitAll(this, stops);
}

DESCRIBE(WindowGroup, Component, FIELDS(windows, surroundings))

}
