#pragma once

#include "local/rounds/Rounds.h"

// A machine's "jackpots" are pairs: what one is worth at first, in bets, and what each spin adds until it is won.
// A third number is the least bet that can win what has been added.
//
// The residents add to them all the time, until one of them wins what they have added.
namespace Korvane::Local::Rounds::Jackpots {

// How long the residents take to win one, the greater the longer, and what they have added to it by then or by now: a
// part of what it is worth at first.
int64_t GetTimeToWin(size_t index);
double GetAddedPart(size_t index, int64_t since, int64_t now);

// The bet at which the client is told what they are worth: the highest, so that none shows a coin more than it pays.
int64_t BaseBet(Table table);
Json Info(Table table);
// How they go on from now, at that bet.
Json Growing(Table table, int64_t bet);

// With the stake they stand until the turn ends, and pay just that, however late it comes.
void BeginTurn(Table table);
Json Staked(Table table);
// Whether that bet can win what has been added.
bool IsOpen(Table table, size_t index, int64_t bet);
// What one pays at that bet in this turn.
int64_t Pays(Table table, size_t index, int64_t bet);
// The same, for who has won it. It begins anew after it.
int64_t Take(Table table, size_t index, int64_t bet);

}
