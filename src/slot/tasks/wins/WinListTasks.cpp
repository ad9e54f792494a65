/*
 * Graph tasks that work on wins already found: they credit and sort lists of them, rate a win
 * against the bet, take a win apart or build one, and show it by its cells, its numbers or its pay
 * line. Each task does its work in one Perform, reading its parameters and writing the outcome to
 * other parameters, to the open spin or to the agent's blackboard. Tasks that lack what they need
 * end with Fail before they write anything. The tasks call none of the others, so the graph
 * decides their order.
 */
#include <set>

#include "blackboard/BlackboardTree.h"
#include "blackboard/ContentBlackboardUtils.h"
#include "engine/base/Log.h"
#include "engine/motion/animator/Animator.h"
#include "graph/tasks/InstantTask.h"
#include "slot/engine/content/GameTree.h"
#include "slot/engine/records/BigWin.h"
#include "slot/engine/records/CellOrder.h"
#include "slot/engine/records/SymbolWin.h"

namespace Korvane::Tasks::Actions::Contents {

namespace {

// Makes a list of wins that of the open spin, and credits its sum.
class ApplyEarnCreditFromWinList : public InstantTask {
    OBJECT(ApplyEarnCreditFromWinList)

    Parameter<List<SymbolWin>> winList;

protected:
    // Adds the sum on each run, so running it twice for the same wins credits them twice.
    void Perform() override {
        const List<SymbolWin> wins = winList;
        int64_t total = 0;
        for (const SymbolWin& win : wins) total += win.earnCredit;
        Blackboard* const spin = GameTree::OpenNode("spin");
        BlackboardUtils::SetOrCreateValue(spin, "winList", wins);
        ContentBlackboardUtils::AddEarnCredit(spin, total);
    }
};
DESCRIBE(ApplyEarnCreditFromWinList, InstantTask, FIELDS(winList))

class SortWinList : public InstantOn<Blackboard> {
    OBJECT(SortWinList)

    enum class SortType { EarnCredit, SymbolIndex };
    enum class OrderType { Ascending, Descending };

    Parameter<List<SymbolWin>> winList;
    SortType sortType = SortType::EarnCredit;
    OrderType orderType = OrderType::Ascending;
    std::string symbolIndexPriorityListName;  // a path, in place of the list
    // Overwritten by Perform when the sort is by symbol and a path is given.
    List<int> symbolIndexPriorityList;        // by symbol: the higher goes first

protected:
    void Perform() override {
        // The path is looked up anew on each run. If nothing is found there, the list becomes
        // empty, every priority is 0 and the symbol index alone decides between symbols.
        if (sortType == SortType::SymbolIndex && !symbolIndexPriorityListName.empty())
            symbolIndexPriorityList =
                BlackboardUtils::FindVariable<List<int>>(agent, symbolIndexPriorityListName).Or({});
        const List<SymbolWin> wins = winList;
        // Lists are shared by their holders, so this sorts the very list behind the parameter and
        // nothing has to be written back.
        std::sort(wins.begin(), wins.end(), [&](const SymbolWin& a, const SymbolWin& b) {
            return (sortType == SortType::EarnCredit ? CompareByEarnCredit(a, b) : CompareBySymbolIndex(a, b)) < 0;
        });
    }

private:
    // Ascending is the order of CompareTo with the two sides swapped.
    int CompareByEarnCredit(const SymbolWin& a, const SymbolWin& b) const {
        return orderType == OrderType::Descending ? a.CompareTo(b) : b.CompareTo(a);
    }
    // Priority comes first and ignores orderType, which only turns round the order of symbols with
    // equal priority. With priorities {0, 5, 9}, symbol 2 goes before symbol 1, since 9 - 5 = 4 is
    // positive for a = 1 and b = 2.
    int CompareBySymbolIndex(const SymbolWin& a, const SymbolWin& b) const {
        if (const int first = Priority(b) - Priority(a)) return first;
        // Wins of the same symbol still need an order among themselves, and it is the same for
        // both order types.
        if (a.symbolIndex == b.symbolIndex) return a.CompareTo(b);
        return orderType == OrderType::Ascending ? a.symbolIndex - b.symbolIndex : b.symbolIndex - a.symbolIndex;
    }
    int Priority(const SymbolWin& win) const {
        // A negative index becomes a huge size_t, so this one test turns away both ends; such
        // symbols get priority 0.
        const auto known = static_cast<size_t>(win.symbolIndex) < symbolIndexPriorityList.size();
        return known ? symbolIndexPriorityList[win.symbolIndex] : 0;
    }
};
ENUM_NAMES(SortWinList::SortType, EarnCredit, SymbolIndex)
ENUM_NAMES(SortWinList::OrderType, Ascending, Descending)
DESCRIBE(SortWinList, InstantTask,
         FIELDS(winList, sortType, orderType, symbolIndexPriorityListName, symbolIndexPriorityList))

// How big the win of the spin is against the bet: the place of the highest type that it reaches, or -1.
class GetBigWinType : public InstantOn<Blackboard> {
    OBJECT(GetBigWinType)

