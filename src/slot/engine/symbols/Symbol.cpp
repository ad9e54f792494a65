/*
 * Clears a symbol by telling its listeners and then giving its object back to the pool.
 */
#include "slot/engine/symbols/Symbol.h"

#include "core/graph/FieldAs.h"

namespace RedoDoror {

void Symbol::Clear() {
    // Raises onClear first, so that listeners are called before the object goes back.
    BaseSymbol::Clear();
    if (!pooledObject) pooledObject = Get<PooledObject>();
    pooledObject->ReturnToPool();
}

DESCRIBE(Symbol, BaseSymbol, FIELD_AS(decorations, _anchor, onClear, onChange, onApply, onSkip, onRestore, onPlay))

}
