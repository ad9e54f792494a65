#pragma once

#include "core/events/ChannelBehaviour.h"
#include "slot/machine/show/Meter.h"

// The two sides, 0 of the ghost and 1 of the skeleton. Their wilds are the symbols 0 and 1.
namespace ZaruDovido::Slot::FTS {  // crypt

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
    void AddWild(int side);
    // For a wild that opens it.
    void Open(int side);
    void AddCoins(int side, int64_t coins);
    int64_t GetCoins(int side) const { return cryptCoins.at(side); }
    void Reward(int side) const;
    void Reset(int side) { ShowStage(side, wildCollectedCount.at(side) = 0); }

private:
    int FindCurrentStage(int wildCount) const;
    void ShowStage(int side, int stage) const;

    std::array<int, SIDE_COUNT> wildCollectedCount{};
    std::array<int64_t, SIDE_COUNT> cryptCoins{};
};

}
