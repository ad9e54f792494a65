/*
 * Keeps the eggs that have left their reels and drops them to the bottom of their columns. Take
 * puts a pooled egg in place of a landed symbol and hides that symbol. Sink only changes which
 * cell each egg has, and Fall then moves the eggs there, so Sink has to run first. Remove and
 * Clear empty the cells and give the eggs back to the pool.
 */
#include "machines/dragon/SVDNest.h"

#include "core/pools/ObjectPool.h"
#include "core/pools/PooledObject.h"
#include "engine/object/World.h"
#include "slot/engine/reels/BaseReel.h"
#include "slot/machine/symbols/SymbolTable.h"

namespace ZaruDovido::Slot::SVD {  // dragon

constexpr float BESIDE_VALUE = -44;

void SVDDropEgg::Show(int itsSymbol, int itsCoin) {
    symbol = itsSymbol;
    coin = itsCoin;
    const SymbolKind& kind = SymbolTable::Current().Of(symbol);
    const auto* const coins = kind.behaviour->Cast<CoinSymbolBehaviour>();
    image->SetPicture(kind.sprites.at(SpriteOfCoin(coin)));
    text->SetText(coins ? TextOfCoin(*coins, coin) : "");
    image->GetRectangle().SetAnchoredPosition({coins ? BESIDE_VALUE : 0, 0});
    // Coin 14 is jackpot 2, with picture 3 and plate 7. A silver egg has coin -1, which gives
    // picture 0 and no plate.
    const int jackpot = coin - FIRST_JACKPOT_COIN;
    plate->sceneObject->SetActive(jackpot >= 0);
    if (jackpot >= 0) plate->SetPicture(kind.sprites.at(PlateOfJackpot(jackpot)));
}

bool SVDDropEgg::ShowWinnableJackpot() {
    const int highest = FIRST_JACKPOT_COIN + HighestJackpot();
    if (coin <= highest) return false;
    // Show also stores the lower coin, so GetCoin gives it from now on. If jackpot 1 is the
    // highest, coin 15 becomes 13.
    Show(symbol, highest);
    return true;
}

Routine SVDDropEgg::FallTo(Vector3 place) {
    constexpr float GRAVITY = 25;
    for (float speed = 0; sceneObject->WorldPosition().y > place.y;) {
        co_await NextFrame();
        const float delta = World::Current().clock.delta, height = sceneObject->WorldPosition().y;
        speed += GRAVITY * delta;
        // An egg that would pass its place stops 0.001 below it, which ends the loop. One that is
        // already there doesn't move.
        sceneObject->SetWorldPosition({place.x, std::max(place.y + 0.001f, height - speed * delta) - 0.002f, 0});
    }
}

void SVDNest::Take(BaseSymbol& egg, Cell cell, int coin) {
    SceneObject& drop = *Ref(Get<ObjectPool>())->GetObject(true)->sceneObject;
    drop.SetWorldPosition(egg.sceneObject->WorldPosition());
    // The cell has to be empty, or the egg that was in it would never get back to the pool.
    eggs.at(PlaceOf(cell)) = drop.Get<SVDDropEgg>();
    At(cell).Show(egg.symbolIndex(), coin);
    egg.Play("Drop");
}

void SVDNest::Remove(Cell cell) {
    Ref(std::exchange(eggs.at(PlaceOf(cell)), nullptr)->Get<PooledObject>())->ReturnToPool();
}

void SVDNest::Clear() {
    for (const auto& egg : std::exchange(eggs, {}))
        if (egg) Ref(egg->Get<PooledObject>())->ReturnToPool();
}

bool SVDNest::Sink() {
    const auto before = eggs;
    // In each column the empty cells go to the top, and the eggs keep their order below them.
    for (auto top = eggs.begin(); top != eggs.end(); top += RowCount)
        std::stable_partition(top, top + RowCount, [](const auto& egg) { return !egg; });
    return eggs != before;
}

Routine SVDNest::Fall(Ref<ReelWindow> board) {
    // All of them start before the first is awaited, so they fall together.
    std::vector<Routine> falls;
    for (int i = 0; i < std::ssize(eggs); ++i)
        if (eggs[i])
            falls.push_back(eggs[i]->FallTo(board->ReelAt({i / RowCount, i % RowCount}).sceneObject->WorldPosition()));
    for (const Routine& fall : falls) co_await fall;
}

DESCRIBE(SVDDropEgg, Component, FIELDS(image, plate, text))
DESCRIBE(SVDNest, Component)

}
