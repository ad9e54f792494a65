/*
 * Leads a game on the table through its phases: prizes fall, the player drops coins, the last
 * pushes run out, and a full push ends it. The fixed step moves it on by a clock of its own, while
 * callbacks from the bar and the catch zone change the counts in between. A prize caught during
 * the last pushes may thus bring the game back to dropping coins.
 */
#include "machines/pusher/CoinPusherController.h"

#include "slot/engine/sound/GSManager.h"

namespace ZaruDovido::Slot::CDZ {  // pusher

void CoinPusherController::OnCreate() {
    area->onCaught = [this](const CDZItem& item) { Take(item); };
    bar->onEndPush = [this] { OnEndPush(); };
}

void CoinPusherController::Begin(std::vector<ICPSItemData> prizes, int coins) {
    // First, since it clears what the next lines set, and lays the first coins anew.
    End();
    offered = std::move(prizes);
    coinCount = coins;
    nextItem = time + 0.6;
    Enter(Phase::Prizes);
}

void CoinPusherController::End() {
    phase = Phase::Rest;
    offered.clear();
    caught.clear();
    won.clear();
    dropCount = 0;
    coinCount = shakeCount = pushCount = 0;
    shakeEnd = 0;
    bar->CancelFullPush();
    spawner->Clear();
    spawner->SpawnInitialCoin();
}

void CoinPusherController::OnFixedStep() {
    time += World::Current().clock.fixedDelta;
    if (!won.empty() && time >= nextWon) {
        nextWon = time + 0.3;
        // Copied, because the erase would leave a reference dangling. Each win that is shown also
        // makes room for the next prize on offer.
        const Won next = won.front();
        won.erase(won.begin());
        onWon(next.prize, next.place);
        DropOneItem();
    }
    if (shakeCount > 0 && time >= shakeEnd) Shake();
    if (phase == Phase::Prizes && time >= nextItem) {
        // Of 12 prizes, 10 fall 0.2 s apart, and 0.7 s after the tenth the drops begin. The other
        // two follow one by one as prizes are won. With none on offer the drops begin at once.
        const size_t first = std::min(offered.size(), MOST_AT_ONCE);
        if (dropCount >= first) Enter(Phase::Drops);
        else DropOneItem();
        nextItem = time + (dropCount < first ? 0.2 : 0.7);
    } else if (phase == Phase::Drops && !CanGoOn()) {
        // From 3, the first push at the back calls out 2, the next 1, and the third starts the
        // full push. With all caught it starts from 2, which GetLastPushes shows at once.
        pushCount = HasCaughtAll() ? LAST_PUSHES - 1 : LAST_PUSHES;
        Enter(Phase::LastPushes);
    } else if (phase == Phase::LastPushes && CanGoOn()) {
        Enter(Phase::Drops);  // a prize has brought coins, or shakes the table
    }
}

void CoinPusherController::Enter(Phase next) {
    phase = next;
    onCount();
}

void CoinPusherController::OnEndPush() {
    if (phase != Phase::LastPushes) return;
    if (--pushCount > 0) {
        GSManager::Play("Last Push");
        return onCount();
    }
    bar->PushFully();
    Enter(Phase::Over);
}

void CoinPusherController::DropCoin(float at) {
    if (!CanDrop()) return;
    --coinCount;
    spawner->SpawnCoin(at);
    onCount();
}

void CoinPusherController::DropOneItem() {
    if (phase == Phase::Over || dropCount >= offered.size()) return;
    spawner->SpawnItem(offered[dropCount++]);
    onCount();
}

void CoinPusherController::Take(const CDZItem& item) {
    // Coins that a full push sweeps down aren't reported.
    if (item.type == ItemType::COIN && !bar->IsHigh()) onCoin(item.sceneObject->transform.position.x);
    if (item.type == ItemType::COIN || phase == Phase::Rest || phase == Phase::Over) return;
    // It counts as caught at once, though won may hold it back until it is shown.
    const ICPSItemData& prize = caught.emplace_back(item.itemData);
    won.push_back({prize, item.sceneObject->transform.position.x});
    coinCount += prize.chargeCoinCount;
    shakeCount += prize.triggerShake;
    if (prize.bigCoinSpawn) spawner->SpawnBigCoin();
    onCount();
}

// Everything hops, and a little towards the edge.
void CoinPusherController::Shake() {
    --shakeCount;
    shakeEnd = time + 1;
    onShake();
    for (const CDZItem* const item : spawner->GetItems())
        Ref(item->Get<Body>())->AddForce({0, 0.8f, -0.7f}, ForceMode::VelocityChange);
}

int CoinPusherController::GetRest(int itemId) const {
    // Prizes drop in order, so those from dropCount on are still to come.
    return static_cast<int>(std::count_if(offered.begin() + static_cast<std::ptrdiff_t>(dropCount), offered.end(),
                                          [&](const ICPSItemData& prize) { return prize.itemId == itemId; }));
}

DESCRIBE(CoinPusherController, Component, FIELDS(bar, spawner, area))

}
