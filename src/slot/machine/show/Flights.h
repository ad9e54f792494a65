#pragma once

#include "core/pools/PooledObject.h"
#include "engine/draw/Picture.h"
#include "engine/time/Routine.h"

namespace ZaruDovido::Slot {

// What flies from one scene object to another, and then goes back to its pool. Beside it is a position controller,
// whose weight an animator drives to the end of the way; below it are an image and a label.
class FlyingObject : public Component {
    OBJECT(FlyingObject)

    // Without a picture it shows that of its template.
    void Dress(std::string text, Ref<Picture> picture = nullptr) const;
    // Until it has arrived.
    Routine Launch(Ref<SceneObject> from, Ref<SceneObject> to);

protected:
    // As it arrives.
    virtual void DispatchFlyEvent() {}
    void ReturnToPool() const { Ref(Get<PooledObject>())->ReturnToPool(); }

private:
    static Routine AwaitArrival(Ref<ObjectPool> pool, Ref<FlyingObject> flight);
};

// Lets values and pictures fly, as many at once as are asked for.
class FlightPool : public ObjectPool {
    OBJECT(FlightPool)

    std::string arrivalSound;

    Routine Fly(Ref<SceneObject> from, Ref<SceneObject> to, std::string text, Ref<Picture> picture = nullptr);
    // One that waits to be launched.
    template <class T>
    T& Take() {
        return *GetObject(false)->sceneObject->GetOrAdd<T>();
    }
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
