#pragma once

#include "core/Namespaces.h"
#include "engine/object/Callback.h"
#include "engine/time/Routine.h"
#include "graph/Blackboard.h"

namespace Korvane::InboxUtils {

// Asks what is in the inbox. An answer that comes after that to a later request is an old one, and changes nothing.
Routine Load(Callback<void()> onLoaded, bool showsLoading = false);

// Accepts an item or a gift of bucks, and gives the player what is in it. The answer stands in "/inboxResponse", as
// "ID_7" or "GIFT_ID_7". The agent hears "OnSuccessAcceptInbox", "OnSuccessAcceptGiftBucks", "OnFailAcceptInbox" or
// "OnCancelAcceptInbox".
void InboxAcceptRequest(Ref<SceneObject> agent, Blackboard* inboxInfo, Callback<void()> onResponse = nullptr);
// The answer, "INBOX_AD_7", whose reward is still to be given. None when the server has refused.
Task<Ref<Blackboard>> ClaimAdBanner(int64_t id);

}
