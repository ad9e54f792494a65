#pragma once

#include "core/Namespaces.h"
#include "engine/object/Component.h"

namespace RedoDoror {

// Draws an index by the probabilities that content gives it. The last index takes what the others leave: its own
// probability isn't read.
class WeightRandomGeneratorBase : public Component {
    OBJECT(WeightRandomGeneratorBase)

    // -1 when there are none.
    virtual int TakeOne() = 0;
};

class WeightRandomGenerator : public WeightRandomGeneratorBase {
    OBJECT(WeightRandomGenerator)

    std::vector<float> probabilities;

    int TakeOne() override;
};

struct ProbabilityInfo {
    RECORD(ProbabilityInfo)
    std::vector<float> probabilities;
};

// Has several sets of probabilities, and uses one of them at a time.
class MultipleWeightRandomGenerator : public WeightRandomGeneratorBase {
    OBJECT(MultipleWeightRandomGenerator)

    std::vector<ProbabilityInfo> probabilities;
    int currentWeightsIndex = 0;

    int TakeOne() override;
};

}
