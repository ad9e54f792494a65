/*
 * Components that let a scene object react to a game's news. Each OnEnable connects callback lists
 * of the mediator to the component's own events through Forward, and the three kinds differ in
 * whose news they take: the game's, the spots' or the balls'.
 */
#include "slot/engines2/keno/KenoInstance.h"
#include "slot/engines2/mediators/EventRelay.h"

namespace RedoDoror::Keno {

namespace {

// While it is enabled, hands the mediator's news to what content has bound, together with its own scene object. So one
// on a spot offers every ball to that spot.
class KenoListener : public EventRelay {
    OBJECT(KenoListener)

    Ref<KenoMediator> mediator;

protected:
    template <class Data>
    void Forward(Callbacks<Data&>& news, const KenoEvent& bound) {
        // The event is captured by reference, so it must live as long as the connection; those
        // passed here are members of the listener itself. The agent is this listener's scene
        // object, not that of the sender.
        Connect(*mediator, news, [this, &bound](Data& data) { bound(data, *sceneObject); });
    }
};
DESCRIBE(KenoListener, EventRelay, FIELDS(mediator))

class KenoBehaviour : public KenoListener {
    OBJECT(KenoBehaviour)

    KenoEvent onReady, onPlay, onStop, onWait;

    void OnEnable() override {
        Forward(mediator->onReady, onReady);
        Forward(mediator->onPlay, onPlay);
        Forward(mediator->onStop, onStop);
        Forward(mediator->onWait, onWait);
    }
};
DESCRIBE(KenoBehaviour, KenoListener, FIELDS(onReady, onPlay, onStop, onWait))

class SpotBehaviour : public KenoListener {
    OBJECT(SpotBehaviour)

    SpotEvent onPick, onUnpick, onPickFail, onCatch, onRelease;

    void OnEnable() override {
        Forward(mediator->onPick, onPick);
        Forward(mediator->onUnpick, onUnpick);
        Forward(mediator->onPickFail, onPickFail);
        Forward(mediator->onCatch, onCatch);
        Forward(mediator->onRelease, onRelease);
    }
};
DESCRIBE(SpotBehaviour, KenoListener, FIELDS(onPick, onUnpick, onPickFail, onCatch, onRelease))

class BallBehaviour : public KenoListener {
    OBJECT(BallBehaviour)

    BallEvent onDrawn, onDrawing, onCatch, onRelease;

    void OnEnable() override {
        Forward(mediator->onDrawn, onDrawn);
        Forward(mediator->onDrawing, onDrawing);
        // The mediator has separate lists for balls and spots. Its onCatch would compile here just
        // as well, since Forward takes any data type, but it would bring spots.
        Forward(mediator->onCatchBall, onCatch);
        Forward(mediator->onReleaseBall, onRelease);
    }
};
DESCRIBE(BallBehaviour, KenoListener, FIELDS(onDrawn, onDrawing, onCatch, onRelease))

}

}
