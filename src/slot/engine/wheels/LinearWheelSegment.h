#pragma once

#include "core/Namespaces.h"
#include "engine/object/SceneEvent.h"
#include "engine/ui/layout/Rectangle.h"

namespace RedoDoror {

// A prize on a linear wheel. It is as long as its rectangle, and its places are those of the rectangle along the axis
// of the wheel.
class LinearWheelSegment : public Component {
    OBJECT(LinearWheelSegment)

    SceneEvent<> onEnterSelection, onExitSelection;  // as the pointer comes and goes
    SceneEvent<> onResetWheel;

    void OnCreate() override { initialPosition = rectTransform().GetAnchoredPosition(); }

    virtual float size() const { return Along(rectTransform().GetSize(), axis); }
    float position() const { return Along(rectTransform().GetAnchoredPosition(), axis); }
    float upperBoundPosition() const { return position() + size() / 2; }
    float lowerBoundPosition() const { return position() - size() / 2; }
    bool Contains(float place) const { return lowerBoundPosition() <= place && place <= upperBoundPosition(); }

    void MoveTo(float position);
    // Whether the pointer is on it from now on.
    virtual bool CheckWheelPointer(float pointerPosition);
    void ResetSegmentSelectionState();
    void ResetToInitialPosition() { rectTransform().SetAnchoredPosition(initialPosition); }

    Rectangle& rectTransform() const;

protected:
    explicit LinearWheelSegment(Axis axis) : axis(axis) {}

private:
    const Axis axis;
    mutable Ref<Rectangle> rectangle;
    Vector2 initialPosition;
    bool isSelected = false;
};

class HorizontalWheelSegment : public LinearWheelSegment {
    OBJECT(HorizontalWheelSegment)
    HorizontalWheelSegment() : LinearWheelSegment(Axis::Horizontal) {}
};

class VerticalWheelSegment : public LinearWheelSegment {
    OBJECT(VerticalWheelSegment)
    VerticalWheelSegment() : LinearWheelSegment(Axis::Vertical) {}
};

}