    Parameter<int64_t> betCredit;
    // These two are paths that Perform looks up from the agent, while betCredit is the amount
    // itself.
    Parameter<std::string> earnCredit = std::string("./spin/earnCredit");
    Parameter<std::string> referenceTable = std::string("./game/winTypeMultiplierInfo");
    // A copy, so that a change to this task's list does not reach the shared BIG_WINS.
    Parameter<List<std::string>> bigWinTypeList = BIG_WINS.Copy();
    Parameter<int> saveAs;

protected:
    void Perform() override {
        const auto table = BlackboardUtils::FindVariable<Dictionary<std::string, int>>(agent, referenceTable.Get());
        // Without the table the task fails and saveAs keeps its former value.
        if (!table) {
            Log::Info("[Blackboard]({}) Null variable founded in {}", agent->GetName(), referenceTable.Get());
            return Fail();
        }
        saveAs = RedoDoror::GetBigWinType(BlackboardUtils::FindValue<int64_t>(agent, earnCredit.Get()), betCredit,
                                          *table, bigWinTypeList);
    }
};
DESCRIBE(GetBigWinType, InstantTask, FIELDS(betCredit, earnCredit, referenceTable, bigWinTypeList, saveAs))

// Hands the fields of a win to variables of the graph.
class SetSymbolWin : public InstantTask {
    OBJECT(SetSymbolWin)

    Parameter<SymbolWin> symbolWin;
    Parameter<int64_t> earnCredit, multiplier;
    Parameter<int> lineIndex, symbolIndex, hitCount, wayCount, direction;
    Parameter<List<Cell>> cells;

protected:
    void Perform() override {
        const SymbolWin win = symbolWin;
        earnCredit = win.earnCredit;
        multiplier = win.multiplier;
        // The graph variable cannot be empty, so a win without a line gives 0. Lines count from 1,
        // so 0 is no real line.
        lineIndex = win.lineIndex.value_or(0);
        symbolIndex = win.symbolIndex;
        hitCount = win.hitCount;
        wayCount = win.wayCount.value_or(0);
        direction = win.direction;
        cells = win.cells;
    }
};
DESCRIBE(SetSymbolWin, InstantTask,
         FIELDS(symbolWin, earnCredit, multiplier, lineIndex, symbolIndex, hitCount, wayCount, direction, cells))

class SetSymbolWinFromCells : public InstantTask {
    OBJECT(SetSymbolWinFromCells)

