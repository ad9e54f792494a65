/*
 * Draws an index by comparing one random number with the growing sum of the probabilities, for a
 * single set or for the chosen one of several.
 */
#include "core/random/WeightRandomGenerator.h"

#include "engine/base/Random.h"

namespace RedoDoror {

namespace {

int Draw(const std::vector<float>& probabilities) {
    const float random = Random::Value();
    const int last = static_cast<int>(probabilities.size()) - 1;
    float sum = 0;
    for (int i = 0; i < last; ++i)
        if (random < (sum += probabilities[i])) return i;
    // With 0.2, 0.3 and a last entry, 0.4 gives index 1 and 0.7 ends here with 2. An empty list
    // has last = -1 and skips the loop.
    return last;
}

}

int WeightRandomGenerator::TakeOne() { return Draw(probabilities); }

int MultipleWeightRandomGenerator::TakeOne() { return Draw(probabilities.at(currentWeightsIndex).probabilities); }

DESCRIBE_RECORD(ProbabilityInfo, FIELDS(probabilities))
DESCRIBE(WeightRandomGeneratorBase, Component)
DESCRIBE(WeightRandomGenerator, WeightRandomGeneratorBase, FIELDS(probabilities))
DESCRIBE(MultipleWeightRandomGenerator, WeightRandomGeneratorBase, FIELDS(probabilities, currentWeightsIndex))

}
