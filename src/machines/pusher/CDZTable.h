#pragma once

#include "core/pools/PooledObject.h"
#include "engine/motion/physics/Body.h"
#include "engine/motion/physics/Collider.h"
#include "graph/Blackboard.h"
#include "wire/enums/Shop.h"

// The coin pusher's table: real bodies on it, and a bar that moves them to its front edge. Places are in the space of
// the table, whose z grows towards its back.
namespace ZaruDovido::Slot::CDZ {  // pusher

enum class ItemType { GEM, STAR, PIGGY, COIN };
constexpr int PRIZES = 3;

// A prize as the server offers it, and what it does once it is caught.
struct ICPSItemData {
    int tokenId = -1;
    int itemId = 0;
    int betMultiplier = 0;
    int chargeCoinCount = 0;
    bool triggerShake = false;
    bool bigCoinSpawn = false;
};

// A coin or a prize on the table.
class CDZItem : public Component {
    OBJECT(CDZItem)

    ItemType type = ItemType::COIN;
    Vector2 shown;  // the size of a prize's picture; a coin is drawn as it is
    ICPSItemData itemData;
    bool isMute = false;

    void Initialize(const ICPSItemData& data, bool mute);
    // Whether it is the first to do so.
    bool Catch() { return !std::exchange(isChecked, true); }
    void Return() const { Ref(Get<PooledObject>())->ReturnToPool(); }

    void OnTouchBegin(const Touch& touch) override;

private:
    bool isDropped = false, isChecked = false;
};
ENUM_NAMES(ItemType, GEM, STAR, PIGGY, COIN)

// Slides to and fro for ever. A full push begins at the back, is higher and faster, and sweeps the table.
class CDZPushBar : public Component {
    OBJECT(CDZPushBar)

    float x = 0.35f;  // units of the world in a second
    float frontMost = 0, backMost = 0, full = 0;
    float height = 144.4f, fullHeight = 600;
    std::function<void()> onEndPush;  // at the back; it may ask for a full push, which begins at once

    void PushFully() { isFull = true; }
    void CancelFullPush() { isFull = false; }
    bool IsPushingFully() const { return isFull || isFullActive; }
    bool IsHigh() const { return isFullActive; }
    bool IsPushing() const { return direction < 0; }

    void OnFixedStep() override;

private:
    void SetHeight(float value) const;

    float direction = -1;
    bool isFull = false, isFullActive = false;
};

// What falls off the table comes here.
class CoinDetectArea : public Component {
    OBJECT(CoinDetectArea)

    std::function<void(const CDZItem&)> onCaught;  // while it still lies there

    void OnZoneEnter(Collider& other) override;
};

// Drops coins and prizes onto the table.
class CDZCoinSpawner : public Component {
    OBJECT(CDZCoinSpawner)

    std::vector<Ref<ObjectPool>> pools;  // by item type, and then that of big coins
    Vector3 spawnArea, itemSpawnArea, initialCoinStart, initialCoinFinal;
    float reach = 0;  // the farthest drop from the middle

    void SpawnInitialCoin();
    void SpawnCoin(float at);
    void SpawnCoinRandomPos() { SpawnCoin(RandomPlace()); }
    void SpawnBigCoin();
    void SpawnItem(const ICPSItemData& data);
    float RandomPlace() const;

    // Prizes of a kind, or all of them, lie where the next push takes them over. For tests.
    void MoveToEdge(std::optional<ItemType> kind = {}) const;

    std::vector<CDZItem*> GetItems() const { return sceneObject->GetAllBelow<CDZItem>(); }
    void Clear() const;

private:
    void Spawn(size_t pool, Vector3 place, const ICPSItemData& data = {}, bool isMute = false);
};

}
