#pragma once

#include <algorithm>

#include "slot/engine/records/Cell.h"

namespace RedoDoror {

// Which reels are awaited with suspense before they stop. Both lists have an entry for each reel.
struct Expectation {
    RECORD(Expectation)

    List<bool> expectations = List<bool>::Empty();
    List<List<Cell>> expectationSpots = List<List<Cell>>::Empty();  // the cells that the suspense is about

    // Of so many reels.
    static Expectation NoneOf(int reelCount);
    int expectationCount() const {
        return static_cast<int>(std::count(expectations.begin(), expectations.end(), true));
    }
};

}
