/*
 * Pays by how many matching symbols show, without regard to lines. ScatterCalculator has the
 * shared steps: testing a cell, making a win of the cells found, and adding its credit to the node
 * at creditPath. CalcScatterWin's Update collects through FindCells and prices with GetBet, and
 * CalcScatterSpotWin replaces just these two. CalcScatterDiscontinuousWayWin has an Update of its
 * own, which counts reels and ways instead of symbols.
 */
#include <fmt/format.h>

#include "blackboard/ContentBlackboardUtils.h"
#include "slot/engine/content/GameTree.h"
#include "slot/engine/records/SymbolWin.h"
#include "slot/tasks/SlotTask.h"

namespace Korvane::Tasks::Actions::Contents {

namespace {

// Pays for symbols with an attribute wherever they stand: one win, which may be none.
class ScatterCalculator : public SlotTask {
    OBJECT(ScatterCalculator)

    Parameter<int> column;  // reels
    Parameter<int> row;
    Parameter<int64_t> betCredit;
    Parameter<int64_t> baseWager;  // what shares the bet
    Parameter<int64_t> multiplier = 1;
    Parameter<List<int64_t>> payTable;  // for one, two, and so on
    int symbolIndex = 0;                // names the win
    SymbolAttribute symbolMask{};
    Parameter<std::string> creditPath = std::string("./spin");
    Parameter<SymbolWin> saveAs;

protected:
    const SymbolInfo& SymbolAt(Cell cell) const { return *slot->deck->GetSymbol(cell.column, cell.row); }
    bool IsScatter(Cell cell) const { return SymbolMask::HasAttribute(SymbolAt(cell), symbolMask); }

    // A win on the cells that were found.
    SymbolWin MakeWin() const {
        SymbolWin win;
        win.symbolIndex = symbolIndex;
        win.cells = List(cells);
        return win;
    }
    // With an empty creditPath no node gets the credit; the caller still stores the win.
    void Credit(const SymbolWin& win) const {
        if (const std::string path = creditPath; !path.empty())
            ContentBlackboardUtils::AddEarnCredit(GameTree::FindNode(path, agent), win.earnCredit);
    }

    // Outlives a run, so an Update has to clear it before it collects, or cells of the last run
    // would count again.
    std::vector<Cell> cells;
};
DESCRIBE(ScatterCalculator, SlotTask,
         FIELDS(column, row, betCredit, baseWager, multiplier, payTable, symbolIndex, symbolMask, creditPath, saveAs))

// By their number, times the whole bet. With a symbolCount it only tells whether there are so many.
class CalcScatterWin : public ScatterCalculator {
    OBJECT(CalcScatterWin)

    Parameter<int> columnOffset, rowOffset;
    Parameter<int> symbolCount;
    Parameter<bool> continuous;  // goes on after a reel without one

    std::string info() const override {
        return fmt::format("Calc Scatter({}) Win", TypeOf<SymbolAttribute>().Text(&symbolMask));
    }

protected:
    virtual void FindCells() {
        for (int reel = 0; reel < column; ++reel) {
            const size_t before = cells.size();
            for (int r = 0; r < row; ++r)
                if (const Cell cell{reel + columnOffset, r + rowOffset}; IsScatter(cell)) cells.push_back(cell);
            if (cells.size() == before && !continuous) return;
        }
    }
    virtual int64_t GetBet() const { return betCredit; }

