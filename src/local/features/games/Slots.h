#pragma once

#include "local/Feature.h"
#include "wire/messages/Lobby.h"

// The machines of the catalogue: in the lobby, and played. Of a machine's file this reads "game" (a GameInfo), "slot"
// (its SlotFlags), "bets" and "restrictions" (GamePlayRestriction), where they differ from those of bets.json; the rest
// is for rounds/.
namespace Korvane::Local {

// Spins that cost nothing, at one bet of one game: won in the lucky spin, given as a bonus, or bought
// with the machine's first feature in them.
enum class FreeSpin { Game, Bonus, Bought };
int64_t& FreeSpinsLeft(Call& call, FreeSpin kind, int gameId, int64_t bet);
// Opens the game too, and returns how many there are now.
int64_t GiveFreeSpins(Call& call, FreeSpin kind, int gameId, int64_t bet, int64_t count);
// The highest bet of a game that isn't above the one wished for, or else its lowest.
int64_t FitBet(const Call& call, int gameId, int64_t wished);

// Whether the machine is open to the player, by his level or because he has opened it before that.
bool IsOpenForGood(Call& call, const Json& machine);
// The same, or he has spins at one that is lent to him.
bool MayEnter(Call& call, const Json& machine);
// A machine of the catalogue as the lobby tells of it.
GameInfo DescribeGame(Call& call, const Json& machine);
Slot DescribeSlot(const Json& machine);
// Opens a game below its level.
void UnlockGame(Call& call, int gameId);
// From now on free spins open it only for as long as there are any.
void LendGame(Call& call, int gameId);
// What the next spins of a game are to bring, or else of whichever is played; see Rounds::Spin.
constexpr int ANY_GAME = 0;
Json& WishesFor(Call& call, int gameId);
void WishRound(Call& call, Json wish, int gameId = ANY_GAME);

// The contents of an answer, as the client that has sent these can read them.
std::string Scrambled(const Call& call, const Json& contents, const Json& request);

}
