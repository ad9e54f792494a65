/*
 * Stores the banner groups of the lobby and picks the notices that can be shown at the moment,
 * from the first banner of a group. A notice passes if its rest since the last showing is over and
 * its end, if it has one, is still ahead. The times of the first sight and the last showing are
 * kept in the player's preferences, not in the notice, so a new list from the server doesn't reset
 * them.
 */
#include "state/games/SlotBanners.h"

#include <algorithm>

#include "blackboard/MainBlackboard.h"
#include "copiers/ClientAPI2Blackboard.h"
#include "core/files/PlayerPrefsUtils.h"
#include "state/Lists.h"
#include "state/rules/TimeUtils.h"
#include "wire/messages/Lobby.h"

namespace Korvane::BlackboardQueryUtils {

using namespace BlackboardUtils;

namespace {

// When the notice ends for this player; 0 for never. Some last for a while from when they are first seen.
int64_t GetEnd(Blackboard* notice, const std::string& id, int64_t now) {
    const auto end = ReadValue<int64_t>(notice, "endTimestamp");
    if (!ReadValue<bool>(notice, "constraints/useUserTimer")) return end;
    // Stored at the first call and merely read later, so the player's time isn't started anew.
    const int64_t start = PlayerPrefsUtils::GetOrCreateInt64("SLBLastTriggeredTimeByUser:" + id, now);
    const int64_t userEnd = start + ReadValue<int>(notice, "constraints/userTimerMin") * TimeUtils::ONE_MIN_MS;
    // The earlier end wins: 30 minutes from minute 0 with a fixed end at minute 20 give 20.
    return end == 0 ? userEnd : std::min(end, userEnd);
}

}

void UpdateSlotBannerList(const ClientModels::MessageList<ClientModels::SlotBannerGroup>& groups) {
    ClientAPI2Blackboard::SerializeList(MainBlackboard::Get(), "slotBannerGroupList", groups);
}

BlackboardList GetValidSlotBannerNoticeList(Blackboard* bannerGroupInfo) {
    auto valid = BlackboardList::Empty();
    Blackboard* const banner = ItemAt(ReadValue<BlackboardList>(bannerGroupInfo, "slotBannerList"), 0);
    const int64_t now = TimeUtils::GetTimeStamp();
    for (Blackboard* const notice : ReadValue<BlackboardList>(banner, "noticeList")) {
        const auto id = ReadValue<std::string>(notice, "id");
        const std::string shown = "SLBLastTriggeredTime:" + id;
        const int64_t end = GetEnd(notice, id, now);
        // The 64-bit factor keeps long rests from overflowing an int, which holds less than 25
        // days of milliseconds.
        const int64_t rest = ReadValue<int>(notice, "constraints/cooltimeSec") * int64_t{1000};
        if (!TimeUtils::HasPassed(rest + 1, PlayerPrefsUtils::GetInt64(shown, 0)) || (end != 0 && now >= end)) continue;
        SetOrCreateValue(notice, "clientTimestamp", end);
        PlayerPrefsUtils::SetInt64(shown, now);
        valid.push_back(notice);
    }
    return valid;
}

}
