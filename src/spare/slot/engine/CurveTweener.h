#pragma once

#include "core/Namespaces.h"
#include "engine/motion/curve/Curve.h"
#include "engine/object/Component.h"

namespace RedoDoror {

// Shows a change over some time, along a curve. Whoever begins another one completes it first.
class CurveTweener : public Component {
    OBJECT(CurveTweener)

    Curve curve;  // from 0 to 1
    float animationTime = 0;

    void OnDisable() override { Skip(); }
    // To its end, if it runs.
    void Skip();

protected:
    CurveTweener() = default;

    void Start() { tween = Tween(); }
    virtual void Show(float way) = 0;

private:
    Routine Tween();

    SoleRoutine tween;
    bool isRunning = false;
};

}
