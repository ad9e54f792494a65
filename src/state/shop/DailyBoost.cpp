/*
 * Stores what the server tells of the daily boost and derives from it what is shown. The Apply
 * functions don't work out the shown values, so UpdateDailyBoostState has to run after them, and
 * again as time goes on. Days are compared by their midnights on the player's clock.
 */
#include "state/shop/DailyBoost.h"

#include <algorithm>

#include "blackboard/MainBlackboard.h"
#include "copiers/ClientAPI2Blackboard.h"
#include "state/Lists.h"
#include "state/rules/TimeUtils.h"
#include "wire/messages/Bonus.h"

namespace Korvane::BlackboardQueryUtils {

using namespace BlackboardUtils;
using TimeUtils::ONE_DAY_MS;

namespace {

constexpr std::string_view DAILY_BOOST = "dailyBoost";

int64_t GetMidnight(int64_t time) { return time - time % ONE_DAY_MS; }

}

void ApplyDailyBoostInfo(const ClientModels::Nested<ClientModels::DailyBoost>& dailyBoostInfo) {
    ClientAPI2Blackboard::SerializeChild(MainBlackboard::Get(), DAILY_BOOST, dailyBoostInfo);
}

void ApplyDailyBoostInfo(Blackboard* dailyBoostInfo) {
    if (!dailyBoostInfo) return;
    Blackboard* const boost = GetOrCreateBlackboard(MainBlackboard::Get(), DAILY_BOOST);
    for (const char* const key : {"credit", "start", "end", "lastCollect", "rp"})
        SetOrCreateValue(boost, key, ReadValue<int64_t>(dailyBoostInfo, key));
    for (const char* const key : {"totalCount", "collectCount"})
        SetOrCreateValue(boost, key, ReadValue<int>(dailyBoostInfo, key));
}

bool HasMissedDailyBoost() {
    Blackboard* const boost = ReadValue<Ref<Blackboard>>(MainBlackboard::Get(), DAILY_BOOST);
    const int64_t until = std::min(TimeUtils::GetCurrentLocalTime(), ReadValue<int64_t>(boost, "end"));
    // If the last collection was on day 10, day 11 is one day on and nothing is missed; on day 12
    // the gap is two days. Time after the end doesn't count.
    return GetMidnight(until) - GetMidnight(ReadValue<int64_t>(boost, "lastCollect")) > ONE_DAY_MS;
}

void UpdateDailyBoostState() {
    Blackboard* const boost = ReadValue<Ref<Blackboard>>(MainBlackboard::Get(), DAILY_BOOST);
    if (!boost) return;
    // The server counts in days of UTC. The player's clock is held against them as it is.
    const int64_t now = TimeUtils::GetCurrentLocalTime();
    const auto end = ReadValue<int64_t>(boost, "end");
    // The start of the day after the last collection. With a lastCollect of 0 it lies in 1970, so
    // nothing has to be waited for.
    const int64_t next = GetMidnight(std::max<int64_t>(ReadValue<int64_t>(boost, "lastCollect"), 0) + ONE_DAY_MS);
    const bool isOn = now < end && next < end;
    const bool isCollectable = isOn && next <= now;
    SetOrCreateValue(boost, "isTerminated", !isOn);
    SetOrCreateValue(boost, "isCollectable", isCollectable);
    // With 2.5 days left this gives 2, plus 1 while today's can still be collected.
    SetOrCreateValue(boost, "leftCollectDayCount",
                     isOn ? static_cast<int>((end - now) / ONE_DAY_MS) + isCollectable : 0);

    const int64_t tomorrow = GetMidnight(now) + ONE_DAY_MS;
    // The offset is taken at that midnight and not now, as summer time may begin or end in the
    // meantime.
    SetOrCreateValue(boost, "nextCollectTime", tomorrow - LocalOffset(tomorrow - LocalOffset(Now())));
}

}
