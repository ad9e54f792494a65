/*
 * Turns drags and leftover speed into moves of the content. BeginDrag notes where pointer and
 * content are, GetDragged reckons the wanted place from both, and DragTo goes there with a
 * stretch. Without a drag, Glide uses up the velocity frame by frame. All of them move through
 * MoveTo, which reports real changes only.
 */
#include "engine/ui/control/Scroller.h"

#include "engine/ui/canvas/Canvas.h"

namespace Engine {

namespace {

// What is left of a pull beyond an edge of a window with that room: the further, the harder.
float Stretch(float pull, float room) {
    // In a room of 100, a pull of 100 leaves about 35 and one of 1000 about 85, so it stays below
    // the room.
    return std::copysign((1 - 1 / (std::abs(pull) * 0.55f / room + 1)) * room, pull);
}

}

void Scroller::Catch(PointerEvent& event) {
    constexpr float SLOW = 60;  // units a second: about a pixel a frame
    event.cancelled = Length(velocity) > SLOW;
    StopMovement();
}

void Scroller::MoveTo(Vector2 position) {
    const Vector2 now = content->GetAnchoredPosition();
    if (!horizontal) position.x = now.x;
    if (!vertical) position.y = now.y;
    if (position == now) return;
    content->SetAnchoredPosition(position);
    OnMoved();
}

void Scroller::MoveWithinEdges(Vector2 delta) {
    // With 20 left to the edge, a delta of 50 gets an offset of -30, and the content stops right
    // there.
    MoveTo(content->GetAnchoredPosition() + delta + CalculateOffset(delta));
}

void Scroller::BeginDrag(const PointerEvent& event) {
    pointerStart = Canvas::ScreenToLocal(*GetWindow()->sceneObject, event.place).value_or(Vector2());
    contentStart = content->GetAnchoredPosition();
    pointer = event.pointer;
    dragging = true;
}

bool Scroller::EndDrag(const PointerEvent& event) {
    if (!dragging || event.pointer != pointer) return false;
    dragging = false;
    if (event.cancelled) StopMovement();
    return !event.cancelled;
}

std::optional<Vector2> Scroller::GetDragged(const PointerEvent& event) const {
    const Rectangle* const window = dragging && event.pointer == pointer && content ? GetWindow() : nullptr;
    const auto place = window ? Canvas::ScreenToLocal(*window->sceneObject, event.place) : std::nullopt;
    // Reckoned from the start of the drag, not from the last event, so that the stretch does not
    // add up.
    return place ? std::optional(contentStart + *place - pointerStart) : std::nullopt;
}

void Scroller::DragTo(Vector2 position) {
    const Vector2 offset = CalculateOffset(position - content->GetAnchoredPosition());
    position = position + offset;
    // The offset has put the position on the edge; the stretched pull leads beyond it again. The
    // room is at least 1, as Stretch divides by it.
    if (GetEdge() == ScrollEdge::Elastic)
        for (const Axis axis : {Axis::Horizontal, Axis::Vertical})
            Along(position, axis) -= Stretch(Along(offset, axis), std::max(Along(GetWindow()->GetSize(), axis), 1.0f));
    MoveTo(position);
}

void Scroller::Glide(float step, float deceleration) {
    const Vector2 offset = CalculateOffset({});
    const Vector2 from = content->GetAnchoredPosition();
    Vector2 position = from;
    for (const Axis axis : {Axis::Horizontal, Axis::Vertical}) {
        float &place = Along(position, axis), &speed = Along(velocity, axis);
        const float back = Along(offset, axis);
        const bool returns = GetEdge() == ScrollEdge::Elastic && back != 0;
        if (returns) place = SmoothDamp(place, place + back, speed, elasticity, step);
        else speed = inertia ? speed * std::pow(deceleration, step) : 0;
        // The speed shrinks by a factor and would hardly reach 0 by itself, so the end is set
        // here.
        if (std::abs(speed) < 1) speed = 0;
        if (!returns) place += speed * step;
    }
    if (velocity == Vector2()) return;
    if (GetEdge() == ScrollEdge::Clamped) MoveWithinEdges(position - from);
    else MoveTo(position);
}

DESCRIBE(Scroller, UiComponent, FIELDS(content, horizontal, vertical, elasticity, inertia), OPERATIONS(StopMovement))

}
