#pragma once

#include "blackboard/BlackboardTree.h"
#include "slot/engines2/cards/PokerWin.h"

// A deal of video poker as the server has answered it: its "decks" are the hands.
namespace RedoDoror::PokerDeal {

// The indices of each hand's cards.
List<List<int>> ReadCards(const BlackboardList& decks);

struct Stake {
    int64_t betCredit = 0;  // for all hands together
    int64_t baseWager = 0;
    int handCount = 0;
};
// What the hands win by the open game's pay table. Throws for one that has not five cards of the game.
List<PokerWin> FindWins(const Stake& stake, const List<int64_t>& multipliers, const List<int64_t>& payouts,
                        const BlackboardList& decks);
// Makes them the wins of the open spin.
void Credit(const List<PokerWin>& wins);

// Those of the hands at the next deal for this bet a hand.
List<int64_t> GetWaitingMultipliers(int64_t betPerHand);

}
