#pragma once

#include "core/Namespaces.h"
#include "engine/content/Asset.h"

namespace RedoDoror {

class CascadeSymbolMovement;

// How a symbol falls and lands, in place of physics alone.
class SymbolMovementStrategy {
public:
    virtual ~SymbolMovementStrategy() = default;

    // Before each fall.
    virtual void Reset() = 0;
    virtual void OnFixedStep() = 0;
};

// The settings of a strategy, for all symbols that use it.
class SymbolMovementStrategyAsset : public Asset {
    OBJECT(SymbolMovementStrategyAsset)

    virtual std::unique_ptr<SymbolMovementStrategy> Create(CascadeSymbolMovement& agent) const = 0;

protected:
    SymbolMovementStrategyAsset() = default;
};

}
