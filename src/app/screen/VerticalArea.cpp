/*
 * Turns the ratio of the longer to the shorter side, of a rectangle or of the screen, into a
 * height or a scale for an upright layout.
 */
#include "app/screen/VerticalArea.h"

#include <algorithm>

#include "engine/app/Screen.h"
#include "engine/object/SceneObject.h"
#include "engine/ui/layout/Rectangle.h"

namespace Korvane {

namespace {

float RatioOf(Vector2 size) { return std::max(size.x, size.y) / std::min(size.x, size.y); }

}

void VerticalRectController::UpdateRect() {
    ratio = RatioOf(pivotRect->GetSize());
    // A pivot of 1080 by 2160 has the ratio 2, so a width of 640 gets a height of 1280.
    Ref(Get<Rectangle>())->SetSize({vertical.x, ratio * vertical.x});
}

Vector3 VerticalAreaController::GetVerticalScale() const {
    // With the default limits, a ratio of 1.55 gives 0.22 / 0.44 = 0.5, halfway between the
    // scales.
    const float part = (RatioOf(Screen::Current().GetSize()) - minRatio) / (maxRatio - minRatio);
    return Lerp(minScale, maxScale, part);
}

void VerticalAreaController::UpdateScale() { sceneObject->transform.scale = GetVerticalScale(); }

DESCRIBE(VerticalRectController, Component, FIELDS(pivotRect, vertical, minRatio), OPERATIONS(UpdateRect))
DESCRIBE(VerticalAreaController, Component, FIELDS(minScale, maxScale, minRatio, maxRatio), OPERATIONS(UpdateScale))

}
