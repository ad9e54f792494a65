#pragma once

#include "views/View.h"

namespace Korvane {

// Tells for a moment, beside a machine, how much its bet earns for a feature: by levels, of which the last one grows on
// the way to the next. The lobby has it as "Bet Level Gauge", with five alike; other "Levels" may take their place.
class BetLevelGauge : public View {
    OBJECT(BetLevelGauge)

    static constexpr float DISPLAY_TIME = 1.5f, MOVING_TIME = 0.1f;

    // Behind the point is how much of the way to the next level is done. With 0 the bet earns nothing.
    void Show(float level, const std::string& hint);
    void Hide();
    int GetLevelCount() const { return static_cast<int>(Find("Levels").GetChildren().size()); }

private:
    Routine Display(float level);

    float shown = 0;
    SoleRoutine displaying;
};

}
