#pragma once

#include "blackboard/BlackboardTree.h"
#include "state/StateValue.h"
#include "wire/enums/Notice.h"
#include "wire/messages/Forward.h"

// The hub of the event offers gathers the in-app messages and notices that have a category. Who has viewed them all
// gets a reward; until the next one is due, all count as viewed.
namespace Korvane::EventOffers {

namespace Defines {
using ClientModels::EventCategory;
inline constexpr EventCategory DEFAULT_CATEGORIES[] = {EventCategory::HOT, EventCategory::EVENT, EventCategory::ZERAD,
                                                       EventCategory::NOTICE};
}

// On "OnMetaUIEvent".
namespace Events {
inline constexpr const char* OPEN_EVENT_OFFERS = "OpenEventOffers";
inline constexpr const char* ON_CLOSE_EVENT_OFFERS = "OnCloseEventOffers";
inline constexpr const char* ON_COLLECT_EVENT_OFFERS = "OnCollectEventOffers";
inline constexpr const char* ON_REFRESH_VIEWED_STATE = "OnRefreshViewedState";  // the next reward is due
}

namespace Utils {

bool IsEnabled();
inline constexpr BlackboardQueryUtils::StateValue<bool> IsFirstOpened{"/isEventOffersFirstOpened"};
inline constexpr BlackboardQueryUtils::StateValue<int64_t> RefreshTimestamp{"/eventCollectionRefreshTimestamp"};
bool IsRewardCollectable();

// Messages, then notices.
BlackboardList GetCategorizedContentsList();
// In the order in which they are shown.
BlackboardList GetCategoryContentsList(ClientModels::EventCategory category);

bool GetIsViewedContents(Blackboard* content);
void SetIsViewedContents(Blackboard* content, bool state);
void ClearAllContentsViewedState();
int CountUnviewed(const BlackboardList& contents);
inline bool IsExistRemainingContents() { return CountUnviewed(GetCategorizedContentsList()) > 0; }

}

}
