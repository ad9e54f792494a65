/*
 * Scrolls a content by drag, wheel, scrollbar and leftover speed. Scroller does most of the moving
 * and asks back for the window and the offset to the edges; GetExtent measures both along one
 * axis, and overrun, position and bars are derived from it. A move that changes the place ends in
 * OnMoved, which updates the bars before it tells the listeners. The Move routine runs from a drag
 * or a Settle until the content rests.
 */
#include "engine/ui/control/ScrollView.h"

#include "engine/object/World.h"
#include "engine/ui/canvas/CanvasGroup.h"

namespace Engine {

namespace {

constexpr Axis AXES[] = {Axis::Horizontal, Axis::Vertical};

}

const Rectangle* ScrollView::GetWindow() const {
    const SceneObject* above = content ? content->sceneObject->GetParent() : nullptr;
    return above ? above->Get<Rectangle>() : nullptr;
}

// In the window's space, so the content's scale counts: a length of 200 at scale 1.5 is 300.
// Without a window all is 0 and nothing is hidden.
ScrollView::Extent ScrollView::GetExtent(Axis axis) const {
    const Rectangle* window = GetWindow();
    if (!window) return {};
    const Rect room = window->GetRect(), rect = content->GetRect();
    const Transform& transform = content->sceneObject->transform;
    const float scale = Along(Vector2(transform.scale), axis);
    return {Along(Vector2{room.x, room.y}, axis), Along(room.Size(), axis),
            Along(Vector2(transform.position), axis) + Along(Vector2{rect.x, rect.y}, axis) * scale,
            Along(rect.Size(), axis) * scale};
}

// After the move, before is how far the content's begin lies past the window's, and after the same
// for their ends. For a window from 0 to 100 and a content of 300, a begin at 20 gives 20, at -50
// gives 0, and at -230 gives -30.
float ScrollView::GetOverrun(Axis axis, float moved) const {
    if (!content || edge == ScrollEdge::Free || !Scrolls(axis)) return 0;
    const Extent extent = GetExtent(axis);
    const float before = extent.from + moved - extent.windowFrom;
    const float after = before + extent.Hidden();
    // Content that is shorter than the window stays at its begin: the left or the top.
    if (extent.Hidden() <= 0) return axis == Axis::Horizontal ? before : after;
    return before > 0 ? before : std::min(after, 0.0f);
}

Vector2 ScrollView::CalculateOffset(Vector2 delta) {
    return {-GetOverrun(Axis::Horizontal, delta.x), -GetOverrun(Axis::Vertical, delta.y)};
}

Vector2 ScrollView::GetPosition() const {
    Vector2 position;
    for (const Axis axis : AXES) {
        const Extent extent = GetExtent(axis);
        const float scrolled = extent.windowFrom - extent.from;
        // A begin 50 before the window's with 200 hidden gives 0.25. With nothing hidden there is
        // nothing to divide by.
        Along(position, axis) = extent.Hidden() > 0 ? scrolled / extent.Hidden() : axis == Axis::Vertical ? 1.0f : 0.0f;
    }
    return position;
}

void ScrollView::SetPosition(Vector2 position) {
    for (const Axis axis : AXES) SetPosition(axis, Along(position, axis));
}

void ScrollView::SetPosition(Axis axis, float position) {
    if (!content) return;
    const Extent extent = GetExtent(axis);
    if (extent.Hidden() <= 0) return;
    Vector2 place = content->GetAnchoredPosition();
    // The begin belongs at the window's begin less position times the hidden part. Only the
    // difference is added, as the anchored position may count from elsewhere.
    Along(place, axis) += extent.windowFrom - position * extent.Hidden() - extent.from;
    Along(velocity, axis) = 0;
    if (place == content->GetAnchoredPosition()) return;
    content->SetAnchoredPosition(place);
    OnMoved();
}

void ScrollView::OnMoved() {
    ShowBars();
    onChanged(GetPosition());
}

void ScrollView::ShowBars() {
    const auto show = [&](Scrollbar* bar, Axis axis) {
        if (!bar) return;
        const Extent extent = GetExtent(axis);
        bar->SetSize(extent.length > 0 ? extent.windowLength / extent.length : 1);
        // Quietly, or the bar would call SetPosition, which stops the glide that has just moved
        // the content.
        bar->SetQuietly(Along(GetPosition(), axis));
    };
    show(horizontalBar, Axis::Horizontal);
    show(verticalBar, Axis::Vertical);
}

// After a change of the content's or the window's size.
void ScrollView::Settle() {
    ShowBars();
    if (content && !moving.IsRunning()) moving = Move();
}

void ScrollView::OnEnable() {
    if (horizontalBar) horizontalBar->onChanged.listeners.Add(Bind(this, &ScrollView::OnHorizontalBar));
    if (verticalBar) verticalBar->onChanged.listeners.Add(Bind(this, &ScrollView::OnVerticalBar));
    if (content) content->onResized.Add(Bind(this, &ScrollView::Settle));
    GetRectangle().onResized.Add(Bind(this, &ScrollView::Settle));
    Settle();
}

void ScrollView::OnDisable() {
    if (horizontalBar) horizontalBar->onChanged.listeners.Remove(Bind(this, &ScrollView::OnHorizontalBar));
    if (verticalBar) verticalBar->onChanged.listeners.Remove(Bind(this, &ScrollView::OnVerticalBar));
    if (content) content->onResized.Remove(Bind(this, &ScrollView::Settle));
    GetRectangle().onResized.Remove(Bind(this, &ScrollView::Settle));
    moving.Stop();
    dragging = false;
    StopMovement();
}

void ScrollView::OnDragBegin(PointerEvent& event) {
    // BeginDrag reads the window and the content unchecked. A window is found only with a content,
    // so this covers both.
    if (!GetWindow() || !CanvasGroup::AllowsInput(*sceneObject)) return;
    BeginDrag(event);
    if (!moving.IsRunning()) moving = Move();
}

void ScrollView::OnDrag(PointerEvent& event) {
    if (const auto position = GetDragged(event)) DragTo(*position);
}

void ScrollView::OnScroll(PointerEvent& event) {
    if (!content || !CanvasGroup::AllowsInput(*sceneObject)) return;
    // A wheel turns up and down only: with nothing to scroll there it moves the content sideways.
    Vector2 notches{-event.scroll.x, -event.scroll.y};
    if (!vertical && notches.x == 0) notches.x = -notches.y;
    StopMovement();
    MoveWithinEdges(notches * wheelStep);
}

Routine ScrollView::Move() {
    Vector2 last = content->GetAnchoredPosition();
    for (;;) {
        co_await NextFrame();
        const float step = World::Current().clock.realDelta;
        if (!content) co_return;
        // TrackVelocity divides by the step. last is kept, so a move in a skipped frame counts in
        // the next one.
        if (step <= 0) continue;
        if (dragging) TrackVelocity(content->GetAnchoredPosition() - last, step);
        else Glide(step, deceleration);
        last = content->GetAnchoredPosition();
        if (!dragging && velocity == Vector2()) break;
    }
    // Glide drops the rest of the way once the speed is under 1, so this puts the content right on
    // the edge.
    MoveWithinEdges({});
}

DESCRIBE(ScrollView, Scroller, FIELDS(edge, deceleration, wheelStep, horizontalBar, verticalBar, onChanged))

}
