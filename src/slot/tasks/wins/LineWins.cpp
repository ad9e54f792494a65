#include <fmt/format.h>

#include "slot/tasks/wins/WinCalculator.h"

namespace Korvane::Tasks::Actions::Contents {

namespace {

// Wins of equal symbols, with wilds among them, from the first reel of each pay line on, and from the last one too
// where the machine pays both ways.
class CalcLineWin : public WinCalculator {
    OBJECT(CalcLineWin)

    Parameter<BlackboardList>
        payLine;  // by line: a blackboard whose "value" holds the row at which it crosses each reel
    Parameter<List<int64_t>> symbolMultipliers;
    OperationMethod MultiplierOperation = OperationMethod::Multiply;
    Parameter<bool> bidirectional;
    Parameter<bool> excludeMaxLine = false;  // a full line pays once
    Parameter<bool> checkAll = true;         // else masks tells which symbols win from right to left
    Parameter<List<bool>> masks;
    Parameter<SymbolAttribute> ignoreSymbolAttribute;

protected:
    int64_t FindWins() override {
        reels = column;
        ignored = ignoreSymbolAttribute;
        multipliers = symbolMultipliers;
        const BlackboardList lines = payLine;
        const bool bothWays = bidirectional;
        int64_t total = 0;
        for (size_t line = 0; line < lines.size(); ++line) {
            const Variable* const rows = lines[line]->GetVariable(BlackboardUtils::LIST_WRAPPER_KEY);
            if (!rows || !rows->Is<List<int>>()) throw std::runtime_error(fmt::format("pay line {} has no rows", line));
            total += Evaluate(static_cast<int>(line), rows->Get<List<int>>(), 1);
            if (bothWays) total += Evaluate(static_cast<int>(line), rows->Get<List<int>>(), -1);
        }
        return total;
    }

    // Where the line crosses a reel, and what multiplier the symbol there brings.
    virtual Cell CellAt(int reel, int lineRow) const { return {reel, lineRow}; }
    virtual int64_t MultiplierOf(const SymbolInfo& symbol) const {
        const bool adds = MultiplierOperation == OperationMethod::Add;
        if (multipliers.empty()) return adds ? 0 : 1;
        const int64_t own = multipliers.at(symbol.symbol);
        return adds && own == 1 ? 0 : own;
    }

private:
    int64_t Evaluate(int line, const List<int>& rows, int direction) {
        const SymbolInfo* lineSymbol = nullptr;
        int64_t lineMultiplier = 1;
        int hits = 0, wilds = 0;
        for (; hits < reels; ++hits) {
            const Cell cell = CellOf(rows, hits, direction);
            const SymbolInfo& symbol = *slot->deck->GetSymbol(cell.column, cell.row);
            if (int(ignored) != 0 && SymbolMask::HasAttribute(symbol, ignored)) break;
            if (!lineSymbol || Takes(*lineSymbol, symbol)) lineSymbol = &symbol;
            else if (!SymbolMask::HasWild(symbol)) break;
            lineMultiplier = Combine(lineMultiplier, MultiplierOf(symbol));
            wilds += SymbolMask::HasWild(symbol) && SymbolMask::HasWild(*lineSymbol);
        }
        if (!lineSymbol) return 0;
        int index = lineSymbol->symbol, count = hits;
        if (direction < 0 && !checkAll && !masks.Get().at(index)) return 0;
        int64_t pay = GetPay(index, count);
        // The wilds that lead the line may be worth more by themselves.
        if (const int64_t wildPay = wilds > 0 ? GetPay(0, wilds) : 0; wildPay > pay) {
            pay = wildPay;
            count = wilds;
            index = 0;
        }
        if (pay <= 0 || (count == reels && direction < 0 && excludeMaxLine)) return 0;

        SymbolWin win;
        win.symbolIndex = index;
        win.direction = direction;
        win.lineIndex = line + 1;
        win.hitCount = count;
        if (MultiplierOperation == OperationMethod::Add && lineMultiplier != 1) --lineMultiplier;
        win.multiplier = winMultiplier * lineMultiplier;
        win.earnCredit = pay * betPerLine * win.multiplier;
        win.cells->reserve(count);
        for (int position = 0; position < count; ++position) win.cells.push_back(CellOf(rows, position, direction));
        return Add(std::move(win));
    }

    Cell CellOf(const List<int>& rows, int position, int direction) const {
        const int reel = direction > 0 ? position : reels - 1 - position;
        return CellAt(reel, rows.at(reel));
    }

    // Whether the line goes on with that symbol as its own: the same, or the first other one after wilds.
    static bool Takes(const SymbolInfo& line, const SymbolInfo& symbol) {
        return !SymbolMask::HasReject(symbol) && (symbol.symbol == line.symbol || SymbolMask::HasWild(line));
    }

    int64_t Combine(int64_t a, int64_t b) const {
        return static_cast<int64_t>(
            OperationUtils::Operate(static_cast<float>(a), static_cast<float>(b), MultiplierOperation));
    }

    int reels = 0;
    SymbolAttribute ignored{};
    List<int64_t> multipliers;
};
DESCRIBE(CalcLineWin, WinCalculator,
         FIELDS(payLine, symbolMultipliers, MultiplierOperation, bidirectional, excludeMaxLine, checkAll, masks,
                ignoreSymbolAttribute))

// On a part of the grid, with the multipliers that the symbols themselves carry.
class CalcLineWin1 : public CalcLineWin {
    OBJECT(CalcLineWin1)

    Parameter<int> columnOffset;
    Parameter<int> rowOffset;

protected:
    Cell CellAt(int reel, int lineRow) const override { return {reel + columnOffset, lineRow + rowOffset}; }
    int64_t MultiplierOf(const SymbolInfo& symbol) const override {
        return MultiplierOperation == OperationMethod::Add && symbol.multiplier < 2 ? 0 : symbol.multiplier;
    }
};
DESCRIBE(CalcLineWin1, CalcLineWin, FIELDS(columnOffset, rowOffset))

// Leaves the spin and its credit alone: the graph applies the wins later.
class CalcLineWinWithoutApply : public CalcLineWin {
    OBJECT(CalcLineWinWithoutApply)

protected:
    void Store(int64_t) override { saveAs = winList; }
};
DESCRIBE(CalcLineWinWithoutApply, CalcLineWin)

}

}
