/*
 * Builds the record of the game being entered, from the caller's choices and from what the game
 * and early access lists say about it. The title also goes to the crash report, before the record
 * is touched.
 */
#include "state/games/GameEntry.h"

#include <algorithm>

#include "blackboard/MainBlackboard.h"
#include "core/random/RandomUtils.h"
#include "engine/device/CrashReport.h"
#include "state/games/EarlyAccess.h"
#include "state/games/Games.h"

namespace Korvane::BlackboardQueryUtils {

using namespace BlackboardUtils;

void SetEnterGameInfo(const EnterGame& enter) {
    const std::string title = GetGameTitle(enter.gameId);
    CrashReport::Note("GS.gameTitle", title);

    // Starting from a new blackboard keeps values of the previous entry, whoever added them, from
    // staying in this one.
    DestroyBlackboard(MainBlackboard::Get(), "enterGameInfo");
    Blackboard* const info = GetOrCreateBlackboard(MainBlackboard::Get(), "enterGameInfo");
    // Creates each key on first use. Negative notice and ticket ids are stored as 0.
    const auto set = [info](std::string_view key, const auto& value) { SetOrCreateValue(info, key, value); };
    set("gameId", enter.gameId);
    set("betZoneId", "free");
    set("targetRoomId", enter.targetRoomId);
    set("noticeId", std::max(enter.noticeId, 0));
    set("slbId", enter.slbId);
    set("ticketId", std::max(enter.ticketId, 0));
    set("isEarlyAccessSlot", GetEarlyAccessSlotInfo(enter.gameId) != nullptr);
    set("enterType", enter.enterType);
    set("fromType", enter.fromType);
    set("isEarlyAccess", enter.isEarlyAccess);
    set("isFavorite", enter.isFavorite);
    set("gameType", GetGameType(enter.gameId));
    set("gameTitle", title);
    set("orientation", GetGameOrientation(enter.gameId));
    set("contextID", enter.contextID.empty() ? RandomUtils::MakeUid() : enter.contextID);
}

}
