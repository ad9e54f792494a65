#pragma once

#include "core/singleton/WeakComponentSingleton.h"
#include "events/EventBehaviour.h"
#include "graph/Blackboard.h"
#include "wire/messages/Forward.h"

namespace Korvane {

// Holds the action of the last link, as "_action" in the blackboard beside it, and tells its graph "DoAction".
class MetaSystemDeepLinkController : public WeakComponentSingleton<MetaSystemDeepLinkController, EventBehaviour> {
    OBJECT(MetaSystemDeepLinkController)

    void OnFirstFrame() override { RegisterHandleEventType("OnMetaUIEvent"); }

    void Receive(const ClientModels::Action& action, const std::string& uri);
    // NONE while there is none.
    static ClientModels::ActionType GetActionType();

    // Waits until the player is in the lobby with nothing open. What isn't a coupon, or a way into a game or out of
    // the app, is left in "/pendingAction" for the feature that it is meant for, which hears "OnPendingAction".
    Routine CarryOut();
    // What an advertisement has promised: a machine whatever the player's level, or the hidden objects at once.
    Routine RequestUAFeaturedSlotCoroutine();
    Routine RequestUAHiddenObjectFTUECoroutine();

private:
    Blackboard* GetAction() const;
    bool LeadsHere() const;  // to the machine at which the player sits
};

}
