#pragma once

#include "core/Namespaces.h"
#include "engine/draw/Camera.h"

// What the main camera shows, in units of the world, when it stands in the middle. Throws MissingObject without one.
namespace Korvane::MetaScreenManager {

inline float GetCameraHeightHalf() { return Ref(Camera::Main())->orthographicSize; }
inline float GetCameraHeight() { return 2 * GetCameraHeightHalf(); }
inline float GetCameraWidthHalf() { return Ref(Camera::Main())->GetAspect() * GetCameraHeightHalf(); }
inline float GetCameraWidth() { return 2 * GetCameraWidthHalf(); }

inline bool IsWorldPointInScreen(Vector2 point) {
    return std::abs(point.x) < GetCameraWidthHalf() && std::abs(point.y) < GetCameraHeightHalf();
}

}
