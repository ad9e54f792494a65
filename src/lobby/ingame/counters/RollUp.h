#pragma once

#include "core/Namespaces.h"
#include "engine/base/Math.h"

namespace Korvane {

// How fast coins roll up to a target: a change by one unit takes minTime, by ten maxTime, and so on along that line.
class RollUp {
public:
    struct Pace {
        int64_t unit = 1;
        float minTime = 0, maxTime = 0;
        Vector2 limitTime;  // the shortest and the longest that it takes

        double GetDuration(int64_t change) const;
    };

    // The value after that time: at least one coin on, and never beyond the target, also where that is lower. The speed
    // is set anew for each new target.
    int64_t Step(const Pace& pace, int64_t current, int64_t target, float seconds);

private:
    int64_t oldTarget = 0;
    double perSecond = 0;
};

}
