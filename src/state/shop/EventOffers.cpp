/*
 * Gathers the messages and notices that have a category and remembers on the device which were
 * viewed. A mark is a stored 1 under a key made of category and id. It counts once the next reward
 * is due; before that, contents pass as viewed whatever is stored. Clearing reaches just the
 * contents that are listed at that moment.
 */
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
bool HasCategory(Blackboard* content) {
    // Content without a category reads as NONE, which isn't in the list, so it stays out of the
    // hub.
    return std::ranges::count(Defines::DEFAULT_CATEGORIES, GetCategory(content)) > 0;
}

// Empty for one that has nothing to remember.
std::string GetViewedKey(Blackboard* content) {
    const int id = ReadValue<int>(content, "id");
    if (id < 0 || !HasCategory(content)) return "";
    // Content that changes its category gets a new key, so its old mark no longer counts.
    return fmt::format("EVENT_OFFERS_IS_VIEWED_CONTENTS_{}_{}", Value(GetCategory(content)).Text(), id);
}

}

bool IsEnabled() { return StateValue<bool>{"/isEventCollectionEnabled"}() && !GetCategorizedContentsList().empty(); }

bool IsRewardCollectable() { return TimeUtils::GetTimeStamp() >= RefreshTimestamp(); }

BlackboardList GetCategorizedContentsList() {
    auto contents = BlackboardList::Empty();
    for (const BlackboardList& list : {GetInAppMessageList(), GetAllNoticeList(true, false)})
        for (Blackboard* const content : list)
            if (HasCategory(content)) contents.push_back(content);
    return contents;
}

BlackboardList GetCategoryContentsList(EventCategory category) {
    std::vector<Ref<Blackboard>> contents;
    for (Blackboard* const content : GetCategorizedContentsList())
        if (GetCategory(content) == category) contents.emplace_back(content);
    std::ranges::stable_sort(contents, {}, [](Blackboard* content) {
        // A higher priority comes first, then the lower id. Widening before the sign change keeps
        // the smallest int from overflowing.
        return std::pair(-int64_t{ReadValue<int>(content, "priority")}, ReadValue<int>(content, "id"));
    });
    return BlackboardList(std::move(contents));
}

bool GetIsViewedContents(Blackboard* content) {
    const std::string key = GetViewedKey(content);
    // Without a key no mark can be stored, so such content would otherwise stay unviewed for good.
    return key.empty() || !IsRewardCollectable() || Preferences::Current().GetInt(key) == 1;
}

void SetIsViewedContents(Blackboard* content, bool state) {
    if (const std::string key = GetViewedKey(content); !key.empty()) Preferences::Current().SetInt(key, state);
}

void ClearAllContentsViewedState() {
    for (Blackboard* const content : GetCategorizedContentsList()) SetIsViewedContents(content, false);
}

int CountUnviewed(const BlackboardList& contents) {
    return static_cast<int>(std::ranges::count(contents, false, GetIsViewedContents));
}

}
