/*
 * Lets a context start an action list through the common Play call; with no list set, the call
 * does nothing.
 */
#include "graph/tasks/ActionListPlayer.h"
#include "ui/context/ContextCompositor.h"
#include "ui/context/ContextProperties.h"

namespace RedoDoror {

namespace {

class ContextActionListPlayer : public ContextCompositor, public IContextPlayer {
    OBJECT(ContextActionListPlayer)

    Ref<ActionListPlayer> actionListPlayer;

    void Play() override {
        if (actionListPlayer) actionListPlayer->Play();
    }
};
DESCRIBE(ContextActionListPlayer, ContextCompositor, FIELDS(actionListPlayer))

}

}
