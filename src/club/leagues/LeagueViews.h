#pragma once

#include "views/View.h"
#include "views/list/RecyclingList.h"

// What the views of league and trophies share.
namespace Korvane {

// Shows a template of the lobby's bundle in an area, in place of the one before.
void ShowOnly(const Element& area, const std::string& assetName);

// Puts a club's symbol into an area, in place of the one before.
void ShowClubSymbol(const Element& area, const std::string& symbol);

// The same with a tier's icon.
void ShowTierIcon(const Element& area, int tier);

// What each place of a unit brings.
void ShowLeagueRewards(const Element& popup, Blackboard* leagueResponse);
// All tiers in their groups, with their first prizes. Those above the highest that is open don't show.
void ShowAllTiers(Blackboard* allTierResponse, Blackboard* myTierInfo, const List<Ref<SceneObject>>& groups,
                  const List<Ref<SceneObject>>& tiers);

// Calls the action whenever the player drags or scrolls the list to its end.
void OnListEnd(RecyclingList& list, Callback<void()> action);

}
