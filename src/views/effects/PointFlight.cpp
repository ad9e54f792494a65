#include "views/effects/PointFlight.h"

#include "app/objects/MetaObjectUtils.h"
#include "core/math/TweenUtils.h"
#include "events/AsyncActionUtils.h"

namespace Korvane {

void FlyPoints(View& over, Vector3 from, Vector3 to, int count, Picture* picture) {
    for (int i = 0; i < count; ++i) {
        SceneObject* const point = MetaObjectUtils::MakePrefab("Meta Flight", over.sceneObject);
        if (!point) return;
        if (picture) Element::Of(point).Find("Emoji").SetSprite(picture);
        AsyncActionUtils::ApplyMovement(&over, point, from, to, POINT_FLIGHT_SECONDS,
                                        TweenUtils::VectorTweenCollectMove, 0.1f * static_cast<float>(i),
                                        [point = Ref(point)] { Destroy(point); });
    }
}

}
