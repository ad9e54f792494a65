/*
 * Makes a shower from a prefab, works out a start and an end for each coin, and lets one routine
 * move them all. Positions are first brought into the shower's own coordinates by Locate and
 * GetTarget, then Fly clones the coins, places them anew in each frame and at last destroys the
 * whole shower.
 */
#include "views/effects/CoinShower.h"

#include "app/objects/MetaObjectUtils.h"
#include "engine/base/Random.h"
#include "engine/object/World.h"
#include "engine/ui/layout/Rectangle.h"
#include "slot/engine/sound/GSManager.h"

namespace Korvane {

static CoinShower* Make() {
    return MetaObjectUtils::MakePrefab<CoinShower>("Coin Shower", MetaPopupUtils::PopupManagerInteractionTransform());
}

void CoinShower::Start(const SceneObject& from, const SceneObject* to) {
    if (auto* const shower = Make())
        shower->Fly(
            std::vector<Way>(shower->count, {shower->Locate(from), to ? shower->Locate(*to) : shower->GetTarget()}));
}

void CoinShower::Start(const std::vector<Ref<SceneObject>>& places, Direction direction) {
    constexpr int COINS_OF_EACH = 4;
    auto* const shower = Make();
    if (!shower) return;
    std::vector<Way> ways;
    // Coins set out in the order of this list. With the places in the inner loop, each place sends
    // its first coin before any sends its second.
    for (int i = 0; i < COINS_OF_EACH; ++i)
        for (const Ref<SceneObject>& place : places)
            if (place) ways.push_back({shower->Locate(*place), shower->GetTarget()});
    if (direction == Direction::Send)
        for (Way& way : ways) std::swap(way.from, way.to);
    shower->Fly(ways);
}

Vector2 CoinShower::Locate(const SceneObject& place) const {
    // The coin that serves as the template is moved there to turn a world position into the local
    // one that its clones use.
    coin->SetWorldPosition(place.WorldPosition());
    return {coin->transform.position.x, coin->transform.position.y};
}

Vector2 CoinShower::GetTarget() const {
    const Rect room = Get<Rectangle>()->GetRect();
    return {room.x + room.width * target.x, room.y + room.height * target.y};
}

Routine CoinShower::Fly(std::vector<Way> ways) {
    // 16 coins start 0.48 / 16 = 0.03 seconds apart, so the last one sets out at 0.45 and lands at
    // 1.25, within LENGTH.
    const float gap = (LENGTH - FLIGHT) / static_cast<float>(std::max<size_t>(ways.size(), 1));
    struct Coin {
        Ref<SceneObject> object;
        Way way;
        Vector2 bend;
    };
    std::vector<Coin> coins;
    for (const Way& way : ways)
        coins.push_back({&Clone(*coin, sceneObject), way,
                         way.from + Vector2(Random::Range(-320.f, 320.f), Random::Range(40.f, 300.f))});

    GSManager::Play("UI_Coin_Add");
    for (float passed = 0; passed < LENGTH; passed += World::Current().clock.delta) {
        float delay = 0;
        for (const auto& [flying, way, bend] : coins) {
            const float t = (passed - std::exchange(delay, delay + gap)) / FLIGHT;
            // A curve by way of bend. The outer weight is t * t, so halfway through its time a
            // coin is only a quarter of the way from the first leg to the second.
            const Vector2 at = Lerp(Lerp(way.from, bend, t), Lerp(bend, way.to, t), t * t);
            flying->SetActive(t > 0 && t < 1);
            flying->transform.position = {at.x, at.y, 0};
        }
        co_await NextFrame();
    }
    Destroy(sceneObject);
}

DESCRIBE(CoinShower, View, FIELDS(coin, count, target))

}
