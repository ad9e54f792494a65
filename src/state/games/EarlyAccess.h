#pragma once

#include "state/Lists.h"
#include "state/StateValue.h"

// Early access: new games for some players, each with a number of bonus spins that grows with the player's grade.
namespace Korvane::BlackboardQueryUtils {

inline constexpr StateValue<bool> IsEarlyAccessAvailable{"/earlyAccess/isAvailable"};
inline constexpr StateValue<int> GetEarlyAccessGrade{"/earlyAccess/grade", -1};
inline constexpr StateValue<BlackboardList> GetEarlyAccessSlotList{"/vipSlotList"};
inline constexpr StateValue<BlackboardList> EarlyAccessGradeList{"/values/earlyAccess"};

void UpdateEarlyAccessGrade(int targetGrade);
inline Blackboard* GetEarlyAccessSlotInfo(int gameID) {
    return FindElement(GetEarlyAccessSlotList(), "gameId", gameID);
}
BlackboardList GetEarlyAccessGameInfoList();
int GetEarlyAccessGameID();  // the first that can be played, or 0
int GetEarlyAccessRemainTotalSpinCount();

inline Blackboard* GetEarlyAccessGradeInfo(int index) { return ItemAt(EarlyAccessGradeList(), index); }
// The bonus spins for each game.
inline int GetEarlyAccessMaxCount(int grade) {
    return ReadValue<int>(GetEarlyAccessGradeInfo(grade), "bonusSpinCount");
}
int GetEarlyAccessMaxCount(bool isMaxGrade);  // of the last grade, or the first
// Gives each game the spins of that grade, and returns their number.
int RefillEarlyAccessBonusSpins(int grade);

}
