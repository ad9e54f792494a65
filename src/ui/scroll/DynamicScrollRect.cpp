/*
 * Scrolls a content that may change its size on the way, and measures how far it went. Drags, the
 * wheel and the setters move the content; OnLateUpdate then compares it with shown, the state last
 * seen, and tells the listeners of any difference. Listeners may add or remove items and call
 * RebuildContentBounds, which corrects the content and shown together, so that this doesn't count
 * as scrolling. When nothing moves any more, restingAt lets frames pass without work until Wake
 * clears it.
 */
#include "ui/scroll/DynamicScrollRect.h"

#include "engine/object/World.h"
#include "engine/ui/canvas/CanvasGroup.h"

namespace RedoDoror {

bool DynamicScrollRect::IsInteractable() const { return interactable && CanvasGroup::AllowsInput(*sceneObject); }

int DynamicScrollRect::GetChildCount() const {
    if (!content) return 0;
    // Leaves out children that are destroyed but still attached.
    return static_cast<int>(std::ranges::count(content->sceneObject->GetChildren(), false, &SceneObject::IsDestroyed));
}

Rect DynamicScrollRect::GetBounds() const {
    if (!content) return {};
    // Measures the corners in the window's space, so that a scale or turn of the content is
    // included. The result is the upright box around them.
    const Matrix toWindow = GetViewRect().sceneObject->WorldMatrix().Inverse();
    Vector2 low{INFINITY, INFINITY}, high{-INFINITY, -INFINITY};
    for (const Vector3 corner : content->GetWorldCorners()) {
        const Vector2 at = toWindow.Point(corner);
        low = {std::min(low.x, at.x), std::min(low.y, at.y)};
        high = {std::max(high.x, at.x), std::max(high.y, at.y)};
    }
    return {low.x, low.y, high.x - low.x, high.y - low.y};
}

Rect DynamicScrollRect::GetContentBounds() const {
    Rect bounds = GetBounds();
    const Rect window = GetViewRect().GetRect();
    const Vector2 pivot = content ? content->GetPivot() : Vector2();
    // Widens a content shorter than the window to the window's length, split by the pivot. A
    // height of 60 in a window of 100 lacks 40: with pivot 1 all of it goes below and the top
    // stays, with pivot 0.5 each side gets 20.
    const auto fill = [](float& from, float& length, float room, float pivot) {
        from -= std::max(room - length, 0.0f) * pivot;
        length = std::max(room, length);
    };
    fill(bounds.x, bounds.width, window.width, pivot.x);
    fill(bounds.y, bounds.height, window.height, pivot.y);
    return bounds;
}

DynamicScrollRect::Shown DynamicScrollRect::GetShown() const {
    return {GetViewRect().GetRect(), GetBounds(), content ? content->GetAnchoredPosition() : Vector2()};
}

// Returns the way back to the edge for bounds that leave a gap after moving by delta. If the left
// edge would stand 5 inside the window, x is -5. When bounds are smaller than the window and both
// sides have a gap, left and top win. An axis that doesn't scroll gets 0.
Vector2 DynamicScrollRect::CalculateOffset(const Rect& bounds, Vector2 delta) const {
    if (movementType == ScrollEdge::Free) return {};
    const Rect window = GetViewRect().GetRect();
    const float left = bounds.x + delta.x - window.x, right = bounds.Right() + delta.x - window.Right();
    const float bottom = bounds.y + delta.y - window.y, top = bounds.Top() + delta.y - window.Top();
    return {!horizontal ? 0
            : left > 0  ? -left
            : right < 0 ? -right
                        : 0,
            !vertical    ? 0
            : top < 0    ? -top
            : bottom > 0 ? -bottom
                         : 0};
}

Vector2 DynamicScrollRect::GetNormalizedPosition() const {
    const Rect window = GetViewRect().GetRect(), bounds = GetContentBounds();
    const auto normalize = [](float scrolled, float hidden) {
        // A window of 100 over a content of 300 hides 200; with 50 scrolled past, the result is
        // 0.25. It isn't clamped, so a content pulled over its edge gives less than 0 or more than
        // 1. With nothing hidden it is 0 or 1, which avoids a division by zero.
        return hidden > 0 ? scrolled / hidden : scrolled > 0 ? 1.0f : 0.0f;
    };
    return {normalize(window.x - bounds.x, bounds.width - window.width),
            normalize(window.y - bounds.y, bounds.height - window.height)};
}

void DynamicScrollRect::SetNormalizedPosition(Vector2 position) {
    SetNormalizedPosition(position.x, Axis::Horizontal);
    SetNormalizedPosition(position.y, Axis::Vertical);
}

void DynamicScrollRect::SetNormalizedPosition(float value, Axis axis) {
    // Bounds from before the first layout would give a wrong way.
    EnsureLayoutHasRebuilt();
    if (!content) return;
    const Rect window = GetViewRect().GetRect(), bounds = GetContentBounds();
    const float hidden = Along(bounds.Size() - window.Size(), axis);
    // What is scrolled now less what should be: with 50 of 200 scrolled, a value of 0.75 gives 50
    // - 150 = -100, so the content goes 100 to the left.
    const float way = Along(Vector2{window.x - bounds.x, window.y - bounds.y}, axis) - value * hidden;
    if (std::abs(way) <= 0.01f) return;
    Vector2 position = content->GetAnchoredPosition();
    Along(position, axis) += way;
    // Otherwise the content would glide on from the new place.
    Along(velocity, axis) = 0;
    content->SetAnchoredPosition(position);
    Wake();
}

Vector2 DynamicScrollRect::GetDirection() const {
    if (horizontal == vertical) return {};
    return horizontal ? Vector2{-1, 0} : Vector2{0, 1};
}

float DynamicScrollRect::GetNormalizedDisplacement() const {
    return maximumDisplacement > 0 ? Clamp01(displacement / maximumDisplacement) : 0;
}

void DynamicScrollRect::SetNormalizedDisplacement(float value) {
    if (!content) return;
    // With a maximum of 1000, 200 scrolled and a value of 0.5, 300 are missing, of which one call
    // goes 100. The displacement itself follows only in OnLateUpdate.
    const float way = std::clamp(maximumDisplacement * value - displacement, -maximumVelocity, maximumVelocity);
    MoveWithinEdges(GetDirection() * way);
}

int DynamicScrollRect::ApproximateMaximumDisplacement(float padding, float size, float spacing, int count) {
    // 20 items of 50 with spacing 5 and padding 10 make 1000 + 95 + 10 = 1105. A window of 300 at
    // scale 1 leaves 805 to scroll and shows five whole items.
    float total = static_cast<float>(count) * size + padding + static_cast<float>(count - 1) * spacing;
    int displayed = 0;
    if (content && horizontal != vertical) {
        const Axis axis = horizontal ? Axis::Horizontal : Axis::Vertical;
        const float window = Along(GetViewRect().GetSize(), axis);
        const float scale = Along(Vector2(content->sceneObject->transform.scale), axis);
        const float item = (size + spacing) * scale;
        total = total * scale - window;
        if (item > 0) displayed = static_cast<int>(window / item);
    }
    // An estimate can only raise the maximum, never take back what was already scrolled.
    maximumDisplacement = std::max(maximumDisplacement, total);
    return displayed;
}

void DynamicScrollRect::RebuildContentBounds() {
    if (!content) return;
    // Counts from the last time shown was taken, and treats all of the growth as lying at the
    // start. Three new rows of 50 at the top push the others down by 150, so the content goes up
    // by 150; rows that leave give a negative growth and the opposite way.
    const Vector2 growth = GetBounds().Size() - shown.content.Size();
    const Vector2 shift{horizontal ? -growth.x : 0, vertical ? growth.y : 0};
    contentStart = contentStart + shift;
    // Without this, OnLateUpdate would take the shift for scrolling and add it to the
    // displacement.
    shown.position = shown.position + shift;
    MoveTo(content->GetAnchoredPosition() + shift);
}

void DynamicScrollRect::EnsureLayoutHasRebuilt() {
    // Never starts a layout from within a running one.
    if (!hasRebuiltLayout && !Layout::IsRunning()) Layout::Run();
}

void DynamicScrollRect::OnEnable() {
    Layout::TellWhenDone(*this);
    // A new size leaves the transform as it was, so the comparison with restingAt alone would miss
    // it.
    if (content) content->onResized.Add(Bind(this, &DynamicScrollRect::Wake));
    GetViewRect().onResized.Add(Bind(this, &DynamicScrollRect::Wake));
    Wake();
}

void DynamicScrollRect::OnDisable() {
    if (content) content->onResized.Remove(Bind(this, &DynamicScrollRect::Wake));
    GetViewRect().onResized.Remove(Bind(this, &DynamicScrollRect::Wake));
    hasRebuiltLayout = dragging = false;
    StopMovement();
}

void DynamicScrollRect::OnLaidOut() {
    if (!IsActive()) return;
    hasRebuiltLayout = true;
    // What the layout moved becomes the state to compare with, not a scroll to report.
    shown = GetShown();
}

void DynamicScrollRect::OnLateUpdate() {
    if (!content || restingAt == content->sceneObject->transform) return;
    Wake();
    EnsureLayoutHasRebuilt();
    if (!std::exchange(initialized, true)) {
        // Listeners make the first items here; shown is taken again afterwards, so that these
        // don't count as movement.
        onInitialized();
        shown = GetShown();
    }
    const float step = World::Current().clock.realDelta;
    // While time stands still nothing glides, but restingAt stays empty and the next frame looks
    // again.
    if (step <= 0) return;
    if (!dragging) Glide(step, decelerationRate);
    else if (inertia) TrackVelocity(content->GetAnchoredPosition() - shown.position, step);
    const Shown now = GetShown();
    if (now == shown) {
        // Rests only without a drag and without speed, as a held or slowly gliding content can
        // look unchanged for one frame.
        if (!dragging && velocity == Vector2()) restingAt = content->sceneObject->transform;
        return;
    }
    // Known before the listeners are told, as those that make items change the content again.
    const Vector2 moved = now.position - shown.position;
    shown = now;
    onValueChanged(GetNormalizedPosition());
    // A vertical content that went up by 30 adds 30, and takes it away again on the way down.
    displacement += Dot(moved, GetDirection());
    maximumDisplacement = std::max(maximumDisplacement, displacement);
    onDisplacementChanged(GetNormalizedDisplacement());
}

void DynamicScrollRect::OnGrab(PointerEvent& event) {
    if (draggable) Catch(event);
}

void DynamicScrollRect::OnDragBegin(PointerEvent& event) {
    if (!content || !draggable || !IsInteractable()) return;
    BeginDrag(event);
    Wake();
}

void DynamicScrollRect::OnDrag(PointerEvent& event) {
    const auto dragged = GetDragged(event);
    if (!dragged || !draggable || !IsInteractable()) return;
    Vector2 position = *dragged;
    if (horizontal != vertical) {
        const Axis axis = horizontal ? Axis::Horizontal : Axis::Vertical;
        const float last = Along(shown.position, axis);
        // Measured from the last state seen, not from the last event, so several events in one
        // frame share the limit. From 200 with a limit of 100, a drag to 450 ends at 300, and
        // listeners can make items before it goes on.
        Along(position, axis) = std::clamp(Along(position, axis), last - maximumVelocity, last + maximumVelocity);
    }
    DragTo(position);
}

void DynamicScrollRect::OnScroll(PointerEvent& event) {
    // Doesn't ask for draggable, so the wheel also works where dragging is off.
    if (!content || !IsInteractable()) return;
    Vector2 delta{event.scroll.x, -event.scroll.y};
    // With one axis to scroll along, a turn along the other one counts when it is the stronger.
    if (horizontal != vertical) {
        const Axis axis = horizontal ? Axis::Horizontal : Axis::Vertical;
        const float own = Along(delta, axis), other = horizontal ? delta.y : delta.x;
        delta = {};
        Along(delta, axis) = std::abs(other) > std::abs(own) ? other : own;
    }
    delta = delta * scrollSensitivity;
    // Shortens the step but keeps its direction: five notches of 27 make 135 and become 100.
    if (const float length = Length(delta); length > maximumVelocity) delta = delta * (maximumVelocity / length);
    MoveWithinEdges(delta);
}

DESCRIBE(DynamicScrollRect, Scroller,
         FIELDS(interactable, draggable, viewport, movementType, decelerationRate, scrollSensitivity, maximumVelocity,
                onInitialized, onValueChanged, onDisplacementChanged),
         OPERATIONS(SetHorizontalNormalizedPosition, SetVerticalNormalizedPosition, SetNormalizedDisplacement))

}
