/*
 * Adds a lead to the machine's clock so that the time given out never goes down. Now chooses the
 * lead anew at each call and moves the last time forward; Write puts the three marks into the text
 * that the constructor reads. One mutex guards them.
 */
#include "local/PlayerClock.h"

#include "local/Feature.h"

namespace Korvane::Local {

namespace {

constexpr int64_t LONGEST_ABSENCE = 365 * DAY;
// Marks beyond it are read as 0, which leaves room for the sums in Now.
constexpr int64_t LATEST = std::numeric_limits<int64_t>::max() / 1'000'000;  // that any machine's clock shows

}

PlayerClock::PlayerClock(std::function<int64_t()> machine, std::string_view saved) : machine(std::move(machine)) {
    if (saved.empty()) return;
    const Json marks = Json::Parse(saved);
    const auto read = [&](std::string_view name) {
        const int64_t mark = Whole(marks[name]);
        return 0 <= mark && mark <= LATEST ? mark : 0;
    };
    last = read("last");
    lead = read("lead");
    usual = read("usual");
}

int64_t PlayerClock::Now() {
    const std::lock_guard lock(mutex);
    const int64_t clock = machine();
    const auto getPassed = [&](int64_t with) { return clock + with - last; };
    const auto fits = [&](int64_t some) { return 0 <= getPassed(some) && getPassed(some) <= LONGEST_ABSENCE; };
    // The clock alone has caught up, so no lead is needed, however far it is ahead.
    if (getPassed(0) >= 0) {
        lead = usual = 0;
    } else if (fits(usual)) {
        lead = std::exchange(usual, 0);
    } else if (!fits(lead)) {
        // Neither lead fits. With the last time at hour 100 and the clock at 10, the lead becomes
        // 90 and time goes on from 100.
        if (usual == 0) usual = lead;
        lead = last - clock;
    }
    // Rounds to whole days: 30 hours become 24, and 40 become 48. That takes off less than half a
    // day, so time still doesn't run back.
    if (getPassed(lead) > DAY / 2) lead = (lead + DAY / 2) / DAY * DAY;  // so that midnight is midnight again
    return last = clock + lead;
}

std::string PlayerClock::Write() {
    const std::lock_guard lock(mutex);
    return Json(Json::Object{{"last", last}, {"lead", lead}, {"usual", usual}}).Write();
}

}
