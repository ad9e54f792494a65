/*
 * Works out what lines and scatters win from the symbols that a spin output shows. A line is
 * followed cell by cell into a run, whose pay competes with that of its leading wilds, and the
 * better one becomes a new win. A scatter refills the one win that its output holds. Both then
 * hand the finished win to Count, which adds to what the output has so far, so Begin has to come
 * first.
 */
#include "slot/engines2/wins/WinningSubsets.h"

namespace RedoDoror::Zerad {

namespace {

// The symbol that shows in a cell, whose layer becomes the cell's.
const OverridenSymbolEntity& ShownAt(const SpinOutput& source, Cell3& cell) {
    if (const OverridenSymbolEntity* const symbol = source.GetBackSymbol(cell.x, cell.y, cell.z)) return *symbol;
    throw std::out_of_range(fmt::format("{} has no symbol at {}, {}", source.Path(), cell.x, cell.y));
}

// A sum to which no symbol has added leaves the win as it is.
int64_t Total(int64_t ofSymbols, const SpinOutputWinningSubset& output) {
    // Under Add, symbols without a multiplier fold to 0, which would wipe out the pay. Under
    // Multiply a 0 stays 0.
    const bool isEmptySum = ofSymbols == 0 && output.symbolMultiplierOperationMethod == OperationMethod::Add;
    return (isEmptySum ? 1 : ofSymbols) * output.multiplier;
}

// The cells of one pay line, in the order in which they are read.
struct LinePath {
    const SpinOutput& source;
    const List<int>& rows;
    bool isFromLeft;

    int Length() const { return static_cast<int>(source.visibleAreas.size()); }
    Cell3 CellAt(int step) const {
        // With five areas, step 0 from the right is area 4 and step 4 is area 0.
        const int area = isFromLeft ? step : Length() - 1 - step;
        return {source.visibleAreas[area].xMin, rows.at(area)};
    }
};

// The symbols that match from the start of a line.
struct LineRun {
    const OverridenSymbolEntity* symbol = nullptr;
    int length = 0;
    int leadingWilds = 0;
    int64_t multiplier = 1;
};

// The symbol that breaks the run adds neither to its length nor to its multiplier.
LineRun FollowLine(const LinePath& path, OperationMethod multiplierMethod) {
    LineRun run;
    for (; run.length < path.Length(); ++run.length) {
        Cell3 cell = path.CellAt(run.length);
        const OverridenSymbolEntity& symbol = ShownAt(path.source, cell);
        if (!SpinWin::IsHit(symbol, run.symbol)) break;
        // IsHit has just updated the run's symbol, so this stops counting at the first one that
        // isn't wild: wild, wild, A, wild has 2 leading wilds and a length of 4.
        if (run.symbol->IsWild()) ++run.leadingWilds;
        run.multiplier = SpinWin::OperateMultiplier(run.multiplier, symbol.GetMultiplier(), multiplierMethod);
    }
    return run;
}

}

// A line pays for its run, or for the wilds that lead it where those pay more.
class SpinOutputIndexBasedLineWinStrategy : public SpinOutputLineWinStrategy {
    OBJECT(SpinOutputIndexBasedLineWinStrategy)

    static constexpr int WILD_INDEX = 0;

    void CalcLineWin(SpinOutputLineWin& output, int lineIndex, CombinationRule combinationRule,
                     CombinationMask combinationMask, bool includeFullLineWin) const override {
        const LinePath path{*output.source, output.paylines->value.at(lineIndex),
                            combinationRule == CombinationRule::LeftToRight};
        const LineRun run = FollowLine(path, output.symbolMultiplierOperationMethod);
        // The first symbol is accepted whatever it is, so this is null only without visible areas.
        if (!run.symbol) return;

        WinningCombination& own = *output.paytable->value.at(run.symbol->GetValue());
        WinningCombination& wild = *output.paytable->value.at(WILD_INDEX);
        const int64_t ownPay = own.HasCombinationMask(combinationMask) ? own.GetPay(run.length) : 0;
        const int64_t pay = std::max(ownPay, wild.GetPay(run.leadingWilds));
        // If four of the symbol pay 20 and its two leading wilds 50, the win is 50 with 2 hits. On
        // a tie the whole run is kept.
        const int hitCount = pay > ownPay ? run.leadingWilds : run.length;
        // A full line can be found from both ends, so the caller can shut it out in one direction.
        if (pay < 1 || (hitCount == path.Length() && !includeFullLineWin)) return;

        SpinLineWin& win = *output.totalWin.emplace_back(std::make_unique<SpinLineWin>());
        win.lineIndex = lineIndex;
        win.combinationRule = combinationRule;
        win.winningCombination = pay > ownPay ? &wild : &own;
        win.hitCount = hitCount;
        win.multiplier = Total(run.multiplier, output);
        // A pay of 20 with a multiplier of 3 and 2 per line earns 120.
        win.earnCredit = win.multiplier * pay * output.betPerLine;
        // The symbol is looked up again only for the layer that this writes into the new spot.
        for (int step = 0; step < hitCount; ++step) ShownAt(path.source, win.spots.emplace_back(path.CellAt(step)));
        output.Count(win);
    }
};

// Under the rule Scatter every cell counts, else those of each reel from its top down to the first that misses.
void SpinOutputScatterWinStrategy::CalcScatterWin(SpinOutputScatterWin& output) const {
    const WinningCombination& combination = *output.paytable;
    const auto& areas = output.source->visibleAreas;
    SpinWin& win = output.win;
    win.winningCombination = output.paytable;
    win.combinationRule = combination.combinationRule;
    win.multiplier = 1;
    // Begin doesn't touch this win, so the spots of the last evaluation have to go here.
    win.spots.clear();
    for (size_t i = 0; i < areas.size(); ++i) {
        const GridArea& area = areas[win.combinationRule == CombinationRule::RightToLeft ? areas.size() - 1 - i : i];
        // A miss that breaks off ends this area only; the next one is still read from its top.
        for (Cell3 cell{area.xMin, area.yMin}; cell.y < area.yMax; ++cell.y) {
            const OverridenSymbolEntity& symbol = ShownAt(*output.source, cell);
            if (SpinWin::IsHit(symbol, *combination.symbol, combination.any)) win.spots.push_back(cell);
            else if (win.combinationRule != CombinationRule::Scatter) break;
            win.multiplier = SpinWin::OperateMultiplier(win.multiplier, symbol.GetMultiplier(),
                                                        output.symbolMultiplierOperationMethod);
        }
    }
    win.hitCount = static_cast<int>(win.spots.size());
    win.multiplier = Total(win.multiplier, output);
    // Lines use the bet per line, this the whole bet: a pay of 5, doubled, at a bet of 100 earns
    // 1000.
    win.earnCredit = combination.GetPay(win.hitCount) * win.multiplier * output.betCredit;
    // Hits too few to pay are counted as well, so the output can have spots while its credit is 0.
    output.Count(win);
}

DESCRIBE(SpinOutputLineWinStrategy, Asset)
DESCRIBE(SpinOutputIndexBasedLineWinStrategy, SpinOutputLineWinStrategy)
DESCRIBE(SpinOutputScatterWinStrategy, Asset)

}
