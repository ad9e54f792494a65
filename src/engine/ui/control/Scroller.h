#pragma once

#include "engine/ui/control/Slider.h"

namespace Engine {

enum class ScrollEdge { Free, Elastic, Clamped };
ENUM_NAMES(ScrollEdge, Free, Elastic, Clamped)

// How a content moves behind a window: it follows a drag, stretches beyond the edges, glides on and springs back. Where
// the edges are, and who hears of a move, is up to the kind of view.
class Scroller : public UiComponent {
    OBJECT(Scroller)

    Ref<Rectangle> content;
    bool horizontal = false;
    bool vertical = true;
    float elasticity = 0.1f;  // seconds of the way back from beyond an edge
    bool inertia = true;

    void StopMovement() { velocity = {}; }
    // For a press on it, which is over where that stops it.
    void Catch(PointerEvent& event);

    void OnDragEnd(PointerEvent& event) override { EndDrag(event); }

protected:
    Scroller() = default;

    virtual const Rectangle* GetWindow() const = 0;
    virtual ScrollEdge GetEdge() const = 0;
    // The way back to the edges for a content that is moved by that much.
    virtual Vector2 CalculateOffset(Vector2 delta) = 0;
    // The content has another anchored position.
    virtual void OnMoved() = 0;

    // Only along the axes that scroll.
    void MoveTo(Vector2 position);
    // No further than to the edges.
    void MoveWithinEdges(Vector2 delta);

    // From here on it follows this pointer, and no other one that was there before.
    void BeginDrag(const PointerEvent& event);
    // Whether it was that pointer, and the player has let go by himself.
    bool EndDrag(const PointerEvent& event);
    // Where the pointer wants the content; none without a drag of its own.
    std::optional<Vector2> GetDragged(const PointerEvent& event) const;
    void DragTo(Vector2 position);
    // A frame of a drag, in which the content has moved by that much.
    void TrackVelocity(Vector2 moved, float step) { velocity = Lerp(velocity, moved * (1 / step), step * 10); }
    // A frame without one. A second leaves so much of the speed.
    void Glide(float step, float deceleration);

    Vector2 velocity;
    bool dragging = false;
    Vector2 contentStart;  // of the drag

private:
    int pointer = 0;
    Vector2 pointerStart;  // in the window's space
};

}
