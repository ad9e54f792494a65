/*
 * Prepares two things for the lobby's slot list: the record of how a game is being entered, and
 * the tile sizes that let short tiles pair up in columns. The tasks are independent of each other.
 */
#include "state/games/GameEntry.h"
#include "tasks/MetaTask.h"

namespace Korvane::MetaTasks::TaskActions {

ACTION(SetEnterGameInfo, "Set Game Info {0}", Text fromType, At<int> gameIdValue, At<Text> targetRoomId,
       At<int> bonusTicketId, At<int> noticeIdValue, At<Text> slbIdValue, At<Text> contextIdValue, bool isEarlyAccess) {
    // The game id must be set, as it is read without a fallback; the other optional inputs fall
    // back to 0 or an empty text.
    SetEnterGameInfo({.gameId = *gameIdValue,
                      .enterType = "EnterGame",
                      .fromType = fromType,
                      .targetRoomId = targetRoomId.Or(""),
                      .noticeId = noticeIdValue.Or(0),
                      .slbId = slbIdValue.Or(""),
                      .isEarlyAccess = isEarlyAccess,
                      .ticketId = bonusTicketId.Or(0),
                      .contextID = contextIdValue.Or("")});
};

// A short tile that would be alone in its column gets a long neighbour for a partner.
ACTION(SetSlotList, "Set size of slot themnails", BlackboardList targetList) {
    if (targetList.IsNone()) return false;
    const auto shorten = [](Blackboard* slot) {
        BlackboardUtils::SetOrCreateValue(ReadValue<Board>(slot, "flags"), "isLong", false);
    };
    bool isAlone = false;
    // Here isAlone means that the last short tile still lacks a partner. For short, long, long the
    // first long tile is shortened to complete the pair, and the second stays long.
    for (Blackboard* const slot : targetList) {
        const bool isLong = ReadValue<bool>(slot, "flags/isLong");
        if (isAlone && isLong) shorten(slot);
        isAlone = !isAlone && !isLong;
    }
    // A short tile at the very end has no successor, so the one before it is shortened instead:
    // long, short becomes two short tiles.
    if (isAlone && targetList.size() >= 2) shorten(targetList[targetList.size() - 2]);
    return true;
};

}