    void Update() override {
        cells.clear();
        FindCells();
        const int found = static_cast<int>(cells.size());
        // A named variable chooses this branch even when it holds 0, and then any number found
        // will do. Nothing is paid here.
        if (!symbolCount.GetVariableName().empty() || symbolCount > 0) {
            // With too few, saveAs keeps what it held before.
            if (found < symbolCount) return;
            SymbolWin win = MakeWin();
            win.hitCount = found;
            saveAs = win;
            return;
        }
        const List<int64_t> pays = payTable;
        // More symbols than the table has entries pay like its last entry. With pays of 0, 0, 5
        // and four symbols found, paid is 3 and the credit is 5 times bet and multiplier, while
        // the win still lists all four cells.
        const int paid = std::min(found, static_cast<int>(pays.size()));
        const int64_t credit = paid == 0 ? 0 : pays[paid - 1] * GetBet() * multiplier;
        // Without pay, neither the node nor saveAs is touched.
        if (credit <= 0) return;
        SymbolWin win = MakeWin();
        win.hitCount = paid;
        win.earnCredit = credit;
        win.multiplier = multiplier;
        Credit(win);
        saveAs = win;
    }
};
DESCRIBE(CalcScatterWin, ScatterCalculator, FIELDS(columnOffset, rowOffset, symbolCount, continuous))

// The same where each cell has a reel of its own, times a share of the bet.
class CalcScatterSpotWin : public CalcScatterWin {
    OBJECT(CalcScatterSpotWin)

    Parameter<int> reelCount;

    std::string info() const override {
        return fmt::format("Calc Scatter ({}) Spot Win", TypeOf<SymbolAttribute>().Text(&symbolMask));
    }

protected:
    void FindCells() override {
        for (int spot = 0; spot < reelCount; ++spot) {
            // Spots count row by row: with 5 columns, spot 7 is column 2 of row 1. The number of
            // spots comes from reelCount alone; row and the offsets play no part.
            const Cell cell = CellOfSpot(spot, column);
            if (IsScatter(cell)) cells.push_back(cell);
            else if (!continuous) return;
        }
    }
    // The division drops the remainder: a bet of 250 shared by 100 gives 2. A baseWager of 0 gives
    // a bet of 0, and so no credit.
    int64_t GetBet() const override { return baseWager == 0 ? 0 : betCredit / baseWager; }
};
DESCRIBE(CalcScatterSpotWin, CalcScatterWin, FIELDS(reelCount))

// By the number of reels that show one, once for each way through them.
class CalcScatterDiscontinuousWayWin : public ScatterCalculator {
    OBJECT(CalcScatterDiscontinuousWayWin)

    Parameter<bool> includeWild;  // wilds count too, but not by themselves
    Parameter<int> minHitColumnCount;

protected:
    void Update() override {
        cells.clear();
        const bool withWilds = includeWild;
        int ways = 1, reels = 0;
        bool onlyWilds = true;
        for (int reel = 0; reel < column; ++reel) {
            const size_t before = cells.size();
            for (int r = 0; r < row; ++r) {
                // With includeWild, a symbol that is both wild and scatter counts as a wild;
                // without it, the attribute alone decides.
                const bool isWild = withWilds && SymbolMask::HasWild(SymbolAt({reel, r}));
                if (!isWild && !IsScatter({reel, r})) continue;
                cells.push_back({reel, r});
                onlyWilds = onlyWilds && isWild;
            }
            // A reel without a match neither ends the search nor brings the ways to 0.
            if (cells.size() == before) continue;
            // Two matches on reel 0, none on reel 1 and three on reel 2 make 2 * 3 = 6 ways over 2
            // reels, paid by the second entry of the table.
            ways *= static_cast<int>(cells.size() - before);
            ++reels;
        }
        SymbolWin win = MakeWin();
        // As onlyWilds starts out true, this also fails when nothing was found. Past it, reels is
        // at least 1, so reels - 1 is never negative.
        if (!onlyWilds && reels >= minHitColumnCount) {
            win.hitCount = reels;
            win.direction = 1;
            win.wayCount = ways;
            win.multiplier = multiplier;
            // Unlike in CalcScatterSpotWin, a baseWager of 0 leaves the whole bet in play here.
            const int64_t bet = betCredit / std::max<int64_t>(1, baseWager);
            win.earnCredit = payTable.Get().at(reels - 1) * ways * bet * multiplier;
        }
        // Reached without a win too: saveAs is then overwritten with the cells found, but with no
        // hits or pay filled in.
        Credit(win);
        saveAs = win;
    }
};
DESCRIBE(CalcScatterDiscontinuousWayWin, ScatterCalculator, FIELDS(includeWild, minHitColumnCount))

}

}
