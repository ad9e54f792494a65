#pragma once

#include "state/inbox/InboxCellData.h"
#include "views/Element.h"

namespace Korvane::InboxUtils {

// Only depots and packs of cards need their entry.
std::string GetInboxIconPrefabName(InboxIconType iconType, Blackboard* inboxInfo);

// In the area of the cell that is meant for it. Null where a game's thumbnail, or nothing, stands for the entry.
SceneObject* MakeInboxIcon(const Element& cell, InboxIconType iconType, Blackboard* inboxInfo);

}
