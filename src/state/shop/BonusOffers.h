#pragma once

#include <vector>

#include "state/PassiveEventManager.h"

// What the bonus of the open game costs at each of its bets.
namespace Korvane::IAMUtils {

struct BonusInfo {
    int64_t bet = 0, extraBet = 0;
    int64_t gem = 0, coin = 0;  // the price, in one of them
};

// `winx` is the numerator of how many bets the bonus is worth.
int64_t CalculateGem(int64_t bet, int64_t extraBet, int64_t winx);
// Those within the prices, whose upper limit a sale raises. None outside a game.
std::vector<BonusInfo> GetBonusInfoList(int64_t minGem, int64_t maxGem, int64_t winx, int gameId);
std::vector<BonusInfo> GetCoinBonusInfoList(int64_t minCoin, int64_t maxCoin, int gameId);

}
