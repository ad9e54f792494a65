#pragma once

#include "core/pools/PooledObject.h"
#include "engine/draw/Picture.h"
#include "slot/machine/Awaiting.h"

namespace ZaruDovido::Slot {

// Lets values and pictures fly, as many at once as are asked for. Its original has a position controller, whose weight
// an animator drives to the end of the way; below it are an image and a label.
class FlightPool : public ObjectPool {
    OBJECT(FlightPool)

    std::string arrivalSound, pictureSound;  // of what looks like the original, and of what has its own picture

    // Until it has arrived, or has been called back to the pool. Without a picture it shows that of the original. Who
    // presses sees it arrive at once. What it lands with may have a sound of its own, which replaces that of the pool.
    Routine Fly(Ref<SceneObject> from, Ref<SceneObject> to, std::string text, Ref<Picture> picture = nullptr,
                Patience patience = {}, std::optional<std::string> sound = {});
};

// Numbers that rise from what has gained them. Its original has a motion for that, and a label below it.
class GainPool : public ObjectPool {
    OBJECT(GainPool)

    float seconds = 1;  // that the motion lasts

    Routine Rise(Ref<SceneObject> from, std::string text);
};

// Tells that a flight has ended, with a number from the blackboard beside it; its clip calls it.
class FlyingObjectNotifier : public Component {
    OBJECT(FlyingObjectNotifier)

    enum class EventType { OnContentEvent, OnContentUIEvent, OnContentUIDetailEvent };

    std::string indexParamName = "index", eventName = "FlyFinished";
    EventType eventType = EventType::OnContentEvent;

    void SendFlyEvent();
};
ENUM_NAMES(FlyingObjectNotifier::EventType, OnContentEvent, OnContentUIEvent, OnContentUIDetailEvent)

}
