#pragma once

#include <cstdint>
#include <span>
#include <string>

// The coins that symbols show while they only pass by. None of them is ever paid.
namespace ZaruDovido::Slot {

struct Coin {
    int type = 0;  // its worth in the machine's own measure, or below 0 the tier of a jackpot
    int64_t value = 0;

    // From 1 to 5; 0 for one that is no jackpot.
    int GetTier() const;
    // Its value, or the name of its jackpot.
    std::string GetText() const;
};

// The last one where all weights are 0.
int GetRandomIndexByWeight(std::span<const int> weights);

// Among five jackpots and eight values, each from the greatest. The further right a reel is, the more it promises.
constexpr int COIN_TYPE_COUNT = 13;
int DrawCoinIndex(int column);

}
