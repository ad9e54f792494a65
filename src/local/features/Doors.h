#pragma once

#include "local/Feature.h"
#include "wire/messages/Play.h"

// Machines, features and bets open level by level. Whoever had begun to play before there were such doors keeps what
// was open to him then: all machines and features.
namespace Korvane::Local {

// The level from which it is open to the player.
int GetDoor(Call& call, LockedFeatureType feature);
int GetDoor(Call& call, const Json& machine);
template <class Door>
bool IsOpen(Call& call, const Door& door) {
    return call.player.me.level >= GetDoor(call, door);
}

// From the lobby's first tile on.
std::vector<const Json*> GetMachinesInOrder(const Call& call);

// Which level a machine's higher bets need. Who comes with 400 times as much as such a bet finds it open, so that no
// purse outgrows what can be won or lost with it; until he comes again.
MessageList<GamePlayRestriction> GetBetDoors(const Call& call, const Json& machine);
void NoteCoinsAtDoor(Call& call);
// A badge of the lounge opens some bets more.
bool MayBet(Call& call, const Json& machine, int64_t bet);

}
