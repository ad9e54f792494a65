#pragma once

#include "ui/effects/splines/BezierSpline.h"

namespace Engine {
class Animator;
}

namespace RedoDoror {

// Puts its scene object on a path, and lets it look ahead. Clips and calls move it.
class SplineWalker : public Component {
    OBJECT(SplineWalker)

    enum class PositionMode {
        Local,  // the path's places in the world are taken as places in the parent
        World,
    };

    Ref<BezierSpline> spline;
    float position = 0;  // from 0 at the start of the path to 1 at its end, and on round a loop
    PositionMode positionMode = PositionMode::World;

    // Travels there, with a velocity below 0 backwards; on a path that is passed over its end if need be. More accuracy
    // keeps it at an even speed.
    void MoveTo(float target, float velocity, int accuracy);

    void OnUpdate() override;

protected:
    virtual float GetClampedProgress() const;
    virtual void UpdateWalker(float progress);
    void Place(Vector3 point);

private:
    Routine MoveToRoutine(float target, float velocity, int accuracy);

    SoleRoutine routine;
};
ENUM_NAMES(SplineWalker::PositionMode, Local, World)

// The same for pictures: it turns only about the view axis, or shows its direction by an animator.
class SplineWalker2D : public SplineWalker {
    OBJECT(SplineWalker2D)

    bool applyRotation = false;
    Ref<Animator> animator;  // its "Rotation" becomes the number of the sector, clockwise from 0 around the top
    int segmentCount = 4;

protected:
    void UpdateWalker(float progress) override;
};

}
