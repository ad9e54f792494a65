#pragma once

#include "core/singleton/WeakComponentSingleton.h"
#include "graph/Blackboard.h"
#include "wire/messages/Forward.h"

namespace Korvane {

// What shows the server's in-app messages, as far as deals need it.
class InAppMessageRouter : public WeakComponentSingleton<InAppMessageRouter> {
    OBJECT(InAppMessageRouter)

    virtual bool IsValidIAMasDeal(Blackboard& message) = 0;
    // Both tell whether a message was shown: that one, or the first that fits the trigger.
    virtual bool TriggerIAMByID(int id, SceneObject* caller) = 0;
    virtual bool TriggerIAM(ClientModels::InAppMessageTriggerType trigger, SceneObject* caller) = 0;
};

namespace MetaPopupUtils {

// Shows an in-app message as a deal: the one that was shown last if that still runs and may be used again, else one of
// the trigger. False when there is none.
bool OpenDealIam(SceneObject* caller, ClientModels::InAppMessageTriggerType trigger, bool useCache);
// When a message ends for this player: 0 for never, -1 when it is over.
int64_t GetDealIamEndTimestamp(Blackboard* message);

}

}
