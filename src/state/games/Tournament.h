#pragma once

#include "state/StateValue.h"
#include "wire/codec/AnyMessage.h"
#include "wire/messages/Forward.h"

// The tournament of the room, "./tournamentInfo". Its panel looks whether "isChanged" is set, and resets that.
namespace Korvane::BlackboardQueryUtils {

inline constexpr StateValue<Ref<Blackboard>> CurrentTournament{"./tournamentInfo"};

// Unless a later revision of the same tournament is known.
void UpdateTournament(const ClientModels::Nested<ClientModels::TournamentInfoForMetaInfo>& tourInfo);
int GetTournamentPeriodMin();
// With the multiplier of the round.
int64_t GetTournamentPrizePool(Blackboard* tournament);
// The player's entry among the ranks. Null unless a round is played.
Blackboard* GetMyTournamentRank(Blackboard* tournament);

}
