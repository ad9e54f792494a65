/*
 * Graph actions and a condition for games in early access: refilling bonus spins, reading the
 * player's grade and remaining spins, and listing the games. The state lives in the early access
 * functions, and the actions mainly decide what a graph sees when there is nothing to show.
 */
#include "state/games/EarlyAccess.h"
#include "state/games/Games.h"
#include "tasks/MetaTask.h"
#include "wire/enums/Lobby.h"
#include "wire/enums/Play.h"

namespace Korvane::MetaTasks {

ACTION(EarlyAccessRefill, "Refill Early Access Bonus Spin Counts", int grade, Out<int> saveAsRefillSpinCount) {
    saveAsRefillSpinCount = RefillEarlyAccessBonusSpins(grade);
};

ACTION(GetEarlyAccessGradeInfo, "Get Early Access Grade Info", int grade, bool isMaxGrade, Out<int> bonusSpinCount) {
    // For the top grade the grade argument is ignored.
    bonusSpinCount = isMaxGrade ? GetEarlyAccessMaxCount(true) : GetEarlyAccessMaxCount(grade);
};

ACTION(GetEarlyAccessInfo, "Get Early Access Info", Out<bool> saveAsIsAvailable, Out<int> saveAsGrade,
       Out<int> saveAsRemainTotalBonusSpinCount, Out<int> saveAsElaryAccessGameID,
       Out<GameType> saveAsEarlyAccessThumbGameType) {
    const bool isAvailable = saveAsIsAvailable = IsEarlyAccessAvailable();
    const int gameId = saveAsElaryAccessGameID = GetEarlyAccessGameID();
    // -1 marks that there is no grade. The game id above is written either way, so it doesn't tell
    // whether early access is available.
    saveAsGrade = isAvailable ? GetEarlyAccessGrade() : -1;
    saveAsRemainTotalBonusSpinCount = isAvailable ? GetEarlyAccessRemainTotalSpinCount() : 0;
    saveAsEarlyAccessThumbGameType = isAvailable ? GetGameType(gameId) : GameType::UNKNOWN;
};

ACTION(GetEarlyAccessList, "Get Early Access Slot,Game Info List", Out<BlackboardList> slotInfoList,
       Out<BlackboardList> gameInfoList) {
    const BlackboardList slots = GetEarlyAccessSlotList(), games = GetEarlyAccessGameInfoList();
    // The lists are handed out together or not at all, so a graph doesn't get slots without game
    // infos.
    const bool hasBoth = !slots.empty() && !games.empty();
    slotInfoList = hasBoth ? slots : BlackboardList::Empty();
    gameInfoList = hasBoth ? games : BlackboardList::Empty();
};

ACTION(GetEarlyAccessThumbnailIcons, "Get Early Access Thumbnail Icons", Out<List<Text>> gameTitleList) {
    auto titles = List<Text>::Empty();
    // Fewer than three games give an empty list, not a partial one.
    if (const BlackboardList games = GetEarlyAccessGameInfoList(); games.size() >= 3)
        for (Blackboard* const game : games) titles.push_back(ReadValue<Text>(game, "gameTitle"));
    gameTitleList = titles;
};

CONDITION(IsSlotAvailable, "Is Slot Available:{0}", int gameId = -1) {
    // The early access entry comes first, and the ordinary slot is looked up only without one.
    Blackboard* const early = GetEarlyAccessSlotInfo(gameId);
    Blackboard* const slot = early ? early : GetSlotInfoBB(gameId);
    // An unknown game isn't available. A slot without a status reads as NONE and passes.
    return slot && ReadValue(slot, "flags/status", SlotFlagStatusType::NONE) != SlotFlagStatusType::NEED_UPDATE;
};

}
