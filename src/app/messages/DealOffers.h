#pragma once

#include "core/Namespaces.h"
#include "graph/Blackboard.h"
#include "wire/messages/Forward.h"

namespace Korvane::MetaPopupUtils {

// Shows an in-app message as a deal: the one that was shown last if that still runs and may be used again, else one of
// the trigger. False when there is none.
bool OpenDealIam(SceneObject* caller, ClientModels::InAppMessageTriggerType trigger, bool useCache);
// When a message ends for this player: 0 for never, -1 when it is over.
int64_t GetDealIamEndTimestamp(Blackboard* message);

}
