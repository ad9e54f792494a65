#include "engine/ui/control/ScrollView.h"

#include "engine/object/World.h"
#include "engine/ui/canvas/Canvas.h"
#include "engine/ui/canvas/CanvasGroup.h"

namespace Engine {

namespace {

constexpr Axis AXES[] = {Axis::Horizontal, Axis::Vertical};

}

float ScrollView::Stretch(float pull, float room) {
    return (1 - 1 / (std::abs(pull) * 0.55f / room + 1)) * room * (pull < 0 ? -1.0f : 1.0f);
}

const Rectangle* ScrollView::GetWindow() const {
    const SceneObject* above = content ? content->sceneObject->GetParent() : nullptr;
    return above ? above->Get<Rectangle>() : nullptr;
}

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

float ScrollView::GetOverrun(Axis axis, Vector2 place) const {
    if (!content || edge == ScrollEdge::Free || !Scrolls(axis)) return 0;
    const Extent extent = GetExtent(axis);
    const float moved = Along(place - content->GetAnchoredPosition(), axis);
    const float before = extent.from + moved - extent.windowFrom;
    const float after = before + extent.Hidden();
    // Content that is shorter than the window stays at its begin: the left or the top.
    if (extent.Hidden() <= 0) return axis == Axis::Horizontal ? before : after;
    return before > 0 ? before : std::min(after, 0.0f);
}

Vector2 ScrollView::GetPosition() const {
    Vector2 position;
    for (const Axis axis : AXES) {
        const Extent extent = GetExtent(axis);
        const float scrolled = extent.windowFrom - extent.from;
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
    Along(place, axis) += extent.windowFrom - position * extent.Hidden() - extent.from;
    Along(velocity, axis) = 0;
    MoveTo(place);
}

void ScrollView::MoveTo(Vector2 place) {
    if (place == content->GetAnchoredPosition()) return;
    content->SetAnchoredPosition(place);
    ShowBars();
    onChanged(GetPosition());
}

void ScrollView::ShowBars() {
    const auto show = [&](Scrollbar* bar, Axis axis) {
        if (!bar) return;
        const Extent extent = GetExtent(axis);
        bar->SetSize(extent.length > 0 ? extent.windowLength / extent.length : 1);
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
    isDragged = false;
    Stop();
}

void ScrollView::OnDragBegin(PointerEvent& event) {
    const Rectangle* window = GetWindow();
    if (!window || !CanvasGroup::AllowsInput(*sceneObject)) return;
    dragStart = Canvas::ScreenToLocal(*window->sceneObject, event.place).value_or(Vector2());
    contentStart = content->GetAnchoredPosition();
    isDragged = true;
    if (!moving.IsRunning()) moving = Move();
}

void ScrollView::OnDrag(PointerEvent& event) {
    const Rectangle* window = GetWindow();
    const auto pointer = window ? Canvas::ScreenToLocal(*window->sceneObject, event.place) : std::nullopt;
    if (!isDragged || !pointer) return;
    Vector2 place = content->GetAnchoredPosition();
    for (const Axis axis : AXES) {
        if (!Scrolls(axis)) continue;
        float& along = Along(place, axis);
        along = Along(contentStart + *pointer - dragStart, axis);
        const float over = GetOverrun(axis, place);
        along -= over;
        if (edge == ScrollEdge::Elastic) along += Stretch(over, std::max(GetExtent(axis).windowLength, 1.0f));
    }
    MoveTo(place);
}

void ScrollView::OnScroll(PointerEvent& event) {
    if (!content || !CanvasGroup::AllowsInput(*sceneObject)) return;
    // A wheel turns up and down only: with nothing to scroll there it moves the content sideways.
    Vector2 notches{-event.scroll.x, -event.scroll.y};
    if (!vertical && notches.x == 0) notches.x = -notches.y;
    Vector2 place = content->GetAnchoredPosition();
    for (const Axis axis : AXES) {
        if (!Scrolls(axis)) continue;
        Along(place, axis) += Along(notches, axis) * wheelStep;
        Along(place, axis) -= GetOverrun(axis, place);
    }
    Stop();
    MoveTo(place);
}

Routine ScrollView::Move() {
    Vector2 last = content->GetAnchoredPosition();
    for (;;) {
        co_await NextFrame();
        const float step = World::Current().clock.realDelta;
        if (!content) co_return;
        if (step <= 0) continue;
        Vector2 place = content->GetAnchoredPosition();
        if (isDragged) {
            velocity = Lerp(velocity, (place - last) * (1 / step), step * 10);
            last = place;
            continue;
        }
        for (const Axis axis : AXES) {
            float& speed = Along(velocity, axis);
            float& along = Along(place, axis);
            const float over = GetOverrun(axis, place);
            if (std::abs(over) > 0.1f && edge == ScrollEdge::Elastic) {
                along = SmoothDamp(along, along - over, speed, elasticity, step);
                continue;
            }
            speed = inertia ? speed * std::pow(deceleration, step) : 0;
            if (std::abs(speed) < 1) speed = 0;
            along += speed * step;
            if (speed == 0 || edge == ScrollEdge::Clamped) along -= GetOverrun(axis, place);
        }
        if (place == content->GetAnchoredPosition()) break;
        MoveTo(last = place);
    }
    Stop();
}

DESCRIBE(ScrollView, UiComponent,
         FIELDS(content, horizontal, vertical, edge, elasticity, inertia, deceleration, wheelStep, horizontalBar,
                verticalBar, onChanged))

}
