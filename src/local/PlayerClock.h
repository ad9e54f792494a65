#pragma once

#include <functional>
#include <mutex>
#include <string>
#include <string_view>

namespace Korvane::Local {

// The player's time: what the machine's clock shows, plus a lead while that is behind him. It never runs back, so what
// is over is over, and what he has had isn't due again. A date ahead is believed: he was away, as far as anyone can
// know, and goes on from there.
class PlayerClock {
public:
    // Goes on from where a save file was written last.
    PlayerClock(std::function<int64_t()> machine, std::string_view saved);

    // Any thread may ask.
    int64_t Now();
    // For the save file.
    std::string Write();

private:
    const std::function<int64_t()> machine;
    std::mutex mutex;
    int64_t last = 0;
    int64_t lead = 0;
    int64_t usual = 0;  // the lead before the clock fell back, to which it returns when that has been set right
};

}
