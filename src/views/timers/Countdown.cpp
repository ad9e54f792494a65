#include "views/timers/Countdown.h"

#include "state/rules/TimeUtils.h"

namespace Korvane {

namespace {

Routine CountDown(Component& /*owner*/, int64_t moment, Callback<void(int64_t left)> show, Callback<void()> end) {
    constexpr int64_t STEP = 330;
    for (int64_t left; (left = moment - TimeUtils::GetTimeStamp()) > 0;) {
        show(left);
        co_await Seconds(static_cast<float>(std::min(left, STEP)) / 1000);
    }
    end();
}

}

void Countdown::Start(Component& owner, int64_t moment, Callback<void(int64_t left)> show, Callback<void()> end) {
    Stop();
    // One that is over already may have started the next.
    if (const Routine started = CountDown(owner, moment, std::move(show), std::move(end)); started.IsRunning())
        counting = started;
}

}
