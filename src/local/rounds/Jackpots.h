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

// The rules, and how they stand at the lowest bet.
Json Info(Table table);
Json Standing(Table table);
void Grow(Table table);
// Whether that bet can win what has been added.
bool IsOpen(Table table, size_t index, int64_t bet);
// What one is worth at that bet. It begins anew.
int64_t Take(Table table, size_t index, int64_t bet);

}
