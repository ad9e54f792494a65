/*
 * Joins a component to up to three message channels while it is enabled. System and content events
 * pass through tables that pick a handler by event name, while spin button events go straight to
 * one method.
 */
#include "core/events/InGameBehaviour.h"

namespace RedoDoror {

void InGameBehaviour::OnEnable() {
    if (enableSystemEvent)
        MessageDispatcher::Register("OnSystemEvent", Bind(&systemDelegates, &MessageDelegates::Delegate));
    if (enableContentEvent)
        MessageDispatcher::Register("OnContentEvent", Bind(&contentDelegates, &MessageDelegates::Delegate));
    if (enableSpinButtonEvent)
        MessageDispatcher::Register("OnSpinButtonEvent", Bind(this, &InGameBehaviour::SpinButton));
}

void InGameBehaviour::OnDisable() {
    // Leaves all three channels whatever the flags say now, since a flag cleared while enabled
    // would otherwise leave its handler registered. The handler is found by equality, so each Bind
    // must match the one in OnEnable.
    MessageDispatcher::UnRegister("OnSystemEvent", Bind(&systemDelegates, &MessageDelegates::Delegate));
    MessageDispatcher::UnRegister("OnContentEvent", Bind(&contentDelegates, &MessageDelegates::Delegate));
    MessageDispatcher::UnRegister("OnSpinButtonEvent", Bind(this, &InGameBehaviour::SpinButton));
}

DESCRIBE(InGameBehaviour, Component,
         FIELDS(enableSystemEvent, enableContentEvent, enableSpinButtonEvent, onSystemReset, onEnterGame, onExitGame,
                onLeaveGame, onInitGame, onReadyGame, onEnterTurn, onExitTurn, onFailSpin, onSpinButton))

}
