#pragma once

#include <cstdint>
#include <random>

#include "engine/base/Json.h"

// How the rounds of a slot machine come about. Coins, levels and the scrambling of contents are the caller's.
namespace Korvane::Local::Rounds {

using Engine::Json;

// One machine, as the player sits at it.
struct Table {
    const Json& machine;  // its file in the catalogue
    Json& kept;           // what it remembers of the player, such as bonuses that aren't claimed; null at first
    std::mt19937_64& chance;
    int64_t now = 0;  // in milliseconds; 0 where no time passes
};

struct Outcome {
    Json contents;    // the machine's own part of the answer
    int64_t win = 0;  // what is paid now
};

// From how many bets on a win is of which kind.
Json GetWinMultipliers();
// The contents for who enters.
Json Enter(Table table);
// `request` is the contents of the request, with a bet that is paid. `wish` is what a test wants to come, else null.
Outcome Spin(Table table, const Json& request, const Json& wish);
// Throws std::invalid_argument for a wish that changes a rule that the machine lacks: it would leave a test to chance.
void ExpectKnownRules(const Json& machine, const Json& wish);
// The wish of who plays a ticket: that of the machine's own "ticket", or its first feature.
Json WishOfTicket(const Json& machine);
// What a machine adds to every stake, of a bet that was bought too.
int64_t GetLeastExtraBet(const Json& machine, int64_t bet);
// Throws std::invalid_argument for a claim that isn't open.
Outcome Claim(Table table, const Json& request);
// Closes what the player has left unclaimed, and returns what that was worth.
int64_t Settle(Table table);

}
