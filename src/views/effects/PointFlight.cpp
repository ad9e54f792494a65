/*
 * Sends a row of points across a view, each made from a prefab and destroyed when its movement
 * ends.
 */
#include "views/effects/PointFlight.h"

#include "app/objects/MetaObjectUtils.h"
#include "core/math/TweenUtils.h"
#include "events/AsyncActionUtils.h"

namespace Korvane {

void FlyPoints(View& over, Vector3 from, Vector3 to, const PointFlight& flight) {
    for (int i = 0; i < flight.count; ++i) {
        SceneObject* const point = MetaObjectUtils::MakePrefab("Meta Flight", over.sceneObject);
        if (!point) return;
        if (flight.picture) Element::Of(point).Find("Emoji").SetSprite(flight.picture);
        // Starts are staggered by the index: with a gap of 0.1, the third point waits 0.2 seconds.
        AsyncActionUtils::ApplyMovement(&over, point, from, to, flight.seconds, TweenUtils::VectorTweenCollectMove,
                                        flight.gap * static_cast<float>(i), [point = Ref(point)] { Destroy(point); });
    }
}

}
