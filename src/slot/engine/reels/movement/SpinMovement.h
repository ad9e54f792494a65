#pragma once

#include "core/spin/SpinSequenceSource.h"
#include "engine/object/Component.h"

namespace RedoDoror {

// Makes something spin, and stops it where it belongs.
class SpinMovement : public Component {
    OBJECT(SpinMovement)

    SpinState GetSpinState() const { return spinState; }
    bool IsSpinning() const { return spinState == SpinState::Spinning; }
    bool IsStopping() const { return spinState == SpinState::Stopping; }
    bool IsPrepareStopped() const { return spinState == SpinState::PrepareStopped; }
    bool IsStopped() const { return spinState == SpinState::Stopped; }

    // Upwards, in units a second.
    virtual float GetVelocity() const = 0;
    // Its state is Spinning from then on, unless it is where it belongs.
    virtual void Spin() = 0;
    virtual void Stop() = 0;
    // As soon as it can.
    virtual void ForceStop() = 0;

protected:
    SpinMovement() = default;

    SpinState spinState = SpinState::Stopped;
};

}
