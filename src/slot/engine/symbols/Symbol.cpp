#include "slot/engine/symbols/Symbol.h"

namespace RedoDoror {

void Symbol::Clear() {
    BaseSymbol::Clear();
    if (!pooledObject) pooledObject = Get<PooledObject>();
    pooledObject->ReturnToPool();
}

DESCRIBE(Symbol, BaseSymbol, FIELDS(decorations, onClear, onChange, onApply, onSkip, onRestore, onPlay))

}
