/*
 * Sizes a rectangle by its content, during a layout run, or by an aspect, as soon as something
 * changes. Setting a length can lead back into Update through OnResize; that ends when the
 * rectangle comes out the same.
 */
#include "engine/ui/layout/Fitting.h"

namespace Engine {

void FitToContent::Fit(Axis axis) {
    const FitTo to = axis == Axis::Horizontal ? width : height;
    if (to == FitTo::Nothing) return;
    const Lengths lengths = Layout::GetLengths(*sceneObject, axis);
    const float length = to == FitTo::Min ? lengths.min : std::max(lengths.min, lengths.preferred);
    GetRectangle().SetLength(axis, std::max(length, 0.0f));
}

void KeepAspect::Update() {
    if (aspect <= 0) return;
    Rectangle& rectangle = GetRectangle();
    switch (from) {
    case AspectFrom::Width: return rectangle.SetLength(Axis::Vertical, rectangle.GetSize().x / aspect);
    case AspectFrom::Height: return rectangle.SetLength(Axis::Horizontal, rectangle.GetSize().y * aspect);
    case AspectFrom::Inside:
    case AspectFrom::Around: break;
    }
    // Stretched, so that it hears of every change above.
    rectangle.SetAnchors({0, 0}, {1, 1});
    const Rectangle* const room = sceneObject->GetParent() ? sceneObject->GetParent()->Get<Rectangle>() : nullptr;
    const Vector2 above = room ? room->GetSize() : Vector2();
    // In a room of 200 by 100 with an aspect of 1, Inside goes by the height and gives 100 by 100,
    // Around by the width and gives 200 by 200. The size delta is the difference to the room:
    // (-100, 0) or (0, 100).
    const bool fromHeight = (above.x > above.y * aspect) == (from == AspectFrom::Inside);
    const Vector2 size = fromHeight ? Vector2{above.y * aspect, above.y} : Vector2{above.x, above.x / aspect};
    rectangle.SetSizeDelta(size - above);
    rectangle.SetAnchoredPosition({});
}

DESCRIBE(FitToContent, UiComponent, FIELDS(width, height))
DESCRIBE(KeepAspect, UiComponent, FIELDS(from, aspect))

}
