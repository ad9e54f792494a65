#pragma once

#include "core/events/ChannelBridges.h"
#include "engine/motion/animator/Animator.h"
#include "graph/GraphOwner.h"
#include "spare/slot/engine/SymbolDelegator.h"

namespace RedoDoror {

// Hands events to the graph of its symbol, which runs only then. It also hears of those for all symbols.
class SymbolEventDispatcher : public ChannelBridge {
    OBJECT(SymbolEventDispatcher)

    static constexpr std::string_view ON_SYMBOL_EVENT = "OnSymbolEvent";

    SymbolEventDispatcher() : ChannelBridge(ON_SYMBOL_EVENT) {}

    void OnCreate() override;
    // Nothing while it is disabled.
    void Dispatch(const EventData& eventData) override;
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
