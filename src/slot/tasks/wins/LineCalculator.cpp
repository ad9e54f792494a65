/*
 * Turns pay lines into the places that they cross and hands these to the derived FindLineWin,
 * through the shared line, lineNumber and direction. AddOnLine copies the last two to a win, so it
 * belongs inside FindLineWin.
 */
#include "slot/tasks/wins/LineCalculator.h"

#include <fmt/format.h>

namespace Korvane::Tasks::Actions::Contents {

void LineCalculator::FindWinsOn(const BlackboardList& payLines) {
    const bool bothWays = bidirectional;
    lineNumber = 0;
    for (const Blackboard* wanted : payLines) {
        ++lineNumber;
        const Variable* const values = wanted ? wanted->GetVariable(BlackboardUtils::LIST_WRAPPER_KEY) : nullptr;
        // One line without a list of numbers ends the whole search, not just that line.
        if (!values || !values->Is<List<int>>())
            throw std::runtime_error(fmt::format("pay line {} has no value", lineNumber));
        line.clear();
        ReadLine(values->Get<List<int>>());
        direction = 1;
        FindLineWin();
        if (!bothWays) continue;
        // The same places are turned round, so FindLineWin can count from the front in both
        // directions.
        std::reverse(line.begin(), line.end());
        direction = -1;
        FindLineWin();
    }
}

void LineCalculator::ReadLine(const List<int>& values) {
    for (int reel = 0; reel < column; ++reel) line.push_back(PlaceAt({reel, values.at(reel)}));
}

SymbolWin& LineCalculator::AddOnLine(int symbolIndex, Places places, int64_t pay, int64_t symbolMultiplier) {
    SymbolWin& win = Add(symbolIndex, places, pay, symbolMultiplier);
    win.lineIndex = lineNumber;
    win.direction = direction;
    return win;
}

LineCalculator::Run LineCalculator::FindRun(Places places) {
    Run run;
    bool allWild = true;
    for (const auto& [cell, symbol] : places) {
        // The first other symbol after wilds gives the run its own.
        if (!StandsFor(*symbol, allWild ? symbol->symbol : run.symbolIndex)) break;
        // While only wilds have come, the run takes the symbol of the latest one: wild, wild, 5,
        // wild, 7 gives symbol 5, a count of 4 and 2 leading wilds.
        if (allWild) run.symbolIndex = symbol->symbol;
        allWild = allWild && SymbolMask::HasWild(*symbol);
        ++run.count;
        run.wilds += allWild;
    }
    return run;
}

DESCRIBE(LineCalculator, WinCalculator, FIELDS(payLine, bidirectional, excludeMaxLine))

}
