/*
 * Reads the games that are open early and hands out their bonus spins by grade. The slots come
 * from one list and the grades from another, where a grade is the index of its entry.
 * RefillEarlyAccessBonusSpins joins the two, and stores the counts through the free-spin
 * functions.
 */
#include "state/games/EarlyAccess.h"

#include "blackboard/BlackboardTree.h"
#include "blackboard/MainBlackboard.h"
#include "state/games/FreeSpins.h"
#include "state/games/Games.h"
#include "wire/enums/Lobby.h"

namespace Korvane::BlackboardQueryUtils {

using ClientModels::SlotFlagStatusType;

namespace {

bool IsPlayable(Blackboard* slot) {
    const SlotFlagStatusType status = GetSlotStatus(slot);
    // More lenient than IsPlayableSlot, which takes NONE alone.
    return status == SlotFlagStatusType::NONE || status == SlotFlagStatusType::NEED_UPDATE;
}

}

void UpdateEarlyAccessGrade(int targetGrade) {
    // Who had none before has no record of it either.
    BlackboardUtils::GetOrCreateBlackboard(MainBlackboard::Get(), "earlyAccess");
    IsEarlyAccessAvailable.Set(true);
    GetEarlyAccessGrade.Set(targetGrade);
}

BlackboardList GetEarlyAccessGameInfoList() {
    const auto slots = GetEarlyAccessSlotList();
    if (slots.IsNone()) return {};
    auto games = BlackboardList::Empty();
    for (Blackboard* const slot : slots)
        if (Blackboard* const game = GetGameInfo(GetGameId(slot))) games.push_back(game);
    return games;
}

int GetEarlyAccessGameID() {
    for (Blackboard* const slot : GetEarlyAccessSlotList())
        if (IsPlayable(slot)) return GetGameId(slot);
    return 0;
}

int GetEarlyAccessRemainTotalSpinCount() {
    int sum = 0;
    for (Blackboard* const slot : GetEarlyAccessSlotList())
        if (IsPlayable(slot)) sum += GetBonusSpinTotalCount(GetGameId(slot));
    return sum;
}

int GetEarlyAccessMaxCount(bool isMaxGrade) {
    const int last = static_cast<int>(EarlyAccessGradeList().size()) - 1;
    // Both branches are int, which selects the overload by grade. With 4 grades the last is 3;
    // with none, -1 is raised to 0.
    return GetEarlyAccessMaxCount(isMaxGrade ? std::max(last, 0) : 0);
}

int RefillEarlyAccessBonusSpins(int grade) {
    const auto slots = GetEarlyAccessSlotList();
    // An unknown grade must stop here, or its count would overwrite the spins that the games still
    // have.
    if (slots.IsNone() || !GetEarlyAccessGradeInfo(grade)) return 0;
    const int count = GetEarlyAccessMaxCount(grade);
    // The count is set, not added, so a second refill at the same grade doesn't double it.
    for (Blackboard* const slot : slots)
        if (const auto status = GetSlotStatus(slot);
            status != SlotFlagStatusType::UNKNOWN && status != SlotFlagStatusType::COMING_SOON)
            UpdateBonusSpinCount(GetGameId(slot), count);
    return count;
}

}
