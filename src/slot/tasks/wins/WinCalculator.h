#pragma once

#include "blackboard/BlackboardTree.h"
#include "core/graph/OperationUtils.h"
#include "graph/runtime/tasks/ActionTask.h"
#include "slot/engine/records/ContentCustomData.h"
#include "slot/engine/records/SymbolWin.h"

namespace Korvane::Tasks::Actions::Contents {

// The frame of the tasks that find the wins of a stopped deck. They mark the winning cells, keep the wins as those of
// the open spin, and credit them to it.
class WinCalculator : public ActionOn<Blackboard> {
    OBJECT(WinCalculator)

    Parameter<int> slotIndex;
    Parameter<int> column;  // reels
    Parameter<int> row;
    Parameter<int64_t> betCredit;
    Parameter<int64_t> baseWager;  // the lines or ways that share the bet
    // By symbol index: a blackboard whose "value" holds the pays for one symbol, two, and so on. The first is the
    // wild's.
    Parameter<BlackboardList> payTable;
    Parameter<int64_t> multiplier;
    Parameter<List<SymbolWin>> saveAs;

protected:
    // Finds the wins, in any order, and returns their sum.
    virtual int64_t FindWins() = 0;

    void OnExecute() override;
    // The sorted wins, for the spin and the graph: all hold the same list.
    virtual void Store(int64_t earnCredit);

    int64_t GetBetPerLine() const { return baseWager == 0 ? 0 : betCredit / baseWager; }
    int64_t GetPay(int symbolIndex, int count) const;
    // Takes the win into the list and marks its cells. Returns what it earns.
    int64_t Add(SymbolWin win);

    List<SymbolWin> winList;
    Ref<SlotData> slot;

    // The inputs, read once for each run.
    std::vector<const List<int64_t>*> pays;
    int64_t betPerLine = 0;
    int64_t winMultiplier = 1;
};

}
