#pragma once

#include "core/pools/ObjectPool.h"
#include "engine/draw/Picture.h"
#include "engine/time/Routine.h"

namespace ZaruDovido::Slot {

// Lets values and pictures fly, as many at once as are asked for. Its template has a position controller, whose weight
// an animator drives to the end of the way, an image and a label.
class FlightPool : public ObjectPool {
    OBJECT(FlightPool)

    std::string arrivalSound;

    // Until it has arrived. Without a picture it shows that of the template.
    Routine Fly(Ref<SceneObject> from, Ref<SceneObject> to, std::string text, Ref<Picture> picture = nullptr);
};

}
