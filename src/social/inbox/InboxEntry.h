#pragma once

#include "core/text/StringTableUtils.h"
#include "graph/Blackboard.h"
#include "social/inbox/InboxCellData.h"

namespace Korvane {

// What the cell of an entry or a banner of the inbox shows.
struct InboxEntry {
    static InboxEntry Describe(Blackboard& entry, StringTableType table);

    std::string message, buttonText, iconText, imageUrl;
    InboxCellData::IconType icon = InboxCellData::IconType::EMPTY;
    bool isSale = false;
    int gameId = -1, bonusTag = -1;
    // An event that makes a coupon worth more.
    int eventId = 0;
    int64_t eventNumerator = 0;
};

}
