#pragma once

#include <cstdint>

namespace Korvane {

// As long as any lives, the bars keep the balances that they show: they would tell a prize before its wheel does.
class Suspense {
public:
    Suspense();
    Suspense(const Suspense&) = delete;
    ~Suspense();

private:
    static inline int alive = 0;
};

// Coins and gems that the player owns already, and learns of by a popup that is still to come. The bars leave them out
// for as long as it lives.
class Untold {
public:
    Untold() = default;
    Untold(const Untold&) = delete;
    ~Untold() { Set(0); }
    void Set(int64_t newCoins, int64_t newGems = 0);

    static int64_t GetCoins() { return allCoins; }
    static int64_t GetGems() { return allGems; }

private:
    static inline int64_t allCoins = 0, allGems = 0;

    int64_t coins = 0, gems = 0;
};

}
