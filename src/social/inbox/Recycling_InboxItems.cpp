/*
 * Builds the rows of the inbox from the state's lists and keeps them in data, whose index is the
 * row number used for drawing, tapping and removing. CreateItemList fills data anew, with
 * GroupingInboxInfos putting items of one groupId together, and DrawRow hands a group to a cell.
 * RemoveFirstOf takes entries off the front and drops the row with the last, since FindRow reads
 * the front of each group.
 */
#include "social/inbox/Recycling_InboxItems.h"

#include <unordered_map>

#include "social/inbox/InboxCellController.h"
#include "state/inbox/Inbox.h"
#include "state/shop/Bucks.h"
#include "wire/enums/Inbox.h"

namespace Korvane {

using namespace BlackboardQueryUtils;
using namespace ClientModels;

namespace {

bool IsReadNews(Blackboard* banner) {
    return ReadValue<InboxBannerTypes>(banner, "inboxBannerType") == InboxBannerTypes::NEWS &&
           IsWatchedInboxBannerItem(ReadValue<int64_t>(banner, "id"));
}

}

std::vector<InboxGroup> InboxUtils::GroupingInboxInfos(const BlackboardList& inboxInfos) {
    std::vector<InboxGroup> groups;
    std::unordered_map<std::string, size_t> places;
    for (Blackboard* const entry : inboxInfos) {
        if (entry->GetValue<InboxTypes>("type") == InboxTypes::UNKNOWN) continue;
        const auto groupId = entry->GetValue<std::string>("groupId");
        // A place equal to groups.size() means a new group. The groupIds "a", "" and "a" give
        // places 0, 1 and 0: emplace keeps the first place of a known id, and an entry without one
        // stands alone.
        const size_t place = groupId.empty() ? groups.size() : places.emplace(groupId, groups.size()).first->second;
        if (place == groups.size()) groups.emplace_back();
        // An entry with a count of 3 is put in three times, so that the group's size tells how
        // many acceptances are left.
        groups[place].insert(groups[place].end(), CountInInboxEntry(entry), entry);
    }
    return groups;
}

void Recycling_InboxItems::CreateItemList() {
    // Taken before the rows are set anew, as it decides below whether the position is kept.
    const double scrolled = GetScrolled();
    data.clear();
    for (Blackboard* const banner : InboxBannerList())
        if (!IsReadNews(banner)) data.push_back({banner});
    for (const BlackboardList& singles : {InboxAdBannerList(), GetBucksGiftList()})
        for (Blackboard* const single : singles) data.push_back({single});
    std::vector<InboxGroup> items = InboxUtils::GroupingInboxInfos(InboxList());
    std::move(items.rbegin(), items.rend(), std::back_inserter(data));

    const int64_t newestBefore = newestId;
    for (Blackboard* const item : InboxList()) newestId = std::max(newestId, ReadValue<int64_t>(item, "id"));
    if (scrolled <= 0) return SetItems(data.size(), Bind(this, &Recycling_InboxItems::DrawRow));
    ResetItems(data.size());
    const auto isNew = [&](Blackboard* entry) {
        // Banners are ruled out first, as their ids can't be compared with newestId. With 40 as
        // the newest before, an item 43 is scrolled to, but only if it stands first in its group.
        return InboxList().Contains(entry) && ReadValue<int64_t>(entry, "id") > newestBefore;
    };
    if (const int row = FindRow(isNew); row >= 0) ScrollTo(row);
}

void Recycling_InboxItems::DrawRow(SceneObject& cell, int row) {
    Ref(cell.Get<InboxCellController>())->UpdateInboxInfoGroup(data[row], [accept = onAccept, row] { accept(row); });
}

void Recycling_InboxItems::RemoveFirstOf(int row) {
    InboxGroup& group = data.at(row);
    group.erase(group.begin());
    if (!group.empty()) return Redraw();
    data.erase(data.begin() + row);
    RemoveItems(row, 1);
}

int Recycling_InboxItems::FindRow(const std::function<bool(Blackboard*)>& fits) const {
    const auto found = std::ranges::find_if(data, [&](const InboxGroup& group) { return fits(group.front()); });
    return found == data.end() ? -1 : static_cast<int>(found - data.begin());
}

// Banners count their ids apart from the items.
void Recycling_InboxItems::RemoveItemFromID(int64_t targetId) {
    const int row = FindRow([targetId](Blackboard* entry) {
        return entry->GetVariable("type") && ReadValue<int64_t>(entry, "id") == targetId;
    });
    if (row >= 0) RemoveFirstOf(row);
}

DESCRIBE(Recycling_InboxItems, RecyclingList, OPERATIONS(CreateItemList, RemoveItemFromID))

}
