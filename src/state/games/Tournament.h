#pragma once

#include "core/Namespaces.h"
#include "wire/codec/AnyMessage.h"
#include "wire/messages/Forward.h"

// The tournament of the room, "./tournamentInfo". Its panel looks whether "isChanged" is set, and resets that.
namespace Korvane::BlackboardQueryUtils {

// Unless a later revision of the same tournament is known.
void UpdateTournament(const ClientModels::Nested<ClientModels::TournamentInfoForMetaInfo>& tourInfo);
int GetTournamentPeriodMin();

}
