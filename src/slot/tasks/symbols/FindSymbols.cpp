/*
 * Collects cells by a test on their symbols. SymbolSearch walks the reels, asks the derived class
 * through Takes whether a symbol matches, and through IsContinuous whether a reel without a match
 * ends the walk. The derived Update then stores the cells as a win, as a list or as their number.
 * FindStackSymbols stands apart: it groups equal neighbours on a reel and keeps the groups that
 * the deck's hitMap marks.
 */
#include <fmt/format.h>

#include "slot/engine/records/SymbolWin.h"
#include "slot/tasks/SlotTask.h"

// Tasks that look for symbols in what the deck shows, reel by reel and from the top downwards.
namespace Korvane::Tasks::Actions::Contents {

namespace {

class SymbolSearch : public SlotTask {
    OBJECT(SymbolSearch)

    Parameter<int> column, row;  // how many reels, and rows of each

protected:
    virtual bool Takes(const SymbolInfo& symbol) const = 0;
    // Whether a reel without one ends it.
    virtual bool IsContinuous() const { return false; }

    const SymbolInfo& SymbolAt(int reel, int at) const { return *slot->deck->GetSymbol(reel, at); }
    // endReel itself is left out, and an empty range gives an empty list. The cells come out by
    // reel, then by row.
    List<Cell> Find(int beginReel, int endReel) const {
        List<Cell> found = List<Cell>::Empty();
        for (int reel = beginReel; reel < endReel; ++reel) {
            const size_t before = found.size();
            for (int at = 0; at < row; ++at)
                if (Takes(SymbolAt(reel, at))) found.push_back({reel, at});
            // An unchanged size means that this reel added nothing. With matches on reels 0, 1 and
            // 3, a continuous search keeps those of 0 and 1.
            if (IsContinuous() && found.size() == before) break;
        }
        return found;
    }
    // Fills in the cells alone; the symbol, the credit and the rest stay as SymbolWin sets them.
    // Without a match the win has no cells.
    SymbolWin FindWin() const {
        SymbolWin win;
        win.cells = Find(0, column);
        return win;
    }
};
DESCRIBE(SymbolSearch, SlotTask, FIELDS(column, row))

class ScatterSearch : public SymbolSearch {
    OBJECT(ScatterSearch)

    SymbolAttribute symbolMask{};
    bool ignoreOverlay = false;

protected:
    std::string MaskText() const { return TypeOf<SymbolAttribute>().Text(&symbolMask); }
    bool Takes(const SymbolInfo& symbol) const override {
        // With ignoreOverlay set, a symbol that has an overlay is left out, even when it has the
        // attribute.
        return SymbolMask::HasAttribute(symbol, symbolMask) && !(ignoreOverlay && SymbolMask::HasOverlay(symbol));
    }
};
DESCRIBE(ScatterSearch, SymbolSearch, FIELDS(symbolMask, ignoreOverlay))

class FindScatterSymbol : public ScatterSearch {
    OBJECT(FindScatterSymbol)

    Parameter<SymbolWin> saveAs;

    std::string info() const override { return fmt::format("Find Scatter({0})", MaskText()); }

protected:
    void Update() override { saveAs = FindWin(); }
};
DESCRIBE(FindScatterSymbol, ScatterSearch, FIELDS(saveAs))

// Those on neighbouring reels from the first one on.
class FindContinuousScatterSymbol : public FindScatterSymbol {
    OBJECT(FindContinuousScatterSymbol)

    std::string info() const override { return fmt::format("Find Continuous Scatter({0})", MaskText()); }

protected:
    // The inherited Update comes here by way of Find, so a first reel without a match already
    // gives a win without cells.
    bool IsContinuous() const override { return true; }
};
DESCRIBE(FindContinuousScatterSymbol, FindScatterSymbol)

// The column is the one reel to look at.
class FindScatterSymbolAtReel : public ScatterSearch {
    OBJECT(FindScatterSymbolAtReel)

    Parameter<List<Cell>> saveAs;

    std::string info() const override {
        return fmt::format("Find Scatter({0}) at Reel({1})", MaskText(), column.Text());
    }

protected:
    // The column is a reel here, not a number of reels: 2 searches from 2 up to 3, thus reel 2
    // alone.
    void Update() override { saveAs = Find(column, column + 1); }
};
DESCRIBE(FindScatterSymbolAtReel, ScatterSearch, FIELDS(saveAs))

class FindSymbol : public SymbolSearch {
    OBJECT(FindSymbol)

    Parameter<int> symbolIndex;
    Parameter<int> symbolCount;  // kept in content, not needed
    Parameter<SymbolWin> saveAs;

    std::string info() const override { return fmt::format("Find Symbol({0})", symbolIndex.Text()); }

protected:
    bool Takes(const SymbolInfo& symbol) const override { return symbol.symbol == symbolIndex; }
    void Update() override { saveAs = FindWin(); }
};
DESCRIBE(FindSymbol, SymbolSearch, FIELDS(symbolIndex, symbolCount, saveAs))

class GetSymbolCount : public SymbolSearch {
    OBJECT(GetSymbolCount)

    Parameter<int> symbolIndex;
    Parameter<int> saveAs;

    std::string info() const override { return fmt::format("[Legacy]Get Symbol Count({0})", symbolIndex.Text()); }

protected:
    bool Takes(const SymbolInfo& symbol) const override { return symbol.symbol == symbolIndex; }
    void Update() override { saveAs = static_cast<int>(Find(0, column).size()); }
};
DESCRIBE(GetSymbolCount, SymbolSearch, FIELDS(symbolIndex, saveAs))

// Equal symbols one above the other, of which at least one is part of a win.
class FindStackSymbols : public SlotTask {
    OBJECT(FindStackSymbols)

    Parameter<int> column, row;
    bool ignoreOveray = true;                  // kept in content, not needed
    Parameter<List<Cell>> saveAsStackSymbols;  // the lowest cell of each
    Parameter<List<int>> saveAsStackSymbolCounts;

protected:
    void Update() override {
        List<Cell> stacks = List<Cell>::Empty();
        List<int> counts = List<int>::Empty();
        for (int reel = 0; reel < column; ++reel) {
            // The end of one group is the beginning of the next: a reel that shows 4 4 7 7 7 gives
            // the groups 0 to 2 and 2 to 5. A symbol equals itself, so end moves on by at least
            // one each time and the loop comes to its end.
            for (int begin = 0, end = 0; begin < row; begin = end) {
                while (end < row && SymbolAt(reel, end) == SymbolAt(reel, begin)) ++end;
                if (end - begin < 2 || !IsHit(reel, begin, end)) continue;
                // As end lies one past the group, the group 2 to 5 on reel 1 is stored as cell {1,
                // 4} with the count 3. Both lists grow together, so the same position in each
                // means the same stack.
                stacks.push_back({reel, end - 1});
                counts.push_back(end - begin);
            }
        }
        // Stored even when empty, so that no stacks of an earlier run remain.
        saveAsStackSymbols = stacks;
        saveAsStackSymbolCounts = counts;
    }

private:
    int SymbolAt(int reel, int at) const { return slot->deck->GetSymbol(reel, at)->symbol; }
    bool IsHit(int reel, int begin, int end) const {
        // The flags of the reel must reach as far as end, because begin and end serve as offsets
        // into them.
        const auto hits = slot->deck->hitMap.at(reel).begin();
        return std::find(hits + begin, hits + end, true) != hits + end;
    }
};
DESCRIBE(FindStackSymbols, SlotTask, FIELDS(column, row, ignoreOveray, saveAsStackSymbols, saveAsStackSymbolCounts))

}

}
