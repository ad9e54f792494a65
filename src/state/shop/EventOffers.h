#pragma once

#include "blackboard/BlackboardTree.h"
#include "state/StateValue.h"
#include "wire/messages/Forward.h"

// The hub of the event offers gathers the in-app messages and notices that have a category. Who has viewed them all
// gets a reward; until the next one is due, all count as viewed.
namespace Korvane::EventOffers::Utils {

bool IsEnabled();
inline constexpr BlackboardQueryUtils::StateValue<bool> IsFirstOpened{"/isEventOffersFirstOpened"};
bool IsRewardCollectable();

BlackboardList GetCategorizedContentsList();
bool GetIsViewedContents(ClientModels::EventCategory category, int contentsID);
bool IsExistRemainingContents();

}
