/*
 * Copies what the state knows of a game, its spins and the last login into variables of the graph.
 * The lookups of records and totals go by game id through the state functions. The two index
 * actions instead read a list of counts at a path beginning with "./" and share FindBetWithSpins.
 * Where nothing is found, most outputs get a neutral value, but the login action fails.
 */
#include "state/games/EarlyAccess.h"
#include "state/games/FreeSpins.h"
#include "state/games/Games.h"
#include "state/rules/TimeUtils.h"
#include "tasks/MetaTask.h"
#include "wire/enums/Play.h"

// What is known of a game, and of the free spins that the player has there.
namespace Korvane::MetaTasks::TaskAction {

ACTION(GetGameInfo, "Get GameInfo by {0} and save as {1}", int gameId, Out<Board> saveAs, Out<int64_t> saveAsMinBet,
       Out<int64_t> saveAsMaxBet, Out<int> saveAsLevelRestriction, Out<GameUnlockStatus> saveAsGameUnlockStatus) {
    // The record is looked up once and kept in both the output and the local, so the reads below
    // come from the same record that the graph receives.
    const Board game = saveAs = GetGameInfo(gameId);
    saveAsMinBet = ReadValue<int64_t>(game, "minBet");
    saveAsMaxBet = ReadValue<int64_t>(game, "maxBet");
    saveAsLevelRestriction = ReadValue<int>(game, "minLevel");
    // A record without a status counts as LOCKED, while UNKNOWN is kept for a game that has no
    // record at all.
    saveAsGameUnlockStatus =
        ReadValue(game, "unlockStatus", game ? GameUnlockStatus::LOCKED : GameUnlockStatus::UNKNOWN);
};

ACTION(GetSlotInfo, "Get SlotInfo by {0} and save as {1}", int gameId, Out<Board> saveAs,
       Out<bool> saveAsIsEarlyAccessSlot) {
    // The lookup gets this flag as its second argument, and false is saved if it leaves the flag
    // alone.
    bool isEarlyAccess = false;
    saveAs = GetSlotInfoBB(gameId, isEarlyAccess);
    saveAsIsEarlyAccessSlot = isEarlyAccess;
};

ACTION(GetLoginEntryGameInfo, "{0} = Get Login Entry GameInfo", Out<Board> saveAsGameInfoBB, Out<int> saveAsGameId,
       Out<Text> fromType) {
    const int gameId = StateValue<int>{"/enterGameId"}();
    // The entry needs a positive id, a record and a playable slot. If one of them fails, the
    // outputs are overwritten with null, 0 and an empty text, so no earlier entry stays behind.
    const bool canEnter = gameId > 0 && GetGameInfo(gameId) && IsPlayableSlot(gameId);
    saveAsGameInfoBB = canEnter ? GetGameInfo(gameId) : nullptr;
    saveAsGameId = canEnter ? gameId : 0;
    fromType = canEnter ? "direct_first_launch" : "";
};

ACTION(GetUnlockSlotList, "{0} = Get Unlock Slot List ", Out<BlackboardList> saveAsList, int beforeLevel,
       int currentLevel) {
    saveAsList = GetUnlockSlotInfoList(beforeLevel, currentLevel);
};

ACTION(GetBonusSpinCount, "{0} = Get Bonus Spin Count({1})", Out<int> bonusSpinCount, At<int> gameId,
       Out<int64_t> endTimestamp) {
    bonusSpinCount = GetBonusSpinTotalCount(*gameId);
    const int64_t end = GetBonusSpinEndTimestamp(*gameId);
    // An end of 0 means that the spins have none of their own, and the next day's timestamp is
    // used. Only an end that was found is passed through the time zone offset here.
    endTimestamp = end != 0 ? TimeUtils::ApplyTimeZoneOffset(end) : TimeUtils::GetNextDayTimestamp(true, 0);
};

ACTION(GetGameSpinCount, "{0} = Get Game Spin Count({1})", Out<int> gameSpinCount, At<int> gameId) {
    gameSpinCount = GetGameSpinTotalCount(*gameId);
};

// The first or the last bet that has spins, by the list of their counts.
static void FindBetWithSpins(const char* path, bool fromLast, const Out<int>& index, const Out<int>& count) {
    const auto counts = StateValue<List<int>>{path}();
    // For counts 0, 5, 0, 3 the search keeps index 1, or with fromLast moves on to index 3. If no
    // count is above 0, also for an empty list, the index stays -1, and ItemAt is asked for that
    // index.
    int found = -1;
    for (int i = 0; i < static_cast<int>(counts.size()); ++i)
        if (counts[i] > 0 && (found < 0 || fromLast)) found = i;
    index = found;
    count = ItemAt(counts, found);
}

ACTION(GetBonusSpinIndex, "{0} = Get Bonus Spin Index {1:fromLast}", Out<int> saveAsIndex, bool fromLast,
       Out<int> saveAsSpinCount) {
    FindBetWithSpins("./bonusSpinList", fromLast, saveAsIndex, saveAsSpinCount);
};

ACTION(GetGameSpinIndex, "{0} = Get Game Spin Index {1:fromLast}", Out<int> saveAsIndex, bool fromLast,
       Out<int> saveAsSpinCount) {
    FindBetWithSpins("./gameSpinList", fromLast, saveAsIndex, saveAsSpinCount);
};

ACTION(GetLastLoginDayCount, "Get last login day count", Text lastLoginTimestamp, Out<int> saveAs) {
    // The text is the name of a variable on the agent's blackboard, not the time itself.
    const Variable* const time = BlackboardUtils::FindVariable(self.board, lastLoginTimestamp);
    // A missing or empty variable makes the action fail and leaves saveAs as it was.
    if (!time || time->IsNone()) return false;
    // The time may be stored as text or as a number, and both forms are brought to a whole number
    // first.
    saveAs = TimeUtils::GetLastLoginDayCount(time->Is<Text>() ? std::stoll(time->Get<Text>())
                                                              : time->GetValue().To<int64_t>());
    return true;
};

}
