/*
 * Stands between the machine's win show and the win objects of the second stack. LoadPays fills
 * their paytables and lines from the game's data, which must come before wins are counted. GetWins
 * translates their results into one sorted list, and the handlers pass the show's cues back to
 * them.
 */
#include "machines/orbit/ORBWins.h"

#include "blackboard/BlackboardTree.h"

namespace ZaruDovido::Slot::ORB {  // orbit

using namespace BlackboardUtils;

namespace {

// Lines are told from 1 on, and 0 stands for the scatter win. Only x and y of each spot are kept.
SymbolWin ToSymbolWin(const Zerad::SpinWin& win, int lineNumber) {
    SymbolWin told{.earnCredit = win.earnCredit,
                   .multiplier = win.multiplier,
                   .lineIndex = lineNumber,
                   .symbolIndex = win.winningCombination->symbol->value,
                   .hitCount = win.hitCount};
    for (const Cell3& spot : win.spots) told.cells.push_back({spot.x, spot.y});
    return told;
}

}

void ORBWins::LoadPays() const {
    const auto pays = FindValue<BlackboardList>("./game/paytables/0/value");
    for (size_t symbol = 0; symbol < pays.size(); ++symbol)
        lineWins->paytable->value.at(symbol)->SetValue(pays[symbol]->GetValue<List<int64_t>>(LIST_WRAPPER_KEY));
    scatterWin->paytable->SetValue(FindValue<List<int64_t>>("./game/scatterPays"));

    List<List<int>> lines;
    for (const auto& line : FindValue<BlackboardList>("./game/payLines/0/value"))
        lines.push_back(line->GetValue<List<int>>(LIST_WRAPPER_KEY));
    lineWins->paylines->SetValue(lines);
}

List<SymbolWin> ORBWins::GetWins() const {
    auto wins = List<SymbolWin>::Empty();
    for (const auto& win : lineWins->totalWin) wins.push_back(ToSymbolWin(*win, win->lineIndex + 1));
    if (scatterWin->earnCredit > 0) wins.push_back(ToSymbolWin(scatterWin->win, 0));
    std::ranges::sort(*wins, [](const SymbolWin& a, const SymbolWin& b) { return a.CompareTo(b) < 0; });
    return wins;
}

void ORBWins::OnTotalWin(const List<SymbolWin>&) {
    lineWins->TotalWin();
    if (scatterWin->earnCredit > 0) scatterWin->TotalWin();
}

void ORBWins::OnWin(const SymbolWin& win) {
    if (!win.IsOnLine()) return scatterWin->SingleWin(0);
    for (int i = 0; i < lineWins->winCount(); ++i)
        if (lineWins->GetSingleWin(i).lineIndex + 1 == win.lineIndex) lineWins->SingleWin(i);
}

void ORBWins::OnSkipWin() {
    lineWins->SkipWin();
    scatterWin->SkipWin();
}

DESCRIBE(ORBWins, Component, FIELDS(lineWins, scatterWin))

}
