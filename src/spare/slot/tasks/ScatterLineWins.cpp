#include <fmt/format.h>

#include "slot/engine/content/GameTree.h"
#include "slot/tasks/wins/LineCalculator.h"

namespace Korvane::Tasks::Actions::Contents {

namespace {

// Pays for neighbours on a line that have an attribute, whatever symbols they are.
class ScatterLineCalculator : public LineCalculator {
    OBJECT(ScatterLineCalculator)

    Parameter<List<int64_t>> payTable;  // for one, two, and so on; may be none
    Parameter<SymbolAttribute> symbolMask;
    Parameter<int> symbolIndex;

protected:
    bool MarksCells() const override { return false; }

    // How many there are from a place of the line on.
    int CountFrom(size_t begin) const {
        const SymbolAttribute wanted = symbolMask;
        size_t end = begin;
        while (end < line.size() && SymbolMask::HasAttribute(*line[end].symbol, wanted)) ++end;
        return static_cast<int>(end - begin);
    }
    int64_t GetPay(int count) const {
        const List<int64_t> pays = payTable;
        return pays.empty() ? 0 : pays.at(count - 1);
    }
};
DESCRIBE(ScatterLineCalculator, LineCalculator, FIELDS(payTable, symbolMask, symbolIndex))

// Those that start a line win free spins, and maybe credit.
class CalcScatterLineWin : public ScatterLineCalculator {
    OBJECT(CalcScatterLineWin)

    Parameter<List<int>> freeSpinCounts;  // for one, two, and so on
    Parameter<int> saveAsTotalFreeSpinCount;

    std::string info() const override { return fmt::format("Calc ScatterLine({}) Win", symbolMask.Text()); }

protected:
    void FindWins() override {
        freeSpins = 0;
        ScatterLineCalculator::FindWins();
    }
    void FindLineWin() override {
        const int count = CountFrom(0);
        if (count == 0 || IsExcluded(count)) return;
        const int spins = freeSpinCounts.Get().at(count - 1);
        if (spins <= 0) return;
        freeSpins += spins;
        AddOnLine(line[count - 1].symbol->symbol, Places(line).first(count), GetPay(count), 1);
    }
    // Beside the wins of the symbols.
    void Store() override {
        if (GetTotal() > 0) StoreIn(GameTree::OpenNode("spin"), "scatterWinList");
        saveAsTotalFreeSpinCount = freeSpins;
    }

private:
    int freeSpins = 0;
};
DESCRIBE(CalcScatterLineWin, ScatterLineCalculator, FIELDS(freeSpinCounts, saveAsTotalFreeSpinCount))

// The most of them side by side, anywhere on a line.
class CalcScatterAdjacentLineWin : public ScatterLineCalculator {
    OBJECT(CalcScatterAdjacentLineWin)

    Parameter<int> symbolCount;  // so many at least
    Parameter<std::string> creditPath = std::string("./spin");

protected:
    void FindLineWin() override {
        int most = 0;
        size_t first = 0;
        for (size_t begin = 0; begin < line.size(); ++begin) {
            const int count = CountFrom(begin);
            if (count <= most) continue;
            most = count;
            first = begin;
        }
        if (most > 0 && most >= symbolCount)
            AddOnLine(symbolIndex, Places(line).subspan(first, most), GetPay(most), 1).direction = 0;
    }
    void Store() override { StoreAt(creditPath); }
};
DESCRIBE(CalcScatterAdjacentLineWin, ScatterLineCalculator, FIELDS(symbolCount, creditPath))

}

}
