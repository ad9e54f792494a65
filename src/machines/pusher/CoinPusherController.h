#pragma once

#include "machines/pusher/CDZTable.h"

namespace ZaruDovido::Slot::CDZ {  // pusher

// A game on the table: prizes lie there, the player drops coins, and what these push over the edge is his. All of it
// goes by the steps of the physics, so that it comes out alike at every frame rate.
class CoinPusherController : public Component {
    OBJECT(CoinPusherController)

    Ref<CDZPushBar> bar;
    Ref<CDZCoinSpawner> spawner;
    Ref<CoinDetectArea> area;

    std::function<void()> onCount = [] {};  // any of the counts has changed
    std::function<void()> onShake = [] {};
    std::function<void(float)> onCoin = [](float) {};  // one has fallen over the edge, at that place from side to side
    // Prizes that have, one after the other.
    std::function<void(const ICPSItemData&, float)> onWon = [](const ICPSItemData&, float) {};

    void OnCreate() override;
    void OnFirstFrame() override { spawner->SpawnInitialCoin(); }
    void OnFixedStep() override;

    void Begin(std::vector<ICPSItemData> prizes, int coins);
    // The table is as before.
    void End();
    bool IsPlaying() const { return phase != Phase::Rest; }
    bool IsOver() const { return phase == Phase::Over; }

    bool CanDrop() const { return phase == Phase::Drops && coinCount > 0; }
    void DropCoin(float at);
    void DropCoin() { DropCoin(spawner->RandomPlace()); }

    int GetCoinCount() const { return coinCount; }
    int GetLastPushes() const { return phase == Phase::LastPushes && pushCount < LAST_PUSHES ? pushCount : 0; }
    // Of a kind, that haven't been on the table yet.
    int GetRest(int itemId) const;
    const std::vector<ICPSItemData>& GetCaught() const { return caught; }
    // Of those that pay. For the rest alone nobody need go on.
    bool HasCaughtAll() const { return CountPaying(caught) >= CountPaying(offered); }

private:
    enum class Phase { Rest, Prizes, Drops, LastPushes, Over };
    static constexpr size_t MOST_AT_ONCE = 10;
    static constexpr int LAST_PUSHES = 3;  // the first only tells of the others, unless all is caught

    struct Won {
        ICPSItemData prize;
        float place;
    };

    static int64_t CountPaying(const std::vector<ICPSItemData>& prizes) {
        return std::ranges::count_if(prizes, [](const ICPSItemData& prize) { return prize.betMultiplier > 0; });
    }
    void Enter(Phase next);
    void Take(const CDZItem& item);
    void DropOneItem();
    void Shake();
    void OnEndPush();
    bool CanGoOn() const { return !HasCaughtAll() && (coinCount > 0 || shakeCount > 0 || time < shakeEnd); }

    Phase phase = Phase::Rest;
    std::vector<ICPSItemData> offered, caught;
    std::vector<Won> won;  // that still have to be shown
    size_t dropCount = 0;  // of those that are offered
    int coinCount = 0, shakeCount = 0, pushCount = 0;
    double time = 0, nextItem = 0, nextWon = 0, shakeEnd = 0;
};

}
