/*
 * Has a winning subset count its wins and copies the totals out, triggers its announcements, takes
 * out the figures of one win, and books credit. The wins themselves stay in the subset, so the
 * tasks that announce or extract have to name the target that was counted. SetCredit knows nothing
 * of the subsets and books just the amount it is given.
 */
#include "blackboard/ContentBlackboardUtils.h"
#include "slot/engines2/tasks/StackTask.h"
#include "slot/engines2/wins/WinningSubsets.h"

// Tasks that count the wins of a spin output, announce them, and book them.
namespace RedoDoror::Zerad {

ACTION(CalcLineWin, "", Ref<SpinOutputLineWin> target, int64_t betCredit, int64_t baseWager, Out<int64_t> earnCredit,
       Out<int> winCount, int64_t multiplier = 1, CombinationRule combinationRule = CombinationRule::LeftToRight,
       CombinationMask combinationMask = CombinationMask::Combination1, bool excludeBidFullLineWin = true) {
    // Comes first, as it gives the target the bet and the multiplier for this count; the totals
    // are read only after counting.
    target->Begin(betCredit, multiplier);
    // Has to be set before the lines are counted. A bet of 100 with a base wager of 50 makes 2 per
    // line.
    target->betPerLine = OperationUtils::Operate(betCredit, baseWager, OperationMethod::Divide);
    // The flag is turned round, since the parameter says what to leave out.
    target->CalcLineWins(combinationRule, combinationMask, !excludeBidFullLineWin);
    earnCredit = target->earnCredit;
    winCount = target->winCount();
};

ACTION(CalcScatterWin, "{0}.CalcScatterWin()", Ref<SpinOutputScatterWin> target, int64_t betCredit,
       Out<int64_t> earnCredit, Out<int> scatterCount, int64_t multiplier = 1) {
    target->Begin(betCredit, multiplier);
    target->CalcScatterWin();
    earnCredit = target->earnCredit;
    // A scatter target holds a single win, so its hit count is the whole count.
    scatterCount = target->win.hitCount;
};

ACTION(TotalWin, "{0}.TotalWin()", Ref<SpinOutputWinningSubset> target) { target->TotalWin(); };
ACTION(TotalLineWin, "{0}.TotalLineWin()", Ref<SpinOutputLineWin> target) { target->TotalLineWin(); };
ACTION(SingleWin, "{0}[{1}].SingleWin()", Ref<SpinOutputWinningSubset> target, int index) { target->SingleWin(index); };
ACTION(SkipWin, "{0}.SkipWin()", Ref<SpinOutputWinningSubset> target) { target->SkipWin(); };

// The figures of one win, for a sign. Those that it doesn't have stay as they were.
using WinFigures = Dictionary<std::string, int64_t>;
ACTION(ExtractSpinWin, "{0} = Extract({1}[{2}])", Out<WinFigures> saveAs, Ref<SpinOutputWinningSubset> target,
       int index, OperationMethod earnCreditOperation) {
    SpinWin& win = target->GetSingleWin(index);
    // Starts from the figures already saved, so that the credit can be combined over several wins:
    // with Add, 100 saved and a win of 50 make 150. The other figures are replaced.
    WinFigures figures = saveAs.Get();
    int64_t& credit = figures["earnCredit"];
    credit = OperationUtils::Operate(credit, win.earnCredit, earnCreditOperation);
    figures["multiplier"] = win.multiplier;
    figures["winningSymbol"] = win.winningCombination->symbol->value;
    figures["hitCount"] = win.hitCount;
    if (const auto* const onLine = win.Cast<SpinLineWin>()) figures["lineIndex"] = onLine->lineIndex + 1;
    if (const auto* const onWays = win.Cast<SpinWayWin>()) figures["wayCount"] = onWays->wayCount;
    saveAs = figures;
};

using EarnType = ContentBlackboard::EntityType;
ACTION(SetCredit, "{1} {2} {0}", int64_t earnCredit, EarnType earnType = EarnType::Spin,
       OperationMethod operation = OperationMethod::Add) {
    Blackboard& record = *Ref(ContentBlackboard::Get(earnType));
    // A subtraction is booked as spent credit with the same amount, not as negative earnings. Any
    // other operation books nothing.
    if (operation == OperationMethod::Add) ContentBlackboardUtils::AddEarnCredit(&record, earnCredit);
    if (operation == OperationMethod::Subtract) ContentBlackboardUtils::AddSpentCredit(&record, earnCredit);
};

}
