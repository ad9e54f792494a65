/*
 * Lays out rectangles by their anchors and offsets, and measures world rectangles as a corner and
 * a size.
 */
#include "spare/core/vyx/UIUtility.h"

namespace Vyx::Utils {

void UIUtility::SetFullSize(Rectangle& rectTr) {
    rectTr.SetPivot({0.5f, 0.5f});
    rectTr.SetAnchors({0, 0}, {1, 1});
    rectTr.SetOffsets({0, 0}, {0, 0});
}

void UIUtility::SetOffset(Rectangle& rectTr, float left, float right, float top, float bottom) {
    // The far sides are negated, so positive distances point inwards: 10, 20, 5, 8 give {10, 8}
    // and {-20, -5}.
    rectTr.SetOffsets({left, bottom}, {-right, -top});
}

Rect UIUtility::GetWorldRect(const Rectangle& rectTr) {
    const auto corners = rectTr.GetWorldCorners();
    const Vector3 size = corners[2] - corners[0];
    return {corners[0].x, corners[0].y, size.x, size.y};
}

Rect CameraUtility::GetWorldRect(const Camera& camera) {
    const Ref<Camera> main = Camera::Main();
    // Pixels divided by the scale: 1920 pixels at a scale of 100 are 19.2 wide, so a camera at x =
    // 0 gets a left edge of -9.6.
    const Vector2 pixels = main->GetPixels().Size(), size = pixels * (1 / main->GetScale(pixels));
    const Vector3 center = camera.sceneObject->WorldPosition();
    return {center.x - size.x / 2, center.y - size.y / 2, size.x, size.y};
}

}
