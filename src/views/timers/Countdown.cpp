#include "views/timers/Countdown.h"

#include "state/rules/TimeUtils.h"
#include "views/Element.h"

namespace Korvane {

namespace {

Routine CountDown(Component& /*owner*/, int64_t moment, Callback<void(int64_t left)> show, Callback<void()> end) {
    // Where a second ends too, so that all that count down change their texts in the same frame.
    constexpr int64_t STEP = 250;
    for (int64_t left; (left = moment - TimeUtils::GetTimeStamp()) > 0;) {
        show(left);
        co_await Seconds(static_cast<float>(left % STEP + 1) / 1000);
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

Callback<void(int64_t left)> ShowTimeIn(const Element& text, const char* key) {
    return [text, key](int64_t left) {
        const char* const format = left < TimeUtils::ONE_DAY_MS ? "TIME_FORMAT_HHMMSS_TOTALHOUR" : "TIME_FORMAT_DDHHMM";
        const std::string time = TimeUtils::GetRemainingTimeText(TimeUtils::GetTimeStamp() + left, {.textKey = format});
        if (key) text.SetGlobalText(key, time);
        else text.SetText(time);
    };
}

}
