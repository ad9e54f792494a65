#include "slot/tasks/wins/SymbolLineCalculator.h"

namespace Korvane::Tasks::Actions::Contents {

namespace {

// Equal symbols from the start of a line on.
class CalcLineWin : public SymbolLineCalculator {
    OBJECT(CalcLineWin)

    Parameter<bool> checkAll = true;  // else masks tells which symbols win from right to left
    Parameter<List<bool>> masks;
    Parameter<SymbolAttribute> ignoreSymbolAttribute;  // ends a line
    Parameter<int> wildFactor = 1;                     // of a win with wilds, however many they are

protected:
    void FindLineWin() override {
        const auto end = std::find_if(
            line.begin(), line.end(),
            [ignored = ignoreSymbolAttribute.Get()](const Place& place) { return IsIgnored(*place.symbol, ignored); });
        const Run run = FindRun({line.begin(), end});
        if (run.count == 0 || (direction < 0 && !checkAll && !masks.Get().at(run.symbolIndex))) return;
        const Places places = Places(line).first(run.count);
        const Offer offer = GetOffer(run);
        if (offer.pay > 0) Take(offer, GetMultiplier(places) * (HasWild(places) ? wildFactor.Get() : 1));
    }

private:
    static bool HasWild(Places places) {
        return std::ranges::any_of(places, [](const Place& place) { return SymbolMask::HasWild(*place.symbol); });
    }
};
DESCRIBE(CalcLineWin, SymbolLineCalculator, FIELDS(checkAll, masks, ignoreSymbolAttribute, wildFactor))

// On a part of the grid, with the multipliers that the symbols themselves carry.
class CalcLineWin1 : public CalcLineWin {
    OBJECT(CalcLineWin1)

    Parameter<int> columnOffset;
    Parameter<int> rowOffset;

protected:
    void ReadLine(const List<int>& values) override {
        for (int reel = 0; reel < column; ++reel)
            line.push_back(PlaceAt({reel + columnOffset, values.at(reel) + rowOffset}));
    }
    int64_t MultiplierOf(const SymbolInfo& symbol) const override { return Counted(symbol.multiplier); }
};
DESCRIBE(CalcLineWin1, CalcLineWin, FIELDS(columnOffset, rowOffset))

// Leaves the spin and its credit alone: the graph applies the wins later.
class CalcLineWinWithoutApply : public CalcLineWin {
    OBJECT(CalcLineWinWithoutApply)

protected:
    void Store() override {}
};
DESCRIBE(CalcLineWinWithoutApply, CalcLineWin)

// On lines that visit any cells of the grid. The graph applies these wins too.
class CalcLineWinByCell : public LineCalculator {
    OBJECT(CalcLineWinByCell)

    Parameter<int> columnOffset;
    Parameter<int> rowOffset;
    Parameter<BlackboardList> payTable;
    Parameter<BlackboardList> payLineByCell;  // by line: the cells that it visits, numbered row by row
    OperationMethod multiplierOperation = OperationMethod::Multiply;

protected:
    void FindWins() override {
        pays.Read(payTable);
        FindWinsOn(payLineByCell);
    }
    void ReadLine(const List<int>& values) override {
        for (const int value : values) {
            const Cell cell = CellOfSpot(value, column);
            line.push_back(PlaceAt({cell.column + columnOffset, cell.row + rowOffset}));
        }
    }

    // The best of the symbols, the wilds that lead them, and the mixes.
    void FindLineWin() override {
        best = {};
        const Run run = FindRun(line);
        Try(run.symbolIndex, run.count);
        Try(0, run.wilds);
        for (const MixedLineWinInfo& mix : slot->mixedLineWinInfos) {
            size_t count = 0;
            while (count < std::min(line.size(), mix.masks.size()) && Fits(*line[count].symbol, mix.masks[count]))
                ++count;
            Try(mix.payIndex, static_cast<int>(count));
        }
        if (best.credit > 0)
            AddOnLine(best.symbolIndex, Places(line).first(best.count), best.pay, best.multiplier).direction = 0;
    }
    void Store() override {}

private:
    static bool Fits(const SymbolInfo& symbol, SymbolAttribute wanted) {
        return SymbolMask::HasAttribute(symbol, wanted) || SymbolMask::HasWild(symbol);
    }

    void Try(int symbolIndex, int count) {
        int64_t symbolMultiplier = 1;
        for (const Place& place : Places(line).first(count)) {
            const bool starts = multiplierOperation == OperationMethod::Add && symbolMultiplier == 1;
            symbolMultiplier = OperationUtils::Operate<int64_t>(starts ? 0 : symbolMultiplier, place.symbol->multiplier,
                                                                multiplierOperation);
        }
        const int64_t pay = pays.Get(symbolIndex, count), credit = Price(pay, symbolMultiplier);
        if (credit > best.credit) best = {symbolIndex, count, pay, symbolMultiplier, credit};
    }

    struct {
        int symbolIndex = 0;
        int count = 0;
        int64_t pay = 0;
        int64_t multiplier = 1;
        int64_t credit = 0;
    } best;
    PayTable pays;
};
DESCRIBE(CalcLineWinByCell, LineCalculator,
         FIELDS(columnOffset, rowOffset, payTable, payLineByCell, multiplierOperation))

}

}
