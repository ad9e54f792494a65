/*
 * Works out where a rectangle lies and how large it is from its anchors, pivot and size delta and
 * from the rectangle of its parent. The setters change fields and end in Place, which writes the
 * transform and, if the rectangle came out different, marks the layout, tells the components and
 * places the children. The transform may also be moved directly: the difference to the last placed
 * position is taken over as a part of the anchored position.
 */
#include "engine/ui/layout/Rectangle.h"

#include "engine/base/Log.h"
#include "engine/ui/layout/Layout.h"

namespace Engine {

Rect Rectangle::Above() const {
    const SceneObject* parent = sceneObject->GetParent();
    const Rectangle* above = parent ? parent->Get<Rectangle>() : nullptr;
    return above ? above->GetRect() : Rect();
}

Vector2 Rectangle::GetSize() const {
    // Most don't stretch, and needn't ask above.
    return anchorMin == anchorMax ? sizeDelta : sizeDelta + Above().Size() * (anchorMax - anchorMin);
}

Rect Rectangle::GetRect() const {
    const Vector2 size = GetSize();
    // The pivot is the origin: a size of 100 by 50 with a pivot in the middle begins at (-50,
    // -25).
    return {-size.x * pivot.x, -size.y * pivot.y, size.x, size.y};
}

// From the room above, never from its own last size: a sum that is rounded anew each time would never come to rest.
void Rectangle::SetSize(Vector2 size) { SetSizeDelta(size - Above().Size() * (anchorMax - anchorMin)); }

void Rectangle::SetLength(Axis axis, float length) {
    Vector2 delta = sizeDelta;
    // Anchors that span a room of 200 already give 200, so a length of 150 needs a delta of -50.
    Along(delta, axis) = length - Along(Above().Size() * (anchorMax - anchorMin), axis);
    SetSizeDelta(delta);
}

void Rectangle::SetAnchors(Vector2 min, Vector2 max) {
    anchorMin = min;
    anchorMax = max;
    Place();
}

void Rectangle::SetPivot(Vector2 value) {
    pivot = value;
    Place();
}

Vector2 Rectangle::GetAnchoredPosition() const {
    // If it was placed at x = 30 with an anchored position of 10 and then moved to 45, this gives
    // 25.
    return anchoredPosition + (Vector2(sceneObject->transform.position) - placed);
}

void Rectangle::SetAnchoredPosition(Vector2 position) {
    anchoredPosition = position;
    // Forgets any direct move since the last placing, or Place would add it to the new position.
    placed = sceneObject->transform.position;
    Place();
}

Vector3 Rectangle::GetAnchoredPosition3D() const {
    const Vector2 position = GetAnchoredPosition();
    return {position.x, position.y, sceneObject->transform.position.z};
}

void Rectangle::SetAnchoredPosition3D(Vector3 position) {
    sceneObject->transform.position.z = position.z;
    SetAnchoredPosition(position);
}

void Rectangle::SetSizeDelta(Vector2 delta) {
    sizeDelta = delta;
    Place();
}

void Rectangle::SetOffsets(Vector2 min, Vector2 max) {
    // Set without SetSizeDelta, so that size and position are placed together. Offsets of 10 and
    // -20 give a delta of -30 and, with a pivot of 0.5, a position of -5.
    sizeDelta = max - min;
    SetAnchoredPosition(min + sizeDelta * pivot);
}

void Rectangle::SetInset(Axis axis, float inset, float length) {
    const float side = axis == Axis::Horizontal ? 0.0f : 1.0f;
    const float fromPivot = Along(pivot, axis) * length;
    // Taken with any direct move, so that the other axis keeps it when SetAnchoredPosition starts
    // afresh.
    Vector2 position = GetAnchoredPosition();
    Along(anchorMin, axis) = Along(anchorMax, axis) = side;
    Along(sizeDelta, axis) = length;
    // The y axis points up while the inset counts down from the top: an inset of 10 and a length
    // of 40 with a pivot of 0.5 give 20 - 10 - 40 = -30, so it reaches from -10 to -50.
    Along(position, axis) = axis == Axis::Horizontal ? inset + fromPivot : fromPivot - inset - length;
    SetAnchoredPosition(position);
}

std::array<Vector3, 4> Rectangle::GetWorldCorners() const {
    const Matrix world = sceneObject->WorldMatrix();
    const Rect rect = GetRect();
    return {world.Point({rect.x, rect.y}), world.Point({rect.x, rect.Top()}), world.Point({rect.Right(), rect.Top()}),
            world.Point({rect.Right(), rect.y})};
}

void Rectangle::OnEnable() {
    const Rectangle* const counting = sceneObject->Get<Rectangle>();  // none while the object is about to go
    if (counting && counting != this) Log::Error("{}: has another one already, which counts", Path());
    Place();
}

void Rectangle::Place() {
    anchoredPosition = GetAnchoredPosition();
    const Rect above = Above();
    const Vector2 anchor = anchorMin + (anchorMax - anchorMin) * pivot;
    placed = Vector2(above.x, above.y) + above.Size() * anchor + anchoredPosition;
    sceneObject->transform.position.x = placed.x;
    sceneObject->transform.position.y = placed.y;

    const Rect rect = GetRect();
    // Children depend on this rectangle but not on where it lies, so a mere move ends here. So
    // does a call that comes back through OnResize without changing it, since told is set before
    // anyone hears of it.
    if (rect == told) return;
    told = rect;
    Layout::Mark(*sceneObject);
    EachUiComponent(*sceneObject, [](UiComponent& part) { part.OnResize(); });
    onResized();
    // By index, with the size read anew, as placing a child calls code that may change the list.
    for (size_t i = 0; i < sceneObject->GetChildren().size(); ++i)
        if (Rectangle* below = sceneObject->GetChildren()[i]->Get<Rectangle>()) below->Place();
}

DESCRIBE(Rectangle, Component, FIELDS(anchorMin, anchorMax, pivot, anchoredPosition, sizeDelta, placed))

}
