#pragma once

#include <map>

#include "blackboard/BlackboardTree.h"
#include "core/singleton/WeakComponentSingleton.h"
#include "wire/messages/Forward.h"

namespace Korvane {

// Knows which of the server's messages, "/inAppMessageList", belong to which moment of the game.
class IAMRouter : public WeakComponentSingleton<IAMRouter> {
    OBJECT(IAMRouter)

    // After the messages have changed.
    void UpdateIAMInfo();
    // Puts those first that promote the game, then those of higher priority. Holds until the next update.
    void SortTrigger(ClientModels::InAppMessageTriggerType targetTrigger, int gameID);

    std::map<ClientModels::InAppMessageTriggerType, std::vector<Ref<Blackboard>>> inAppMessageInfoDict;
};

}
