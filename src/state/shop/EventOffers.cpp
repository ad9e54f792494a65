#include "state/shop/EventOffers.h"

#include "engine/files/Preferences.h"
#include "state/inbox/InAppMessages.h"
#include "state/inbox/Notices.h"
#include "state/rules/TimeUtils.h"

namespace Korvane::EventOffers::Utils {

using namespace BlackboardQueryUtils;
using ClientModels::EventCategory;

namespace {

EventCategory GetCategory(Blackboard* content) { return ReadValue(content, "eventCategory", EventCategory::NONE); }
bool IsCategory(EventCategory category) { return category >= EventCategory::HOT && category <= EventCategory::NOTICE; }

}

bool IsEnabled() { return StateValue<bool>{"/isEventCollectionEnabled"}() && !GetCategorizedContentsList().empty(); }

bool IsRewardCollectable() {
    return TimeUtils::GetTimeStamp() >= StateValue<int64_t>{"/eventCollectionRefreshTimestamp"}();
}

BlackboardList GetCategorizedContentsList() {
    auto contents = BlackboardList::Empty();
    for (const BlackboardList& list : {GetInAppMessageList(), GetAllNoticeList(true, false)})
        for (Blackboard* const content : list)
            if (IsCategory(GetCategory(content))) contents.push_back(content);
    return contents;
}

bool GetIsViewedContents(EventCategory category, int contentsID) {
    if (contentsID < 0 || !IsCategory(category) || !IsRewardCollectable()) return true;
    const std::string key =
        "EVENT_OFFERS_IS_VIEWED_CONTENTS_" + Value(category).Text() + '_' + std::to_string(contentsID);
    return Preferences::Current().GetInt(key) == 1;
}

bool IsExistRemainingContents() {
    return std::ranges::any_of(GetCategorizedContentsList(), [](Blackboard* content) {
        return !GetIsViewedContents(GetCategory(content), ReadValue<int>(content, "id"));
    });
}

}
