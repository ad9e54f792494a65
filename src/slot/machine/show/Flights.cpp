#include "slot/machine/show/Flights.h"

#include "core/pools/PooledObject.h"
#include "engine/ui/graphic/Image.h"
#include "engine/ui/graphic/Label.h"
#include "slot/engine/sound/GSManager.h"
#include "ui/effects/WeightControllers.h"

namespace ZaruDovido::Slot {

Routine FlightPool::Fly(Ref<SceneObject> from, Ref<SceneObject> to, std::string text, Ref<Picture> picture) {
    const Ref<PooledObject> flight = GetObject(false);
    const Ref<DirectionalWeightPositionController> way = flight->Get<DirectionalWeightPositionController>();
    way->from = from;
    way->to = to;
    way->weight = {};
    SceneObject& object = *flight->sceneObject;
    object.SetWorldPosition(from->WorldPosition());
    Ref(object.GetBelow<Label>(true))->SetText(std::move(text));
    Ref(object.GetBelow<Image>(true))
        ->SetPicture(picture ? picture : Ref(original->GetBelow<Image>(true)->GetPicture()));
    object.SetActive(true);
    while (way->weight.y < 1) co_await NextFrame();
    flight->ReturnToPool();
    if (!arrivalSound.empty()) GSManager::Play(arrivalSound);
}

DESCRIBE(FlightPool, ObjectPool, FIELDS(arrivalSound))

}
