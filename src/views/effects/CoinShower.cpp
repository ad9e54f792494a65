#include "views/effects/CoinShower.h"

#include "app/objects/MetaObjectUtils.h"
#include "engine/base/Random.h"
#include "engine/object/World.h"
#include "engine/ui/layout/Rectangle.h"
#include "slot/engine/sound/GSManager.h"

namespace Korvane {

void CoinShower::Start(const SceneObject& from) {
    auto* const shower =
        MetaObjectUtils::MakePrefab<CoinShower>("Coin Shower", MetaPopupUtils::PopupManagerInteractionTransform());
    if (!shower) return;
    shower->coin->SetWorldPosition(from.WorldPosition());
    const Vector3 start = shower->coin->transform.position;
    shower->Fly({start.x, start.y});
}

Routine CoinShower::Fly(Vector2 from) {
    constexpr float FLIGHT = 0.8f, GAP = 0.03f;
    const Rect room = Get<Rectangle>()->GetRect();
    const Vector2 to{room.x + room.width * target.x, room.y + room.height * target.y};
    std::vector<std::pair<Ref<SceneObject>, Vector2>> coins;  // each with the point that bends its way
    for (int i = 0; i < count; ++i)
        coins.emplace_back(&Clone(*coin, sceneObject),
                           from + Vector2(Random::Range(-320.f, 320.f), Random::Range(40.f, 300.f)));

    GSManager::Play("UI_Coin_Add");
    for (float passed = 0; passed < FLIGHT + GAP * count; passed += World::Current().clock.delta) {
        float delay = 0;
        for (const auto& [flying, bend] : coins) {
            const float t = (passed - std::exchange(delay, delay + GAP)) / FLIGHT;
            const Vector2 at = Lerp(Lerp(from, bend, t), Lerp(bend, to, t), t * t);
            flying->SetActive(t > 0 && t < 1);
            flying->transform.position = {at.x, at.y, 0};
        }
        co_await NextFrame();
    }
    Destroy(sceneObject);
}

DESCRIBE(CoinShower, View, FIELDS(coin, count, target))

}
