#pragma once

#include <map>

#include "engine/draw/sprite/LineRenderer.h"
#include "engine/object/SceneEvent.h"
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

    std::string variableName;               // by which the content blackboard and its "customData" know it
    int stripSet = 0, lineSet = 0;          // among the sets that the game has
    std::vector<Ref<ReelWindow>> partners;  // that are shown and spin together with it
    bool copiesStrips = false;              // for windows that spin together on the same set
    bool isBoard = false;                   // each cell is a reel of its own, numbered row by row
    bool awaitsLast = true;                 // on a board: its last free cell, as a full one wins something
    Ref<LineRenderer> line;                 // the template of its pay lines
    // Reads "payTable", "payLines", "baseWager" and "multiplier" of the blackboard beside it, and saves "wins". None
    // where only features pay.
    Owned<ActionTask> countWins;
    SceneEvent<int> onNextColumn, onStopping;  // that is the next to stop; that has been told to
    SceneEvent<> onHurried;                    // all reels that still spin are about to stop at once

    bool isQuiet = false;  // nothing that lands is awaited, or has an effect
    int boardCount = 1;    // of a board that is several, one above the other

    using SlotMachinePart::machine;
    SlotData& data() const { return *Ref(Get<SlotData>()); }
    // Throws std::out_of_range outside of the window.
    BaseReel& ReelAt(Cell cell) const;
    BaseSymbol& SymbolAt(Cell cell) const;
    std::vector<Ref<BaseSymbol>> FindShown(SymbolAttribute attribute) const;

    // The number of the board that it belongs to, from the top.
    int BoardOf(Cell cell) const { return cell.row * boardCount / data().row; }

    // Shows another symbol there, at once.
    BaseSymbol& Replace(Cell cell, Shared<SymbolInfo> symbol) const;
    // The same in all cells of a board.
    void Fill(int symbol) const;
    // The same as Replace in the deck too, so that it wins as that one.
    BaseSymbol& Put(Cell cell, Shared<SymbolInfo> symbol) const;
    // For a great moment; it stands still again by itself.
    Routine Shake(float seconds = 0.4f);
    // What it wins with, which it shows.
    BaseSymbol& Multiply(Cell cell, int multiplier) const;
    // Where the open spin will stop, before its result is set. It lasts for that spin.
    void PutOnStrip(Cell cell, Shared<SymbolInfo> symbol) const;
    // A deck that no spin has brought, by column and row; and all cells as the deck has them.
    void SetDeck(const List<SymbolList>& columns) const;
    void ShowDeck() const;
    Shared<SymbolInfo> MakeSymbol(int symbol, std::optional<int> coinIndex = {}) const;
    // One that is worth a credit, and perhaps is the jackpot of that index.
    Shared<SymbolInfo> MakeCoin(int symbol, int64_t credit, int jackpot = -1) const;

    void Build();
    // Has a reel of the open spin awaited by what only a feature knows, with a suspense that sounds like that.
    void Await(int reelIndex, std::string suspense);
    std::string GetSuspenseOf(const BaseReel& reel) const;
    // Whole reels of another height, which show their strips.
    void Resize(int rows);
    // Of each reel, in the rows of the grid, which they all end with. The symbols that stay visible do so. Each answer
    // that has "rowCountPerReel" sets them for its spin.
    void SetHeights(const List<int>& heights);
    // One of each reel: in so many ways can a symbol pay.
    int CountWays() const;
    void SetShown(bool isShown);
    // One that has been shown and is hidden again has as many rows as at first, and each symbol gives back the effects
    // that it holds.
    void Tidy();
    // All reels but those that are held.
    virtual void Spin(const std::function<bool(Cell)>& isHeld = {});
    // Where the reels will stop, and the deck: as the answer to a spin says, or for a board on these symbols, by reel.
    void SetResult(Ref<Blackboard> response);
    // Those take any places of the strips, unless some are named.
    void SetSymbols(const SymbolList& symbols, List<int> places = List<int>::Empty());
    // One after the other, with suspense where it is due; all at once when the player presses. The cells of a board
    // that are expected come last. Nothing where a feature has stopped them.
    virtual Routine Stop();
    // Stops those that still spin, anywhere.
    Routine Halt();
    // They are credited to the open spin.
    Task<List<SymbolWin>> CountWins(int64_t multiplier);

private:
    Grid BoundsOf(int reelIndex) const;
    void ShowTallSymbolsWhole() const;
    void FitToCells() const;
    void ChoosePays() const;
    void BuildLines();
    void WriteSymbolData(Blackboard& entry, const List<int>& stops) const;
    void SetCells(const List<int>& stops);
    void Expect();
    Routine Settle();

    std::map<int, std::string> suspenses;  // by reel, of those that a feature awaits
    int rowsBuilt = 0;
    bool isUsed = false;  // since it was tidied
    bool isShaking = false;
};

}
