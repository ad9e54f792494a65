#pragma once

#include "core/Namespaces.h"
#include "engine/base/List.h"
#include "wire/messages/Forward.h"

// Lucky five: spins deal the cards of a poker hand, which wins coins when it is complete.
namespace Korvane::BlackboardQueryUtils {

constexpr int LUCKY_FIVE_DECK_COUNT = 5;

// The hand, with -1 for cards that are still to come, and which of them count.
List<int> GetLuckyFiveDeck();
List<bool> GetLuckyFiveHitList();
bool LuckyFiveReadyDeck();
ClientModels::LuckyFiveRule GetLuckyFiveRule();
bool ExistLuckyFiveRule();  // better than a high card
std::string GetLuckyFiveRuleName(ClientModels::LuckyFiveRule rule);

int64_t GetLuckyFiveAverageBet();
int64_t GetLuckyFiveEarnCoins();
bool IsLuckyFiveClaimable();
void LuckyFiveClaim();

// By the last spin.
bool IsLuckyFiveCardEarned();
void ClearEarnedLuckyFiveCard();

}
