#pragma once

#include "graph/Blackboard.h"
#include "views/list/RecyclingList.h"

namespace Korvane {

// The entries that share a row of the inbox. It is never empty.
using InboxGroup = std::vector<Ref<Blackboard>>;

namespace InboxUtils {
// By their "groupId", in the order of each group's first entry. Those of an unknown type are left out.
std::vector<InboxGroup> GroupingInboxInfos(const List<Ref<Blackboard>>& inboxInfos);
}

// The inbox's rows: banners, gifts of bucks, and then the items, the newest first.
class Recycling_InboxItems : public RecyclingList {
    OBJECT(Recycling_InboxItems)

    Callback<void(int row)> onAccept;

    // From the state. It stays where it is scrolled to, unless an item has come meanwhile.
    void CreateItemList();
    const InboxGroup& GetGroup(int row) const { return data.at(row); }
    // Of the first group whose first entry fits, or -1.
    int FindRow(const std::function<bool(Blackboard*)>& fits) const;
    // The row goes with its last entry.
    void RemoveFirstOf(int row);
    void RemoveItemFromID(int64_t targetId);

private:
    void DrawRow(SceneObject& cell, int row);

    std::vector<InboxGroup> data;
    int64_t newestId = 0;
};

}
