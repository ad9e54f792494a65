/*
 * Finds and removes entries in a list kept under one key of the main blackboard. GetPendingAction
 * hands out an index that RemovePendingAction takes back; use it before the list changes, because
 * a removal shifts the later entries down.
 */
#include "tasks/MetaTask.h"

#include "wire/enums/Notice.h"

// Actions of links and messages that wait to be carried out.
namespace Korvane::MetaTasks {

namespace {

constexpr std::string_view PENDING_ACTION = "pendingAction";

BlackboardList GetPendingActions() {
    return BlackboardUtils::GetOrCreateBlackboardList(MainBlackboard::Get(), PENDING_ACTION);
}

// -1 where there is none of that type.
int FindPendingAction(ActionType type) {
    const BlackboardList actions = GetPendingActions();
    // The first match wins, and an entry without a type is passed over.
    for (int i = 0; i < std::ssize(actions); ++i)
        if (const auto found = BlackboardUtils::FindVariable<ActionType>(actions[i], "action/type");
            found && *found == type)
            return i;
    return -1;
}

}

ACTION(GetPendingAction, "{0} = Get PendingAction {1}", Out<Board> saveAs, ActionType actionType,
       Out<int> currentPendingActionIndex) {
    const int index = FindPendingAction(actionType);
    // The action fails here with both outputs unchanged.
    if (index < 0) return false;
    saveAs = ReadValue<Board>(GetPendingActions()[index], "action");
    currentPendingActionIndex = index;
    return true;
};

ACTION(RemovePendingAction, "Remove PendingAction({0})", int removePendingActionIndex) {
    if (ItemAt(GetPendingActions(), removePendingActionIndex))
        BlackboardUtils::RemoveAtBlackboardList(MainBlackboard::Get(), PENDING_ACTION, removePendingActionIndex);
};

// All of them for UNKNOWN.
ACTION(RemoveAllPendingAction, "Remove All {0:$ type }Pending Actions", ActionType removeActionType) {
    if (removeActionType == ActionType::UNKNOWN)
        return BlackboardUtils::DestroyBlackboardList(MainBlackboard::Get(), PENDING_ACTION);
    // Searches again after each removal because the indexes shift: with matches at 1 and 2,
    // removing 1 moves the other to 1. The loop ends at -1.
    for (int index; (index = FindPendingAction(removeActionType)) >= 0;)
        BlackboardUtils::RemoveAtBlackboardList(MainBlackboard::Get(), PENDING_ACTION, index);
};

}
