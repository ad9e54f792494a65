/*
 * Runs the moving parts of a coin table: items that are spawned from pools, a bar that pushes
 * them, and a zone that catches them. The spawner resets a pooled object, places it and activates
 * it; the bar slides once per physics step; the zone reports an item and then sends it back to its
 * pool. A full push is only requested by a flag, and the bar takes the request up when it reaches
 * its back end.
 */
#include "machines/pusher/CDZTable.h"

#include "engine/base/Random.h"
#include "engine/motion/physics/Touch.h"
#include "slot/engine/sound/GSManager.h"

namespace ZaruDovido::Slot::CDZ {  // pusher

namespace {

// Variant 1 is the bare name and the others add their number, so "Coin Drop" may become "Coin Drop
// 2".
void PlayOneOfThree(const std::string& sound) {
    const int variant = Random::Range(1, 4);
    GSManager::Play(variant == 1 ? sound : fmt::format("{} {}", sound, variant));
}

}

void CDZItem::Initialize(const ICPSItemData& data, bool mute) {
    itemData = data;
    isMute = mute;
    // Pooled items are used again: with isChecked still set from the last time, Catch would refuse
    // the item for good.
    isDropped = isChecked = false;
}

void CDZItem::OnTouchBegin(const Touch& touch) {
    if (isMute) return;
    if (const CDZPushBar* const bar = touch.other->Get<CDZPushBar>(); bar && bar->IsPushing())
        GSManager::Play("Coin Push");
    // Only the first landing sounds; later bounces on the bottom are quiet.
    if (isDropped || touch.other->sceneObject->name != "UA Bottom") return;
    isDropped = true;
    PlayOneOfThree(type == ItemType::COIN ? "Coin Drop Land" : "Pig Drop Land");
}
DESCRIBE(CDZItem, Component, FIELDS(type, shown))

void CDZPushBar::SetHeight(float value) const { Ref(Get<Collider>())->size.y = value; }

void CDZPushBar::OnFixedStep() {
    const float front = isFullActive ? full : frontMost;
    // The speed is in world units but the place is in the parent's, hence the division. At 0.35, a
    // step of 0.02 s and a parent axis of length 0.01, the bar moves 0.7.
    const float step = x * World::Current().clock.fixedDelta / Length(sceneObject->GetParent()->WorldMatrix().z);
    Vector3 place = sceneObject->transform.position;
    place.z = std::clamp(place.z + direction * step * (isFullActive ? 2 : 1), front, backMost);
    Ref(Get<Body>())->MoveTo(sceneObject->GetParent()->WorldMatrix().Point(place));
    if (direction < 0 && place.z <= front) {
        direction = 1;
        GSManager::Stop("Coin Push");
    } else if (direction > 0 && place.z >= backMost) {
        direction = -1;
        // The bar is lowered before the callback, and isFull is read after it, so a request made
        // inside the callback starts in this same step. Each request is used up by one push.
        if (std::exchange(isFullActive, false)) SetHeight(height);
        if (onEndPush) onEndPush();
        if (!std::exchange(isFull, false)) return;
        isFullActive = true;
        SetHeight(fullHeight);
        GSManager::Play("Coin All Push");
        GSManager::Play("Dozer Trigger");
    }
}
DESCRIBE(CDZPushBar, Component, FIELDS(x, frontMost, backMost, full, height, fullHeight))

void CoinDetectArea::OnZoneEnter(Collider& other) {
    CDZItem* const item = other.Get<CDZItem>();
    if (!item || !item->Catch()) return;
    // The callback comes before the return, as it reads the item's data and place.
    if (onCaught) onCaught(*item);
    item->Return();
}
DESCRIBE(CoinDetectArea, Component)

void CDZCoinSpawner::Clear() const {
    for (const CDZItem* const item : GetItems()) item->Return();
}

float CDZCoinSpawner::RandomPlace() const { return Random::Range(-reach, reach); }

void CDZCoinSpawner::SpawnInitialCoin() {
    constexpr int COLUMNS = 4, ROWS = 5;
    const Vector3 way = initialCoinFinal - initialCoinStart;
    // Columns divide by 3 and rows by 4, so the grid of 20 coins touches both corners: column 1
    // lies a third of the way across. The coins are mute, or all would sound at once.
    for (int column = 0; column < COLUMNS; ++column)
        for (int row = 0; row < ROWS; ++row)
            Spawn(static_cast<size_t>(ItemType::COIN),
                  initialCoinStart + way * Vector3(column / (COLUMNS - 1.0f), 0, row / (ROWS - 1.0f)), {}, true);
}

void CDZCoinSpawner::SpawnCoin(float at) {
    PlayOneOfThree("Coin Drop");
    Spawn(static_cast<size_t>(ItemType::COIN), {std::clamp(at, -reach, reach), spawnArea.y, spawnArea.z});
}

// The last pool is that of the big coins, so the list must not be empty.
void CDZCoinSpawner::SpawnBigCoin() { Spawn(pools.size() - 1, {RandomPlace(), spawnArea.y, spawnArea.z}); }

void CDZCoinSpawner::SpawnItem(const ICPSItemData& data) {
    PlayOneOfThree("Pig Drop");
    Spawn(data.itemId, {RandomPlace(), itemSpawnArea.y, itemSpawnArea.z}, data);
}

void CDZCoinSpawner::MoveToEdge(std::optional<ItemType> kind) const {
    for (const CDZItem* const item : GetItems())
        if (item->type != ItemType::COIN && item->type == kind.value_or(item->type))
            item->sceneObject->transform.position.z = initialCoinStart.z;
}

void CDZCoinSpawner::Spawn(size_t pool, Vector3 place, const ICPSItemData& data, bool isMute) {
    SceneObject& object = *pools.at(pool)->GetObject(false)->sceneObject;
    object.SetParent(sceneObject, false);
    object.transform.position = place;
    object.transform.rotation = {};
    Ref(object.Get<CDZItem>())->Initialize(data, isMute);
    const Ref<Body> body = object.Get<Body>();
    body->SetVelocity({});
    body->SetAngularVelocity({});
    // Activated last, when the data, the place and the zero speed are set.
    object.SetActive(true);
}
DESCRIBE(CDZCoinSpawner, Component, FIELDS(pools, spawnArea, itemSpawnArea, initialCoinStart, initialCoinFinal, reach))

}
