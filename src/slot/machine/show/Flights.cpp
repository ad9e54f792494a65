#include "slot/machine/show/Flights.h"

#include "core/events/MessageDispatcher.h"
#include "engine/ui/graphic/Image.h"
#include "engine/ui/graphic/Label.h"
#include "graph/Blackboard.h"
#include "slot/engine/sound/GSManager.h"
#include "ui/effects/WeightControllers.h"

namespace ZaruDovido::Slot {

void FlyingObject::Dress(std::string text, Ref<Picture> picture) const {
    if (!picture) picture = Ref(Get<PooledObject>())->pool->original->GetBelow<Image>(true)->GetPicture();
    Ref(sceneObject->GetBelow<Label>(true))->SetText(std::move(text));
    Ref(sceneObject->GetBelow<Image>(true))->SetPicture(picture);
}

Routine FlyingObject::Launch(Ref<SceneObject> from, Ref<SceneObject> to) {
    auto& way = *Ref(Get<DirectionalWeightPositionController>());
    way.from = from;
    way.to = to;
    way.weight = {};
    sceneObject->SetWorldPosition(from->WorldPosition());
    sceneObject->SetActive(true);
    return AwaitArrival(Ref(Get<PooledObject>())->pool, this);
}

// The pool owns the wait, which outlasts the activity of the flight. One that is called back never arrives.
Routine FlyingObject::AwaitArrival(Ref<ObjectPool>, Ref<FlyingObject> flight) {
    const Ref<DirectionalWeightPositionController> way = flight->Get<DirectionalWeightPositionController>();
    while (way->weight.y < 1) {
        co_await NextFrame();
        if (!flight || !flight->IsActive()) co_return;
    }
    flight->DispatchFlyEvent();
    flight->ReturnToPool();
}

Routine FlightPool::Fly(Ref<SceneObject> from, Ref<SceneObject> to, std::string text, Ref<Picture> picture) {
    FlyingObject& flight = Take<FlyingObject>();
    flight.Dress(std::move(text), picture);
    co_await flight.Launch(from, to);
    if (!arrivalSound.empty()) GSManager::Play(arrivalSound);
}

DESCRIBE(FlyingObject, Component)
DESCRIBE(FlightPool, ObjectPool, FIELDS(arrivalSound))

void FlyingObjectNotifier::SendFlyEvent() {
    const int index = Ref(Blackboard::Of(*sceneObject))->GetValue<int>(indexParamName);
    MessageDispatcher::Dispatch(TypeOf<EventType>().Text(&eventType), {eventName, 0, index});
}

DESCRIBE(FlyingObjectNotifier, Component, FIELDS(indexParamName, eventName, eventType), OPERATIONS(SendFlyEvent))

}
