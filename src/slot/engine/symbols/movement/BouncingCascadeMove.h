#pragma once

#include "slot/engine/symbols/movement/SymbolMovementStrategy.h"

namespace RedoDoror {

// Symbols rebound from their cells, lower each time. All speeds are in units a second.
class BouncingCascadeMove : public SymbolMovementStrategyAsset {
    OBJECT(BouncingCascadeMove)

    float sleepThreshold = 3;    // a symbol that comes back no faster stays
    int maximumBounceCount = 0;  // 0 for any number; the first always happens
    float maximumVelocity = 8;   // 0 for any
    float firstBounceVelocityMultiplier = 0.2f;
    float defaultBounceVelocityMultiplier = 0.05f;

    std::unique_ptr<SymbolMovementStrategy> Create(CascadeSymbolMovement& agent) const override;
};

}
