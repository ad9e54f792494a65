#pragma once

#include "engine/draw/Camera.h"
#include "engine/ui/layout/Rectangle.h"

namespace Vyx::Utils {

using namespace Engine;

namespace UIUtility {

// Fills the rectangle above it.
void SetFullSize(Rectangle& rectTr);
// How far its sides are inside of its anchors.
void SetOffset(Rectangle& rectTr, float left, float right, float top, float bottom);
Rect GetWorldRect(const Rectangle& rectTr);

}

namespace CameraUtility {

// What the main camera would show from where that camera is.
Rect GetWorldRect(const Camera& camera);

}

}
