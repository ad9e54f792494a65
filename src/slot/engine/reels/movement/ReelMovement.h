#pragma once

#include "core/spin/SpinSequenceSource.h"
#include "engine/object/Component.h"

namespace RedoDoror {

class BaseReel;

// Makes the reel on the same scene object spin, and stops it at its next index.
class ReelMovement : public Component {
    OBJECT(ReelMovement)

    BaseReel& reel() const;
    // The reel that it moves, for a movement that stands elsewhere.
    void SetReel(BaseReel& value) { itsReel = &value; }

    SpinState GetSpinState() const { return spinState; }
    virtual void SetSpinState(SpinState value) { spinState = value; }
    bool IsSpinning() const { return spinState == SpinState::Spinning; }
    bool IsStopping() const { return spinState == SpinState::Stopping; }
    bool IsPrepareStopped() const { return spinState == SpinState::PrepareStopped; }
    bool IsStopped() const { return spinState == SpinState::Stopped; }

    // Upwards, in units a second.
    virtual float GetVelocity() const = 0;
    // Its state is Spinning from then on.
    virtual void Spin() = 0;
    virtual void Stop() = 0;
    // As soon as it can.
    virtual void ForceStop() = 0;
    virtual void Play(int actionIndex) = 0;
    virtual void Play(const std::string& actionName) = 0;

    // From symbols that move by themselves.
    virtual void OnSpinSymbol() {}
    virtual void OnPrepareStoppedSymbol(int /*row*/) {}
    virtual void OnStoppedSymbol(int /*row*/) {}

protected:
    ReelMovement() = default;

    // Tell the machine. However often they are called, the reel counts once.
    void TellSpin();
    void TellPrepareStopped();
    void TellStopped();

    SpinState spinState = SpinState::Stopped;

private:
    mutable Ref<BaseReel> itsReel;
    bool counted = false;  // among the spinning reels of the machine
};

}
