#include <algorithm>

#include "engine/describe/Describe.h"
#include "engine/object/Component.h"
#include "engine/time/Routine.h"
#include "state/Changes.h"
#include "state/rules/TimeUtils.h"
#include "state/shop/Purchases.h"
#include "wire/enums/Event.h"

namespace Korvane {

using namespace TimeUtils;

// Tells of midnight, after which many screens show something else. The server counts most days by UTC, and some by the
// player's own clock.
class NewDays : public Component {
    OBJECT(NewDays)

    void OnEnable() override { Follow(); }

private:
    struct Days {
        int64_t server = GetTimeStamp() / ONE_DAY_MS, player = GetCurrentLocalTime() / ONE_DAY_MS;
        bool operator==(const Days&) const = default;
    };

    static float GetWait() {
        constexpr int64_t LONGEST_WAIT = 1000;  // the clock may be set meanwhile
        const auto left = [](int64_t time) { return ONE_DAY_MS - time % ONE_DAY_MS; };
        return static_cast<float>(std::min({LONGEST_WAIT, left(GetTimeStamp()), left(GetCurrentLocalTime())})) / 1000;
    }

    Routine Follow() {
        for (Days known;;) {
            co_await Seconds(GetWait());
            const Days today;
            if (today == known) continue;
            if (today.server > known.server) BlackboardQueryUtils::AddNewDaysSpin();
            known = today;
            Changes::Tell();
        }
    }
};
DESCRIBE(NewDays, Component)

}
