#pragma once

#include "slot/engine/reels/strips/BaseReelStrip.h"

namespace RedoDoror {

// A strip without places: it gives a random symbol each time, by weight.
class ProbabilityReelStrip : public BaseReelStrip {
    OBJECT(ProbabilityReelStrip)

    List<float> probabilities;  // once normalized: of each symbol and all before it

    int GetRandomIndex() const override { return 0; }
    Shared<SymbolInfo> GetSymbol(int index) const override;

    // All symbols of the machine, each as likely as the others.
    void SetByDefault();
    // Takes a list of weights. Once for each list.
    void NormalizeProbabilities();
};

}
