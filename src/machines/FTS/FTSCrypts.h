#pragma once

#include "core/events/ChannelBehaviour.h"
#include "slot/machine/show/Flights.h"
#include "slot/machine/show/Meter.h"

// The two sides, 0 of the ghost and 1 of the skeleton, and what flies to them. Their wilds are the symbols 0 and 1.
namespace ZaruDovido::Slot::FTS {

constexpr int SIDE_COUNT = 2;
constexpr int BOTH_FEATURE_INDEX = 2;  // as the type of a respin, which else is its side
constexpr int RESPIN_GAME_TYPE = 2;

constexpr bool IsSideOpened(int respinType, int side) { return respinType == side || respinType == BOTH_FEATURE_INDEX; }

// Both crypts. They fill with the wilds of a bet, and gather the coins of a respin.
class FTSCryptBehaviour : public ChannelBehaviour {
    OBJECT(FTSCryptBehaviour)

    std::vector<Ref<Meter>> crypts;
    std::vector<Ref<Animator>> characterAnimators;
    std::vector<int> progressionSteps;  // the counts at which a crypt reaches its next stage

    FTSCryptBehaviour();

    // Of the bet that is set.
    void ShowKeptCounts();
    int64_t GetCoins(int side) const { return cryptCoins.at(side); }

private:
    void AddWildToProgression(int side);
    void OnAwardWild(int side);
    void OnAddCoins(int64_t coins);
    void OnRewardCrypt() const;
    void OnResetCrypt();
    int FindCurrentStage(int wildCount) const;
    void ShowStage(int side, int stage) const;

    std::array<int, SIDE_COUNT> wildCollectedCount{};
    std::array<int64_t, SIDE_COUNT> cryptCoins{};
    int respinType = 0;
};

// A wild on its way to its crypt. It doesn't count for another bet: a change calls it back.
class FTSFlySymbol : public FlyingObject {
    OBJECT(FTSFlySymbol)

    Routine Initialize(int newIndex, Ref<SceneObject> from, Ref<SceneObject> to, bool triggers);
    void OnEnable() override;
    void OnDisable() override;

protected:
    void DispatchFlyEvent() override;

private:
    void OnCreditEvent(const EventData& event);

    int index = 0;
    bool isTriggered = false;
};

class FTSBoostFlySymbol : public FlyingObject {
    OBJECT(FTSBoostFlySymbol)

    Routine Initialize(int newIndex, Ref<SceneObject> from, Ref<SceneObject> to);

protected:
    void DispatchFlyEvent() override;
};

class FTSWinFlySymbol : public FlyingObject {
    OBJECT(FTSWinFlySymbol)

    Routine Initialize(Ref<SceneObject> from, Ref<SceneObject> to, int64_t coins);

protected:
    void DispatchFlyEvent() override;

private:
    int64_t coinAmount = 0;
};

}
