#pragma once

#include <vector>

#include "state/PassiveEventManager.h"
#include "state/StateValue.h"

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
// Those of a component that offers a range for gems.
std::vector<BonusInfo> GetBonusInfoList(Blackboard* component);
// That of the first base bet that isn't below, or else the highest.
int64_t CalculateBonusCoin(int64_t baseBet);

// A sale's numerator is the percentage that it takes off.
bool IsBonusSale(const EventRef& event);
// What a bonus gives and costs, by the sale or the multiplier of its game that was on when the player saw it. Whoever
// buys it takes this along from the press to the server, as another event may begin or end meanwhile.
struct BonusTerms {
    RECORD(BonusTerms)

    bool isForCoins = false;
    int gameId = 0, ticketedBonusId = 0;
    int64_t plainBet = 0, extraBet = 0;  // as the server is asked for it
    int64_t bet = 0;                     // at which it plays
    int64_t price = 0, plainPrice = 0;
    int eventId = 0;
    int64_t salePercent = 0, numerator = 0;  // at most one of them
};
// Those of an action BUY_BONUS or BUY_COIN_BONUS, as they are now. It keeps them, and its product the price, until it
// is shown anew.
BonusTerms ShowBonusTerms(Blackboard* action);
// Those with which it was shown; for one that nobody has shown, as they are now.
BonusTerms GetShownTerms(Blackboard* action);
// Writes the "action" for one offer of a component's range into the holder, with its product.
Blackboard* MakeBonusAction(Blackboard* holder, Blackboard* range, const BonusInfo& offer,
                            ClientModels::ActionType type);

}

namespace Korvane::IAMExtraDataUtils {

inline constexpr BlackboardQueryUtils::StateValue<int64_t> GetDidaRuvevozDealBaseAttack{
    "/iamExtraData/didaRuvevozDealBaseAttackHp"};

}
