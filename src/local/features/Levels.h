#pragma once

#include "local/Feature.h"

namespace Korvane::Local {

// None comes after it.
int GetLastLevel(const Call& call);
// Puts the player at the beginning of a level, without its rewards.
void SetLevel(Call& call, int level);
// What the player's level makes of an amount that he is sold or given. The kind is a LevelMultiplierNewNumeratorInfo's.
int64_t WithLevel(const Call& call, int64_t amount, std::string_view kind);
// What a prize or target of a game is at the bets of the player's level, by what it is at the first.
int64_t AtStakes(const Call& call, int64_t amount);
// Which the last answer to a bet has told of. He may have risen since, by a gamble, whose answers tell of nothing.
int GetToldLevel(Call& call);
// The experience of a bet, as the client foresees it, and the rewards of the levels that it brings.
void AddExperience(Call& call, int64_t bet);

}
