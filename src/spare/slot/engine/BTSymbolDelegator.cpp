/*
 * Drives a symbol's graph by hand: it is updated once at creation and again after each event, and
 * Play turns an animation name into such an event.
 */
#include "spare/slot/engine/BTSymbolDelegator.h"

#include "graph/MessageRouter.h"

namespace RedoDoror {

void SymbolEventDispatcher::OnCreate() {
    GraphOwner& owner = *Ref(Get<GraphOwner>());
    owner.StartBehaviour(false);
    owner.UpdateBehaviour();
}

void SymbolEventDispatcher::Dispatch(const EventData& eventData) {
    if (!IsActive()) return;
    MessageRouter::On(*sceneObject).Dispatch(ON_SYMBOL_EVENT, eventData);
    // Comes after the message, so that the graph can react to it within the same call.
    Ref(Get<GraphOwner>())->UpdateBehaviour();
}

void BTSymbolDelegator::Play(Ref<Symbol>, const std::string& animationName) {
    if (!dispatcher) dispatcher = Get<SymbolEventDispatcher>();
    dispatcher->Dispatch({animationName, 0, {}});
}

DESCRIBE(SymbolEventDispatcher, ChannelBridge)
DESCRIBE(BTSymbolDelegator, BaseSymbolDelegator, OPERATIONS(Play, Skip, ClearDelegator, ClearDecorator))

}
