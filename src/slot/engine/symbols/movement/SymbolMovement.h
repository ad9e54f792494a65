#pragma once

#include "slot/engine/reels/movement/SpinMovement.h"

namespace RedoDoror {

// Moves a symbol by itself, on reels that don't scroll.
class SymbolMovement : public SpinMovement {
    OBJECT(SymbolMovement)

protected:
    SymbolMovement() = default;
};

}
