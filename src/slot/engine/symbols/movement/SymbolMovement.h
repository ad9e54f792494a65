#pragma once

#include "core/spin/SpinSequenceSource.h"
#include "engine/object/Component.h"

namespace RedoDoror {

// Moves a symbol by itself, on reels that don't scroll.
class SymbolMovement : public Component {
    OBJECT(SymbolMovement)

    SpinState GetSpinState() const { return spinState; }
    bool IsSpinning() const { return spinState == SpinState::Spinning; }
    bool IsStopping() const { return spinState == SpinState::Stopping; }
    bool IsPrepareStopped() const { return spinState == SpinState::PrepareStopped; }
    bool IsStopped() const { return spinState == SpinState::Stopped; }

    virtual float GetVelocity() const = 0;
    // Its state is Spinning from then on, unless it is where it belongs.
    virtual void Spin() = 0;
    virtual void Stop() = 0;
    // At once.
    virtual void ForceStop() = 0;

protected:
    SymbolMovement() = default;

    SpinState spinState = SpinState::Stopped;
};

}
