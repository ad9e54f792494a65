/*
 * Puts a scene object on a spline and turns it along the path. Each update brings position into
 * the range of the path and hands it to UpdateWalker, which the 2D walker overrides. MoveTo starts
 * a routine that changes only position, so the updates do the placing; it needs spline to be set.
 */
#include "ui/effects/splines/SplineWalker.h"

#include "engine/motion/animator/Animator.h"
#include "engine/object/World.h"

namespace RedoDoror {

void SplineWalker::OnUpdate() {
    if (spline) UpdateWalker(GetClampedProgress());
}

float SplineWalker::GetClampedProgress() const {
    if (!spline->loop) return Clamp01(position);
    // The part keeps the sign of position: 2.25 gives 0.25, and -0.25 is raised to 0.75.
    const float part = position - std::trunc(position);
    return part < 0 ? part + 1 : part;
}

void SplineWalker::Place(Vector3 point) {
    if (positionMode == PositionMode::World) sceneObject->SetWorldPosition(point);
    else sceneObject->transform.position = point;
}

void SplineWalker::UpdateWalker(float progress) {
    Place(spline->GetPoint(progress));
    const Vector3 ahead = spline->GetDirection(progress);
    if (ahead == Vector3()) return;
    // Rounding can bring a unit vector slightly past 1, where asin has no result.
    const float up = std::asin(std::clamp(ahead.y, -1.0f, 1.0f)), around = std::atan2(ahead.x, ahead.z);
    sceneObject->SetWorldRotation(Quaternion::Angles({-up / DEGREES, around / DEGREES, 0}));
}

void SplineWalker::MoveTo(float target, float velocity, int accuracy) {
    routine = MoveToRoutine(Clamp01(target), velocity, accuracy);
}

Routine SplineWalker::MoveToRoutine(float target, float velocity, int accuracy) {
    position = GetClampedProgress();
    float remaining = target - position;
    // The target lies against the velocity, so the way leads round: forwards from 0.8 to 0.2 it is
    // -0.6 + 1 = 0.4.
    if (remaining * velocity < 0) remaining += velocity > 0 ? 1 : -1;
    for (;;) {
        const float next = spline->MoveAlong(position, velocity * World::Current().clock.delta, accuracy);
        // Counted before position is wrapped, as the jump from 1 to 0 would otherwise count as
        // way.
        remaining -= next - position;
        if (remaining * velocity <= 0) break;
        position = next;
        position = GetClampedProgress();
        co_await NextFrame();
    }
    position = target;
}

void SplineWalker2D::UpdateWalker(float progress) {
    Place(spline->GetPoint(progress));
    const Vector3 ahead = spline->GetDirection(progress);
    const float angle = std::atan2(-ahead.x, ahead.y) / DEGREES;  // from the top, counterclockwise
    if (applyRotation) sceneObject->SetWorldRotation(Quaternion::Axis({0, 0, 1}, angle));
    if (!animator || segmentCount <= 0) return;
    const auto count = static_cast<float>(segmentCount);
    // Half a sector is added so that sector 0 lies evenly around the top. With 4 sectors, a path
    // to the right has an angle of -90, which gives 0.25 + 0.125 = 0.375 and thus sector 1.
    const float clockwise = (angle > 0 ? 360 - angle : -angle) / 360 + 0.5f / count;
    animator->SetInt("Rotation", static_cast<int>((clockwise < 1 ? clockwise : clockwise - 1) * count));
}

DESCRIBE(SplineWalker, Component, FIELDS(spline, position, positionMode), OPERATIONS(MoveTo))
DESCRIBE(SplineWalker2D, SplineWalker, FIELDS(applyRotation, animator, segmentCount))

}
