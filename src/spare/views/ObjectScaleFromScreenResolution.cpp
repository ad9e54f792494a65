/*
 * Picks a scale from the ratio of screen width to height, once, when the component is created.
 */
#include "core/screen/TargetPlatform.h"
#include "engine/app/Screen.h"
#include "engine/object/SceneObject.h"

namespace Korvane {

// Scales its scene object by how wide the screen is for its height, on some platforms.
class ObjectScaleFromScreenResolution : public Component {
    OBJECT(ObjectScaleFromScreenResolution)

    TargetPlatform platform{};
    float minRatio = 1.333f, maxRatio = 1.777f;
    Vector3 minScale{1, 1, 1}, maxScale{1, 1, 1};

    void OnCreate() override {
        if (IsForThisPlatform(platform)) sceneObject->transform.scale = GetScale();
    }

    Vector3 GetScale() const {
        const Vector2 screen = Screen::Current().GetSize();
        const float ratio = screen.x / screen.y;
        if (ratio <= minRatio) return minScale;
        if (ratio >= maxRatio) return maxScale;
        // The ratio lies strictly between the two here, so the divisor isn't zero. A screen of
        // 1600 by 1000 gives 1.6, about 0.6 of the way with the default ratios.
        return Lerp(minScale, maxScale, (ratio - minRatio) / (maxRatio - minRatio));
    }
};
DESCRIBE(ObjectScaleFromScreenResolution, Component, FIELDS(platform, minRatio, maxRatio, minScale, maxScale))

}
