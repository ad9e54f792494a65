#pragma once

#include "engine/motion/animator/Animator.h"
#include "graph/GraphOwner.h"
#include "slot/engine/symbols/graphs/SymbolDelegator.h"

namespace RedoDoror {

// Hands events to the graph of its symbol, which runs only then. It also hears of those for all symbols.
class SymbolEventDispatcher : public Component {
    OBJECT(SymbolEventDispatcher)

    static constexpr std::string_view ON_SYMBOL_EVENT = "OnSymbolEvent";

    void OnCreate() override;
    void OnDestroy() override;
    // Nothing while it is disabled.
    void Dispatch(const EventData& eventData);
};

// Animates a symbol by a graph that waits for the names of the animations as events.
class BTSymbolDelegator : public BaseSymbolDelegator {
    OBJECT(BTSymbolDelegator)

    static constexpr const char* SKIP_ANIMATION_NAME = "Skip";

    // Null where there is none.
    Animator* delegatorAnimator() const { return GetDelegator() ? GetDelegator()->Get<Animator>() : nullptr; }
    Animator* decoratorAnimator() const { return GetDecorator() ? GetDecorator()->Get<Animator>() : nullptr; }

    void ClearDelegator() { SetDelegator(nullptr); }
    void ClearDecorator() { SetDecorator(nullptr); }
    void Play(Ref<Symbol>, const std::string& animationName);
    void Skip(Ref<Symbol> symbol) { Play(symbol, SKIP_ANIMATION_NAME); }

private:
    Ref<SymbolEventDispatcher> dispatcher;
};

}
