#pragma once

#include "engine/ui/control/Slider.h"

namespace Engine {

enum class ScrollEdge { Free, Elastic, Clamped };
ENUM_NAMES(ScrollEdge, Free, Elastic, Clamped)

// Moves a content behind the window that is the rectangle right above the content.
class ScrollView : public UiComponent {
    OBJECT(ScrollView)

    Ref<Rectangle> content;
    bool horizontal = false;
    bool vertical = true;
    ScrollEdge edge = ScrollEdge::Elastic;
    float elasticity = 0.1f;  // seconds of the way back from beyond an edge
    bool inertia = true;
    float deceleration = 0.135f;  // what a second leaves of the speed
    float wheelStep = 40;         // units for a notch
    Ref<Scrollbar> horizontalBar;
    Ref<Scrollbar> verticalBar;
    SceneEvent<Vector2> onChanged;  // the position, after every move

    // How far the content is scrolled: 0 at its left or bottom, 1 at its right or top.
    Vector2 GetPosition() const;
    void SetPosition(Vector2 position);
    void SetPosition(Axis axis, float position);
    void Stop() { velocity = {}; }
    // What is left of a pull beyond an edge of a window with that room: the further, the harder.
    static float Stretch(float pull, float room);

    void OnEnable() override;
    void OnDisable() override;
    void OnGrab(PointerEvent&) override { Stop(); }
    void OnDragBegin(PointerEvent& event) override;
    void OnDrag(PointerEvent& event) override;
    void OnDragEnd(PointerEvent&) override { isDragged = false; }
    void OnScroll(PointerEvent& event) override;

private:
    // The window and the content along an axis, in the window's space.
    struct Extent {
        float windowFrom, windowLength, from, length;
        float Hidden() const { return length - windowLength; }
    };
    Extent GetExtent(Axis axis) const;
    // How far the content would be from where the edges want it, with that anchored position.
    float GetOverrun(Axis axis, Vector2 place) const;
    const Rectangle* GetWindow() const;
    bool Scrolls(Axis axis) const { return axis == Axis::Horizontal ? horizontal : vertical; }
    void MoveTo(Vector2 place);
    void Settle();
    void ShowBars();
    void OnHorizontalBar(float value) { SetPosition(Axis::Horizontal, value); }
    void OnVerticalBar(float value) { SetPosition(Axis::Vertical, value); }
    // Runs while the content is dragged or moves by itself.
    Routine Move();

    Vector2 velocity;
    bool isDragged = false;
    Vector2 dragStart;  // of the pointer, in the window's space
    Vector2 contentStart;
    Routine moving;
};

}
