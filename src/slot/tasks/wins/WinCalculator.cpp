#include "slot/tasks/wins/WinCalculator.h"

#include <fmt/format.h>

#include "blackboard/ContentBlackboardUtils.h"
#include "slot/tasks/content/ContentNode.h"

namespace Korvane::Tasks::Actions::Contents {

void WinCalculator::OnExecute() {
    slot = ContentCustomData::GetSlotData(slotIndex);
    if (!slot) throw std::runtime_error(fmt::format("there is no slot {}", slotIndex.Get()));
    winList = List<SymbolWin>::Empty();
    betPerLine = GetBetPerLine();
    winMultiplier = multiplier;
    pays.clear();
    const BlackboardList table = payTable;
    for (const Blackboard* symbol : table) {
        const Variable* const value = symbol ? symbol->GetVariable(BlackboardUtils::LIST_WRAPPER_KEY) : nullptr;
        pays.push_back(value && value->Is<List<int64_t>>() ? &value->Get<List<int64_t>>() : nullptr);
    }
    const int64_t earned = FindWins();
    std::sort(winList.begin(), winList.end(),
              [](const SymbolWin& a, const SymbolWin& b) { return a.CompareTo(b) < 0; });
    Store(earned);
    EndAction();
}

void WinCalculator::Store(int64_t earnCredit) {
    Blackboard* const spin = OpenNode("spin");
    BlackboardUtils::SetOrCreateValue(spin, "winList", winList);
    ContentBlackboardUtils::AddEarnCredit(spin, earnCredit);
    saveAs = winList;
}

int64_t WinCalculator::GetPay(int symbolIndex, int count) const {
    const bool known = symbolIndex >= 0 && symbolIndex < static_cast<int>(pays.size()) && pays[symbolIndex];
    if (known && count > 0 && count <= static_cast<int>(pays[symbolIndex]->size()))
        return (*pays[symbolIndex])[count - 1];
    throw std::out_of_range(fmt::format("FindEarnCreditException: gameTitle({0}), symbolIndex({1}), hitCount({2})",
                                        BlackboardUtils::FindVariable<std::string>("./game/gameTitle").Or(""),
                                        symbolIndex, count));
}

int64_t WinCalculator::Add(SymbolWin win) {
    const int64_t earned = win.earnCredit;
    slot->deck->UpdateHitMap({&win.cells[0], win.cells.size()});
    winList.push_back(std::move(win));
    return earned;
}

DESCRIBE(WinCalculator, ActionTask, FIELDS(slotIndex, column, row, betCredit, baseWager, payTable, multiplier, saveAs))

}
