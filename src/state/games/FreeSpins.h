#pragma once

#include "state/Lists.h"
#include "state/StateValue.h"

// The free spins that the player owns, by game: game spins, which are won, and bonus spins, which are granted for a
// time. A game may have several entries. Their counts add up, and the first one takes what changes.
namespace Korvane::BlackboardQueryUtils {

inline constexpr StateValue<bool> GetGameSpinEnabled{"/values/misc/ENABLE_GAME_SPIN"};
inline constexpr StateValue<BlackboardList> GetGameSpinList{"/totalGameSpinCountList"};
inline constexpr StateValue<BlackboardList> GetBonusSpinList{"/bonusSpinList"};

int GetGameSpinTotalCount(int gameId, const BlackboardList& gameSpinList = GetGameSpinList());
int GetBonusSpinTotalCount(int gameId, const BlackboardList& gameSpinList = GetBonusSpinList());
int64_t GetBonusSpinEndTimestamp(int gameId);

// Sets the count, or adds to it without reset. A game without an entry gets one in the player's list.
void UpdateGameSpinCount(int gameId, int spinCount, bool reset = true,
                         const BlackboardList& gameSpinList = GetGameSpinList());
void UpdateBonusSpinCount(int gameId, int spinCount, bool reset = true,
                          const BlackboardList& gameSpinList = GetBonusSpinList());
// And tells the game's tile. Who sits at that game can play those of a bet there at once.
void AddGameSpinCount(int gameId, int spinCount, int64_t bet = 0);
inline constexpr const char* ON_GAIN_SPINS_HERE = "OnGainSpinsHere";  // on "OnMetaUIEvent"

}
