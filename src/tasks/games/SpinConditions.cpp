/*
 * Answers yes or no questions of a graph about the spin, its bonuses, the deck, the player's
 * credit and the agent's control. The bonus conditions look at the blackboard of the current spin
 * and succeed when a response is found. Comparisons need their variable to exist and are false
 * without it.
 */
#include "blackboard/ContentBlackboardUtils.h"
#include "core/graph/OperationUtils.h"
#include "core/host/MetaSystem.h"
#include "engine/ui/control/Control.h"
#include "slot/engine/records/ContentCustomData.h"
#include "slot/engine/records/Deck.h"
#include "state/Screens.h"
#include "tasks/MetaTask.h"

namespace Korvane::MetaTasks::ContentsConditions {

CONDITION(CheckBigWin, "{0}x{1} {2} {3}", int multiple, int64_t betCredit,
          CompareMethod compareOperator = CompareMethod::LessOrEqualTo, Text earnCredit = "./spin/earnCredit") {
    // The win is read from the agent's blackboard at the path in earnCredit, and without it the
    // answer is false whatever the operator.
    const auto earned = BlackboardUtils::FindVariable<int64_t>(self.board, earnCredit);
    // The target stands on the left and the win on the right, so the default operator asks for a
    // win of at least the target. A bet of 100 with multiple 10 and a win of 1500 compares 1000 <=
    // 1500 and succeeds.
    return earned && OperationUtils::Compare(betCredit * multiple, *earned, compareOperator);
};

CONDITION(CheckUserCredit, "{0} {1} UserCredit", At<int64_t> valueA, CompareMethod checkType) {
    // The user's credit is the right operand: LessOrEqualTo with 500 asks whether the player has
    // at least 500.
    return valueA && OperationUtils::Compare(*valueA, MetaSystem::GetUserCredit(), checkType);
};

CONDITION(CheckBonus, "Check Bonus {0}", int bonusId) {
    return ContentBlackboardUtils::GetBonusResponse(ContentBlackboard::Spin(), bonusId) != nullptr;
};

CONDITION(CheckUnusedBonus, "Check there is unused Bonus") {
    return ContentBlackboardUtils::GetNextUnusedBonusResponse(ContentBlackboard::Spin()) != nullptr;
};

CONDITION(CheckUnusedBonusWithId, "Check there is unused Bonus {0}", int bonusId) {
    return ContentBlackboardUtils::GetNextUnusedBonusResponse(ContentBlackboard::Spin(), bonusId) != nullptr;
};

CONDITION(CheckDeckSymbolMask, "CheckDeckSymbolMask({0})", SymbolAttribute symbolMask, int slotIndex, int column,
          int row) {
    // Slot data, deck and symbol must exist for the given slot, column and row, since their
    // pointers are followed at once.
    return SymbolMask::HasAttribute(ContentCustomData::GetSlotData(slotIndex)->deck->GetSymbol(column, row)->mask,
                                    symbolMask);
};

CONDITION(CheckInteractable, "Check Interactable") { return self.Need<Control>().IsInteractable(); };

}

namespace Korvane::MetaTasks::TaskCondition {

CONDITION(CheckSlotSpin, "Is Spin == {0}", bool checkValue = true) {
    const auto isSpin = BlackboardUtils::FindVariable<bool>(IsSpin.path);
    // A missing flag is false for either checkValue, so asking for false is not the plain opposite
    // of asking for true.
    return isSpin && *isSpin == checkValue;
};

}
