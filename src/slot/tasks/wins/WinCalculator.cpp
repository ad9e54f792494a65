/*
 * Runs the course that calculators share. Update empties winList, has FindWins fill it, marks the
 * cells, then sorts, stores and hands the list on in saveAs. Add turns a pay into credits as it
 * makes a win, so GetTotal is a plain sum of earnCredit, and StoreIn credits that sum to the node
 * that gets the list.
 */
#include "slot/tasks/wins/WinCalculator.h"

#include "blackboard/ContentBlackboardUtils.h"
#include "slot/engine/content/GameTree.h"

namespace Korvane::Tasks::Actions::Contents {

void WinCalculator::Update() {
    winList = List<SymbolWin>::Empty();
    FindWins();
    if (MarksCells())
        for (const SymbolWin& win : winList) slot->deck->UpdateHitMap(*win.cells);
    Sort();
    Store();
    saveAs = winList;
}

void WinCalculator::Sort() {
    std::sort(winList.begin(), winList.end(),
              [](const SymbolWin& a, const SymbolWin& b) { return a.CompareTo(b) < 0; });
}

void WinCalculator::Store() { StoreIn(GameTree::OpenNode("spin"), "winList"); }

SymbolWin& WinCalculator::Add(int symbolIndex, Places places, int64_t pay, int64_t symbolMultiplier) {
    SymbolWin win;
    win.symbolIndex = symbolIndex;
    win.hitCount = static_cast<int>(places.size());
    win.multiplier = multiplier * symbolMultiplier;
    // With a bet of 100 on 50 lines, a pay of 20 and a symbol multiplier of 3 give 20 * 2 * 3 =
    // 120, times the multiplier of every win.
    win.earnCredit = Price(pay, symbolMultiplier);
    win.cells->reserve(places.size());
    for (const Place& place : places) win.cells.push_back(place.cell);
    winList.push_back(std::move(win));
    return winList.back();
}

int64_t WinCalculator::GetTotal() const {
    int64_t total = 0;
    for (const SymbolWin& win : winList) total += win.earnCredit;
    return total;
}

void WinCalculator::StoreIn(Blackboard* node, std::string_view name) const {
    BlackboardUtils::SetOrCreateValue(node, name, winList);
    ContentBlackboardUtils::AddEarnCredit(node, GetTotal());
}

void WinCalculator::StoreAt(const std::string& path) const {
    if (GetTotal() > 0 && !path.empty()) StoreIn(GameTree::FindNode(path, agent), "winList");
}

DESCRIBE(WinCalculator, SlotTask, FIELDS(column, row, betCredit, baseWager, multiplier, saveAs))

}
