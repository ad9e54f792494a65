/*
 * Sends pooled objects on short trips, each followed by a routine until it goes back to the pool.
 * Fly and Rise set text and place before they switch the object on, so it doesn't appear with
 * those of its last use. SendFlyEvent sends a message with a number from the blackboard.
 */
#include "slot/machine/show/Flights.h"

#include "core/events/MessageDispatcher.h"
#include "engine/ui/graphic/Image.h"
#include "engine/ui/graphic/Label.h"
#include "graph/Blackboard.h"
#include "slot/engine/sound/GSManager.h"
#include "ui/effects/WeightControllers.h"

namespace ZaruDovido::Slot {

Routine FlightPool::Fly(Ref<SceneObject> from, Ref<SceneObject> to, std::string text, Ref<Picture> picture,
                        Patience patience, std::optional<std::string> sound) {
    // Settled before the next line, which fills in a missing picture and would make every flight
    // look like one with its own.
    if (!sound) sound = picture ? pictureSound : arrivalSound;
    if (!picture) picture = original->GetBelow<Image>(true)->GetPicture();
    const Ref<PooledObject> flight = GetObject(false);
    SceneObject& object = *flight->sceneObject;
    Ref(object.GetBelow<Label>(true))->SetText(std::move(text));
    Ref(object.GetBelow<Image>(true))->SetPicture(picture);
    const Ref<DirectionalWeightPositionController> way = object.Get<DirectionalWeightPositionController>();
    way->from = from;
    way->to = to;
    // A reused object may still have the weight of its last arrival, which would end the loop
    // below at once.
    way->weight = {};
    object.SetWorldPosition(from->WorldPosition());
    object.SetActive(true);
    while (way->weight.y < 1 && !patience.IsOver()) {
        co_await NextFrame();
        // It may be destroyed or called back during the frame; then it ends here, without the
        // sound.
        if (!flight || !flight->IsActive()) co_return;
    }
    flight->ReturnToPool();
    if (!sound->empty()) GSManager::Play(*sound);
}

DESCRIBE(FlightPool, ObjectPool, FIELDS(arrivalSound, pictureSound))

Routine GainPool::Rise(Ref<SceneObject> from, std::string text) {
    const Ref<PooledObject> gain = GetObject(false);
    Ref(gain->sceneObject->GetBelow<Label>(true))->SetText(std::move(text));
    gain->sceneObject->SetWorldPosition(from->WorldPosition());
    gain->sceneObject->SetActive(true);
    co_await Seconds(seconds);
    if (gain) gain->ReturnToPool();
}

DESCRIBE(GainPool, ObjectPool, FIELDS(seconds))

void FlyingObjectNotifier::SendFlyEvent() {
    const int index = Ref(Blackboard::Of(*sceneObject))->GetValue<int>(indexParamName);
    // The name of the enum value is the channel, so OnContentUIEvent goes to the one called that.
    MessageDispatcher::Dispatch(TypeOf<EventType>().Text(&eventType), {eventName, 0, index});
}

DESCRIBE(FlyingObjectNotifier, Component, FIELDS(indexParamName, eventName, eventType), OPERATIONS(SendFlyEvent))

}
