#include "slot/engines2/keno/KenoInstance.h"

namespace RedoDoror::Keno {

namespace {

// While it is enabled, hands the mediator's news to what content has bound, together with its own scene object. So one
// on a spot offers every ball to that spot.
class KenoListener : public Component {
    OBJECT(KenoListener)

    Ref<KenoMediator> mediator;

    void OnEnable() override { Subscribe(true); }
    void OnDisable() override { Subscribe(false); }

protected:
    virtual void Subscribe(bool listens) = 0;

    template <auto BOUND, class Self, class Data>
    static void Tie(Self* self, Callbacks<Data&>& subscribers, bool listens) {
        const auto forward = Bind(self, &Self::template Forward<BOUND, Data>);
        if (listens) subscribers.Add(forward);
        else subscribers.Remove(forward);
    }
    template <auto BOUND, class Data>
    void Forward(Data& data) {
        [&]<class Self>(KenoEvent Self::*bound) { (static_cast<Self*>(this)->*bound)(data, *sceneObject); }(BOUND);
    }
};
DESCRIBE(KenoListener, Component, FIELDS(mediator))

class KenoBehaviour : public KenoListener {
    OBJECT(KenoBehaviour)

    KenoEvent onReady, onPlay, onStop, onWait;

    void Subscribe(bool listens) override {
        Tie<&KenoBehaviour::onReady>(this, mediator->onReady, listens);
        Tie<&KenoBehaviour::onPlay>(this, mediator->onPlay, listens);
        Tie<&KenoBehaviour::onStop>(this, mediator->onStop, listens);
        Tie<&KenoBehaviour::onWait>(this, mediator->onWait, listens);
    }
};
DESCRIBE(KenoBehaviour, KenoListener, FIELDS(onReady, onPlay, onStop, onWait))

class SpotBehaviour : public KenoListener {
    OBJECT(SpotBehaviour)

    SpotEvent onPick, onUnpick, onPickFail, onCatch, onRelease;

    void Subscribe(bool listens) override {
        Tie<&SpotBehaviour::onPick>(this, mediator->onPick, listens);
        Tie<&SpotBehaviour::onUnpick>(this, mediator->onUnpick, listens);
        Tie<&SpotBehaviour::onPickFail>(this, mediator->onPickFail, listens);
        Tie<&SpotBehaviour::onCatch>(this, mediator->onCatch, listens);
        Tie<&SpotBehaviour::onRelease>(this, mediator->onRelease, listens);
    }
};
DESCRIBE(SpotBehaviour, KenoListener, FIELDS(onPick, onUnpick, onPickFail, onCatch, onRelease))

class BallBehaviour : public KenoListener {
    OBJECT(BallBehaviour)

    BallEvent onDrawn, onDrawing, onCatch, onRelease;

    void Subscribe(bool listens) override {
        Tie<&BallBehaviour::onDrawn>(this, mediator->onDrawn, listens);
        Tie<&BallBehaviour::onDrawing>(this, mediator->onDrawing, listens);
        Tie<&BallBehaviour::onCatch>(this, mediator->onCatchBall, listens);
        Tie<&BallBehaviour::onRelease>(this, mediator->onReleaseBall, listens);
    }
};
DESCRIBE(BallBehaviour, KenoListener, FIELDS(onDrawn, onDrawing, onCatch, onRelease))

}

}
