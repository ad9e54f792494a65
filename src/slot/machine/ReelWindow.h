#pragma once

#include "engine/draw/sprite/LineRenderer.h"
#include "graph/tasks/ActionTask.h"
#include "slot/engine/records/SlotData.h"
#include "slot/engine/records/SymbolWin.h"
#include "slot/engine/reels/machine/BaseSlotMachine.h"
#include "slot/engine/reels/machine/SlotMachinePart.h"
#include "slot/engine/symbols/BaseSymbol.h"

namespace ZaruDovido::Slot {

// Builds, spins and stops the slot machine beside it, as the slot data beside it describes that. A game may have
// several: they are active in the scene, and hidden until the flow shows them.
class ReelWindow : public SlotMachinePart {
    OBJECT(ReelWindow)

    std::string variableName;       // by which the content blackboard and its "customData" know it
    int stripSet = 0, lineSet = 0;  // among the sets that the game has
    bool isBoard = false;           // each cell is a reel of its own, numbered row by row
    Ref<LineRenderer> line;         // the template of its pay lines
    // Reads "payTable", "payLines", "baseWager" and "multiplier" of the blackboard beside it, and saves "wins".
    Owned<ActionTask> countWins;

    using SlotMachinePart::machine;
    SlotData& data() const { return *Ref(Get<SlotData>()); }
    // Throws std::out_of_range outside of the window.
    BaseReel& ReelAt(Cell cell) const;
    BaseSymbol& SymbolAt(Cell cell) const;
    std::vector<Ref<BaseSymbol>> FindShown(SymbolAttribute attribute) const;

    // Shows another symbol there, at once.
    BaseSymbol& Replace(Cell cell, Shared<SymbolInfo> symbol) const;
    Shared<SymbolInfo> MakeSymbol(int symbol, std::optional<int> coinIndex = {}) const;

    void Build();
    void SetShown(bool isShown);
    // All reels but those that are held.
    void Spin(const std::function<bool(Cell)>& isHeld = {});
    // Where the reels will stop, and the deck: as the answer to a spin says, or for a board on these symbols, by reel.
    Routine SetResult(Ref<Blackboard> response);
    Routine SetSymbols(SymbolList symbols);
    // One after the other, with suspense where it is due; all at once when the player presses.
    Routine Stop();
    // Stops those that still spin, anywhere.
    Routine Halt();
    // They are credited to the open spin.
    Task<List<SymbolWin>> CountWins(int64_t multiplier);

private:
    Grid BoundsOf(int reelIndex) const;
    void ChoosePays() const;
    void BuildLines();
    void WriteSymbolData(Blackboard& entry, const List<int>& stops) const;
    Routine Expect();
    Task<bool> AwaitTurnOf(Ref<BaseReel> reel);
    Routine Settle();
};

}
