#pragma once

#include "core/Namespaces.h"
#include "engine/content/Asset.h"
#include "slot/engine/records/Cell.h"

namespace RedoDoror {

// What of a spin is worth suspense, reel by reel.
class SpinOutputExpectationSubset : public Asset {
    OBJECT(SpinOutputExpectationSubset)

    virtual List<List<Cell3>> GetExpectedSpots() const = 0;
    // How many there are up to each reel.
    virtual List<int> GetExpectedValues() const = 0;
};

}
