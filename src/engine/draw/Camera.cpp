/*
 * Keeps the list of enabled cameras and converts between the world and pixels. ToPixels is the
 * core: WorldToScreen applies its matrix, ScreenToWorld and GetRay apply the inverse, and DrawPass
 * draws with it.
 */
#include "engine/draw/Camera.h"

#include "engine/app/Screen.h"
#include "engine/draw/Texture.h"
#include "engine/object/World.h"

namespace Engine {

Camera* Camera::Main() {
    Camera* main = nullptr;
    for (Camera* const camera : GetActive()) {
        if (camera->targetTexture) continue;
        if (camera->sceneObject->name == "Main Camera") return camera;
        // The list starts at the lowest depth, so the first one kept is the lowest.
        if (!main) main = camera;
    }
    return main;
}

namespace {

std::vector<Camera*>& Active() {
    static std::vector<Camera*> cameras;
    return cameras;
}

}

const std::vector<Camera*>& Camera::GetActive() {
    auto& cameras = Active();
    const auto lower = [](const Camera* a, const Camera* b) { return a->depth < b->depth; };
    // A camera's depth can change at any time, so each call checks the order. The stable sort
    // leaves cameras of equal depth as they stood. Callers get the list itself, so none may be
    // enabled or disabled while they walk it.
    if (!std::is_sorted(cameras.begin(), cameras.end(), lower)) std::stable_sort(cameras.begin(), cameras.end(), lower);
    return cameras;
}

void Camera::OnEnable() { Active().push_back(this); }
void Camera::OnDisable() { std::erase(Active(), this); }

Rect Camera::GetPixels(Vector2 size) const {
    return {rect.x * size.x, rect.y * size.y, rect.width * size.x, rect.height * size.y};
}

Rect Camera::GetPixels() const {
    return GetPixels(targetTexture ? targetTexture->GetSize() : Screen::Current().GetSize());
}

float Camera::GetScale(Vector2 pixels) const {
    // The smaller scale wins, so both lengths fit. On 1920 x 1080 pixels a size of 5 allows 108
    // per unit; a leastWidth of 20 allows 96, which then shows 11.25 units of height. A leastWidth
    // of 0 makes the second huge, and the height decides.
    return std::min(pixels.y / std::max(2 * orthographicSize, 1e-6f), pixels.x / std::max(leastWidth, 1e-6f));
}

float Camera::GetAspect() const {
    const Rect pixels = GetPixels();
    return pixels.height > 0 ? pixels.width / pixels.height : 1;
}

Matrix Camera::ToPixels(Vector2 size) const {
    const Rect pixels = GetPixels(size);
    const float scale = GetScale(pixels.Size());
    const Matrix toCamera =
        Matrix::Placed(sceneObject->WorldPosition(), sceneObject->WorldRotation(), {1, 1, 1}).Inverse();
    const Vector2 middle = pixels.Center();
    // Applied from the right: into the camera's space, then scaled and moved to the middle of its
    // area. The z isn't scaled, so it stays a distance in units of the world.
    return Matrix{{scale, 0, 0}, {0, scale, 0}, {0, 0, 1}, {middle.x, middle.y, 0}} * toCamera;
}

Vector2 Camera::WorldToScreen(Vector3 world) const { return ToPixels(Screen::Current().GetSize()).Point(world); }

Vector3 Camera::ScreenToWorld(Vector2 screen) const {
    return ToPixels(Screen::Current().GetSize()).Inverse().Point({screen.x, screen.y, 0});
}

// The rays are parallel: each starts in the camera's own plane, and only the start depends on the
// pixel.
Ray Camera::GetRay(Vector2 pixel) const {
    const Vector2 size = targetTexture ? targetTexture->GetSize() : Screen::Current().GetSize();
    return {ToPixels(size).Inverse().Point({pixel.x, pixel.y, 0}),
            Matrix::Placed({}, sceneObject->WorldRotation(), {1, 1, 1}).z};
}

DESCRIBE(Camera, Component,
         FIELDS(orthographicSize, leastWidth, depth, cullingMask, rect, clears, backgroundColor, targetTexture))

}
