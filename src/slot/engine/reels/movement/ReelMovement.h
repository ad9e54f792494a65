#pragma once

#include "engine/object/SceneEvent.h"
#include "slot/engine/reels/movement/SpinMovement.h"

namespace RedoDoror {

class BaseReel;

// Makes the reel on the same scene object spin, and stops it at its next index.
class ReelMovement : public SpinMovement {
    OBJECT(ReelMovement)

    SceneEvent<Ref<BaseReel>> onPrepareStopped, onTargetPosition, onStopped;

    BaseReel& reel() const;
    // The reel that it moves, for a movement that stands elsewhere.
    void SetReel(BaseReel& value) { itsReel = &value; }

    virtual void SetSpinState(SpinState value) { spinState = value; }

    virtual void Play(int actionIndex) = 0;
    virtual void Play(const std::string& actionName) = 0;

    // Tell the listeners and the machine. However often they are called, the reel counts once.
    void OnSpin();
    void OnPrepareStopped();
    void OnStopped();

    // From symbols that move by themselves.
    virtual void OnSpinSymbol() {}
    virtual void OnPrepareStoppedSymbol(int /*row*/) {}
    virtual void OnStoppedSymbol(int /*row*/) {}

protected:
    ReelMovement() = default;

private:
    mutable Ref<BaseReel> itsReel;
    bool counted = false;  // among the spinning reels of the machine
};

}
