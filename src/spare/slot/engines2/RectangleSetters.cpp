/*
 * Places and sizes rectangles, at once or along a curve, and scales sprites to fit one.
 * RectangleSetter packs a rectangle into a Vector4 and back; SetRectTransform writes it directly,
 * while RectTransformCurveTweener moves there over several frames. SpriteSizeFitter stands apart:
 * it compares a sprite's size with a target rectangle and writes the scale of its own object.
 */
#include "core/Namespaces.h"
#include "engine/draw/sprite/SpriteRenderer.h"
#include "engine/motion/curve/Curve.h"
#include "engine/object/World.h"
#include "engine/ui/layout/Rectangle.h"

namespace RedoDoror::Layout {

// Takes its rectangle as one value: the anchored position, then the size beyond its anchors.
class RectangleSetter : public Component {
    OBJECT(RectangleSetter)

    bool reverseHorizontal = false, reverseVertical = false;  // of the position

protected:
    RectangleSetter() = default;

    // Mirrors the position and leaves the size alone: with reverseHorizontal, (10, 20, 30, 40)
    // becomes (-10, 20, 30, 40).
    Vector4 Reversed(Vector4 rect) const {
        return {reverseHorizontal ? -rect.x : rect.x, reverseVertical ? -rect.y : rect.y, rect.z, rect.w};
    }
    Vector4 GetRect() const {
        const Vector2 position = rectTransform().GetAnchoredPosition(), size = rectTransform().GetSizeDelta();
        return {position.x, position.y, size.x, size.y};
    }
    void SetRect(Vector4 rect) const {
        rectTransform().SetAnchoredPosition({rect.x, rect.y});
        rectTransform().SetSizeDelta({rect.z, rect.w});
    }

private:
    // Adds a Rectangle where the object has none, so even reading through GetRect can change the
    // object.
    Rectangle& rectTransform() const { return *sceneObject->GetOrAdd<Rectangle>(); }
};
DESCRIBE(RectangleSetter, Component, FIELDS(reverseHorizontal, reverseVertical))

class SetRectTransform : public RectangleSetter {
    OBJECT(SetRectTransform)

    void UpdateRectTransform(Vector4 rect) { SetRect(Reversed(rect)); }
};
DESCRIBE(SetRectTransform, RectangleSetter, OPERATIONS(UpdateRectTransform))

class RectTransformCurveTweener : public RectangleSetter {
    OBJECT(RectTransformCurveTweener)

    Curve curve;
    float animationTime = 0;

    // One that still runs is ended first.
    void Play(Vector4 newRect) {
        // Must run before target changes. It puts the rectangle at the old target, from which the
        // new run then starts; called later, it would jump to the new one.
        Skip();
        target = Reversed(newRect);
        runHandle = UpdateRectTransformCoroutine();
    }
    // Starts a run just to end it: Skip stops it and sets target. Where it isn't running any more,
    // the routine has already set target itself.
    void PlayImmediatly(Vector4 newRect) {
        Play(newRect);
        Skip();
    }
    void Skip() {
        // Without a run there is nothing to finish, and target may be out of date, so the
        // rectangle stays where it is.
        if (!runHandle.IsRunning()) return;
        runHandle.Stop();
        SetRect(target);
    }

private:
    Routine UpdateRectTransformCoroutine() {
        // Read once, so that each frame is reckoned from the same start and no error builds up.
        const Vector4 start = GetRect();
        for (float time = 0; time < animationTime;) {
            // With animationTime 2 and time 0.5 the curve is asked at 0.25. If it answers 0.25, an
            // x going from 0 to 100 stands at 25.
            SetRect(start + (target - start) * curve(time / animationTime));
            time += World::Current().clock.delta;
            co_await NextFrame();
        }
        // The loop ends before the curve is asked at 1, so this makes the end exact. It is also
        // the only step when animationTime is zero or less.
        SetRect(target);
    }

    Vector4 target;
    SoleRoutine runHandle;
};
DESCRIBE(RectTransformCurveTweener, RectangleSetter, FIELDS(curve, animationTime),
         OPERATIONS(Play, PlayImmediatly, Skip))

// Scales the sprite beside it so that it covers a rectangle.
class SpriteSizeFitter : public Component {
    OBJECT(SpriteSizeFitter)

    enum class FitMode { Unconstrained, FitToOrigin, FitToTarget };

    Ref<Rectangle> target;
    FitMode horizontalFit = FitMode::Unconstrained, verticalFit = FitMode::Unconstrained;

    void OnUpdate() override {
        for (const Axis axis : {Axis::Horizontal, Axis::Vertical}) {
            if (ModeOf(axis) == FitMode::FitToTarget) HandleSelfFittingAlongAxis(axis);
            // Unlike SetOriginHorizontal and SetOriginVertical, this leaves the scale alone while
            // there is no target or sprite.
            if (ModeOf(axis) == FitMode::FitToOrigin && CanFit()) ScaleOf(axis) = 1;
        }
    }

    void SetLayoutHorizontal() { HandleSelfFittingAlongAxis(Axis::Horizontal); }
    void SetLayoutVertical() { HandleSelfFittingAlongAxis(Axis::Vertical); }
    void SetOriginHorizontal() { ScaleOf(Axis::Horizontal) = 1; }
    void SetOriginVertical() { ScaleOf(Axis::Vertical) = 1; }

private:
    void HandleSelfFittingAlongAxis(Axis axis) {
        // CanFit has to be asked before GetSize, which reads the sprite unchecked. A size of zero
        // would divide by zero below.
        if (ModeOf(axis) == FitMode::Unconstrained || !CanFit() || GetSize(axis) == 0) return;
        // A target 300 wide and a sprite 100 wide give a scale of 3. The axes are fitted apart, so
        // the proportions of the sprite may change.
        ScaleOf(axis) = GetFitSize(axis) / GetSize(axis);
    }
    bool CanFit() const { return target && Get<SpriteRenderer>() && Get<SpriteRenderer>()->sprite; }
    float GetFitSize(Axis axis) const { return Along(target->GetSize(), axis); }
    float GetSize(Axis axis) const { return Along(Get<SpriteRenderer>()->sprite->GetSize(), axis); }
    FitMode ModeOf(Axis axis) const { return axis == Axis::Horizontal ? horizontalFit : verticalFit; }
    // Gives a reference into the object's transform, so assigning to the result scales the object.
    float& ScaleOf(Axis axis) const {
        Vector3& scale = sceneObject->transform.scale;
        return axis == Axis::Horizontal ? scale.x : scale.y;
    }
};
ENUM_NAMES(SpriteSizeFitter::FitMode, Unconstrained, FitToOrigin, FitToTarget)
DESCRIBE(SpriteSizeFitter, Component, FIELDS(target, horizontalFit, verticalFit),
         OPERATIONS(SetLayoutHorizontal, SetLayoutVertical, SetOriginHorizontal, SetOriginVertical))

}
