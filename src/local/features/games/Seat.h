#pragma once

#include "local/features/games/Slots.h"
#include "local/rounds/Rounds.h"
#include "wire/codec/Alike.h"
#include "wire/messages/Play.h"

// What games of every kind do at the seat that the player has taken.
namespace Korvane::Local {

// The game whose room he is in, 0 for none.
int64_t& Seat(Call& call);
Rounds::Table TableOf(Call& call, int gameId);
// Begins the call's turn. Refuses who sits elsewhere.
Rounds::Table SitAt(Call& call, int gameId);
// Whether he has been let in for the free spins that he has there, and for no other bet.
int64_t& PlaysFreeSpinsOnly(Call& call);
// Pays what he has left open there.
void LeaveRoom(Call& call);

struct Stake {
    int64_t bet = 0;                                                 // one of the game's
    int64_t hands = 1;                                               // of which each stakes it
    int64_t extra = 0;                                               // on top, unless it is free
    bool isGameSpin = false, isBonusSpin = false, isBought = false;  // then it takes one of those instead of coins
};
// Returns the game spins and the bonus spins that are left at that bet.
std::pair<int, int> PayStake(Call& call, const Stake& stake);

// A round of several requests, between them. Closing it pays its "owed", and returns that. What lies above its
// "counted" is a win of the last turn.
Json& OpenRound(Call& call);
int64_t CloseOpenRound(Call& call);

// What all who have a share in a spin's answer add, for the bets of other games: whatever fields both answers have.
template <class Response>
void TellAsOfASpin(Call& call, Response& answer) {
    const SlotSpinResponseV3 spin = Feature::Share(call, SlotSpinResponseV3());
    TakeAlike(Response::TABLE, &answer, SlotSpinResponseV3::TABLE, &spin);
}

Json ReadContents(const std::string& contents);
// The oldest that a test has left, or null.
Json TakeWish(Call& call);
// With the members of a wish's "damage" in place of its own.
Json Damaged(Json contents, const Json& wish);
// The numbers from first to last by chance, but for those of a list, which come first.
std::vector<int64_t> Shuffled(Call& call, int64_t first, int64_t last, const Json& wished);

}
