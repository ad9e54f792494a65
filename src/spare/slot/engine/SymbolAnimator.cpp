/*
 * Sets an animator's sorting order and symbol index from the symbol it belongs to. The component
 * for one symbol has no rule of its own: it hands its animator and extra order to the
 * SymbolAnimator found with the content data, so a derived one there changes the result for each
 * caller.
 */
#include "engine/motion/animator/Animator.h"
#include "slot/engine/records/ContentCustomData.h"
#include "slot/engine/symbols/Symbol.h"

namespace RedoDoror {

// Tells the animator of each symbol which one it shows.
class SymbolAnimator : public Component {
    OBJECT(SymbolAnimator)

    virtual void Apply(const BaseSymbol& symbol, Animator& animator, int additionalSortingOrder) {
        static constexpr NameHash ORDER = "order", SYMBOL_INDEX = "symbolIndex";
        // For a symbol that isn't a pivot, the animator keeps the values it had.
        if (!symbol.isPivot()) return;
        const SymbolSortingOrder& order = ContentCustomData::Instance()->symbolSortingOrder;
        // An extra order of 100 on a symbol of order 3 gives 103.
        animator.SetInt(ORDER, additionalSortingOrder + order.Of(symbol.symbolIndex()));
        animator.SetInt(SYMBOL_INDEX, symbol.symbolIndex());
    }
};

// The same for one symbol, whenever its events call it.
class ApplySymbolAnimator : public Component {
    OBJECT(ApplySymbolAnimator)

    Ref<Animator> animator;
    int additionalSortingOrder = 0;

    void Apply(Ref<Symbol> symbol) {
        Ref(ContentCustomData::Instance()->Get<SymbolAnimator>())->Apply(*symbol, *animator, additionalSortingOrder);
    }
};

DESCRIBE(SymbolAnimator, Component)
DESCRIBE(ApplySymbolAnimator, Component, FIELDS(animator, additionalSortingOrder), OPERATIONS(Apply))

}
