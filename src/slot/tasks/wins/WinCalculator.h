#pragma once

#include <span>

#include "slot/engine/records/SymbolWin.h"
#include "slot/tasks/SlotTask.h"

namespace Korvane::Tasks::Actions::Contents {

// Finds the wins of a stopped deck. A calculator says which places win together and what they pay; what that is worth,
// and where it goes, is the same for all.
class WinCalculator : public SlotTask {
    OBJECT(WinCalculator)

    Parameter<int> column;  // reels
    Parameter<int> row;
    Parameter<int64_t> betCredit;
    Parameter<int64_t> baseWager;       // the lines or ways that share the bet
    Parameter<int64_t> multiplier = 1;  // of every win
    Parameter<List<SymbolWin>> saveAs;

protected:
    // A cell and the symbol in play there.
    struct Place {
        Cell cell;
        const SymbolInfo* symbol;
    };
    using Places = std::span<const Place>;

    // Adds them in any order.
    virtual void FindWins() = 0;
    // The order in which they are shown.
    virtual void Sort();
    virtual bool MarksCells() const { return true; }
    // Makes them those of the open spin. All who hold them share one list.
    virtual void Store();

    void Update() override;

    Place PlaceAt(Cell cell) const { return {cell, &*slot->deck->GetSymbol(cell.column, cell.row)}; }
    int64_t GetBetPerLine() const { return baseWager == 0 ? 0 : betCredit / baseWager; }
    int64_t Price(int64_t pay, int64_t symbolMultiplier) const {
        return pay * GetBetPerLine() * symbolMultiplier * multiplier;
    }
    // The pay is in bets of a line. More can be said of the win that it returns.
    SymbolWin& Add(int symbolIndex, Places places, int64_t pay, int64_t symbolMultiplier);

    int64_t GetTotal() const;
    // Puts the wins into the node, and credits them to it.
    void StoreIn(Blackboard* node, std::string_view name) const;
    // The same by a path that may be empty, and only if there is something to credit.
    void StoreAt(const std::string& path) const;

    // Without attributes nothing is ignored.
    static bool IsIgnored(const SymbolInfo& symbol, SymbolAttribute ignored) {
        return int(ignored) != 0 && SymbolMask::HasAttribute(symbol, ignored);
    }

    List<SymbolWin> winList;
};

}
