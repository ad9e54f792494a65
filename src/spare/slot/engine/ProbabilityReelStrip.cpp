/*
 * Draws a symbol by weight, from running sums that rise along the strip to 1. The search needs
 * sums and not weights, so NormalizeProbabilities has to run before GetSymbol; SetByDefault does
 * so after it fills the strip.
 */
#include "spare/slot/engine/ProbabilityReelStrip.h"

#include <numeric>

#include "engine/base/Random.h"
#include "slot/engine/records/ContentCustomData.h"
#include "slot/engine/records/SlotUtils.h"

namespace RedoDoror {

Shared<SymbolInfo> ProbabilityReelStrip::GetSymbol(int) const {
    if (strip.empty()) return nullptr;
    const size_t last = strip.size() - 1;
    // The last sum isn't searched: what the others don't cover falls to the last symbol, even if
    // rounding leaves the total below 1.
    const auto end = probabilities.begin() + std::min(last, probabilities.size());
    // With sums 0.25, 0.75 and 1, a value of 0.5 gives index 1, and 0.9 gives index 2.
    const auto found = std::upper_bound(probabilities.begin(), end, Random::Value());
    return strip[found == end ? last : found - probabilities.begin()];
}

void ProbabilityReelStrip::SetByDefault() {
    const auto& data = ContentCustomData::Instance();
    const auto slot = ContentCustomData::GetSlotData(0);
    strip = SymbolList::Empty();
    for (int i = 0; i < data->symbolCount; ++i) strip.push_back(SlotUtils::CreateSymbolInfo(i, slot->symbolMask));
    NormalizeProbabilities();
}

void ProbabilityReelStrip::NormalizeProbabilities() {
    if (probabilities.size() != strip.size()) probabilities = List(std::vector<float>(strip.size(), 1.0f));
    if (probabilities.empty()) return;
    // Weights 1, 1, 2 become 1, 2, 4 and then 0.25, 0.5, 1.
    std::partial_sum(probabilities.begin(), probabilities.end(), probabilities.begin());
    if (const float total = probabilities.back(); total != 0)
        for (float& probability : probabilities) probability /= total;
}

DESCRIBE(ProbabilityReelStrip, BaseReelStrip, FIELDS(probabilities), OPERATIONS(SetByDefault, NormalizeProbabilities))

}