    Parameter<int64_t> earnCredit, multiplier = 1;
    Parameter<int> lineIndex, symbolIndex, wayCount, direction;
    Parameter<List<Cell>> cells;
    Parameter<SymbolWin> saveAs;

protected:
    void Perform() override {
        SymbolWin win;
        win.earnCredit = earnCredit;
        win.multiplier = multiplier;
        win.lineIndex = lineIndex;
        win.symbolIndex = symbolIndex;
        // An unset parameter gives no list at all; the win then keeps the empty one it was made
        // with, so that size() below has a list to count.
        if (const List<Cell> given = cells; !given.IsNone()) win.cells = given;
        win.hitCount = static_cast<int>(win.cells.size());
        // The win gets a way count even where the parameter is 0, so a later value_or does not
        // fall back to its default.
        win.wayCount = wayCount;
        win.direction = direction;
        saveAs = win;
    }
};
DESCRIBE(SetSymbolWinFromCells, InstantTask,
         FIELDS(earnCredit, multiplier, lineIndex, symbolIndex, wayCount, direction, cells, saveAs))

// The numbers of a win sign: the win of one way, the win before its multiplier, and the win of one way with it.
class SetSymbolWinForSignboard : public InstantOn<Blackboard> {
    OBJECT(SetSymbolWinForSignboard)

    Parameter<SymbolWin> symbolWin;

protected:
    // With 1200 credits, 4 ways and a multiplier of 3, param1 is 1200 / 4 / 3 = 100, param2 is 400
    // and param3 is 300. Fractions are dropped at each division.
    void Perform() override {
        const SymbolWin win = symbolWin;
        if (win.earnCredit < 1) return Fail();
        // A way count or multiplier of 0 gives 0 on the sign rather than a division by zero.
        const auto divide = [](int64_t a, int64_t b) { return b == 0 ? 0 : a / b; };
        // A win without ways counts as one way, which leaves its credits undivided.
        const int64_t ways = win.wayCount.value_or(1);
        BlackboardUtils::SetOrCreateValue(agent, "param1", divide(divide(win.earnCredit, ways), win.multiplier));
        BlackboardUtils::SetOrCreateValue(agent, "param2", divide(win.earnCredit, win.multiplier));
        BlackboardUtils::SetOrCreateValue(agent, "param3", divide(win.earnCredit, ways));
    }
};
DESCRIBE(SetSymbolWinForSignboard, InstantTask, FIELDS(symbolWin))

// Each cell of all wins once, by column and row.
class GetHitCells : public InstantTask {
    OBJECT(GetHitCells)

    Parameter<List<SymbolWin>> winList;
    Parameter<List<Cell>> saveAs;

protected:
    void Perform() override {
        // The set does two jobs with one comparer: it drops cells that several wins share, and it
        // keeps the rest in order for the list made below.
        std::set<Cell, CellComparer> cells(MajorSortOrderCellComparer::columnMajorAscendingCellComparer);
        for (const SymbolWin& win : winList.Get()) cells.insert(win.cells.begin(), win.cells.end());
        saveAs = List(std::vector<Cell>(cells.begin(), cells.end()));
    }
};
DESCRIBE(GetHitCells, InstantTask, FIELDS(winList, saveAs))

// Switches the lamps along the pay line of a win.
class WinPayLine : public InstantTask {
    OBJECT(WinPayLine)

    Parameter<int> column, row;
    Parameter<SymbolWin> win;
    Parameter<BlackboardList> payLines;
    Parameter<List<Ref<Animator>>> payLineObjs;
    bool enable = false;

protected:
    void Perform() override {
        const SymbolWin shown = win;
        const BlackboardList lines = payLines;
        if (!shown.IsOnLine() || shown.cells.empty() || *shown.lineIndex > static_cast<int>(lines.size()))
            return Fail();
        const auto rows = lines[*shown.lineIndex - 1]->GetValue<List<int>>(BlackboardUtils::LIST_WRAPPER_KEY);
        const auto lamps = payLineObjs.Get();
        for (int reel = 0; reel < column; ++reel) lamps.at(reel + rows.at(reel) * row)->SetBool("enable", enable);
    }
};
DESCRIBE(WinPayLine, InstantTask, FIELDS(column, row, win, payLines, payLineObjs, enable))

}

}
