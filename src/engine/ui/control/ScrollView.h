#pragma once

#include "engine/ui/control/Scroller.h"

namespace Engine {

// Moves a content behind the window that is the rectangle right above the content.
class ScrollView : public Scroller {
    OBJECT(ScrollView)

    ScrollEdge edge = ScrollEdge::Elastic;
    float deceleration = 0.135f;  // what a second leaves of the speed
    float wheelStep = 40;         // units for a notch
    Ref<Scrollbar> horizontalBar;
    Ref<Scrollbar> verticalBar;
    SceneEvent<Vector2> onChanged;  // the position, after every move

    // How far the content is scrolled: 0 at its left or bottom, 1 at its right or top.
    Vector2 GetPosition() const;
    void SetPosition(Vector2 position);
    void SetPosition(Axis axis, float position);

    void OnEnable() override;
    void OnDisable() override;
    void OnGrab(PointerEvent& event) override { Catch(event); }
    void OnDragBegin(PointerEvent& event) override;
    void OnDrag(PointerEvent& event) override;
    void OnScroll(PointerEvent& event) override;

protected:
    const Rectangle* GetWindow() const override;
    ScrollEdge GetEdge() const override { return edge; }
    Vector2 CalculateOffset(Vector2 delta) override;
    void OnMoved() override;

private:
    // The window and the content along an axis, in the window's space.
    struct Extent {
        float windowFrom, windowLength, from, length;
        float Hidden() const { return length - windowLength; }
    };
    Extent GetExtent(Axis axis) const;
    // How far the content would be from where the edges want it, when moved by that much.
    float GetOverrun(Axis axis, float moved) const;
    bool Scrolls(Axis axis) const { return axis == Axis::Horizontal ? horizontal : vertical; }
    void Settle();
    void ShowBars();
    void OnHorizontalBar(float value) { SetPosition(Axis::Horizontal, value); }
    void OnVerticalBar(float value) { SetPosition(Axis::Vertical, value); }
    // Runs while the content is dragged or moves by itself.
    Routine Move();

    SoleRoutine moving;
};

}
