/*
 * Files the in-app messages by the trigger that shows them, and orders one trigger's messages for
 * a game. UpdateIAMInfo rebuilds the whole dictionary, so SortTrigger has to be called again after
 * it.
 */
#include "shop/iam/IAMRouter.h"

#include <algorithm>

#include "state/inbox/InAppMessages.h"

namespace Korvane {

using namespace ClientModels;
using BlackboardQueryUtils::ReadValue;

void IAMRouter::UpdateIAMInfo() {
    inAppMessageInfoDict.clear();
    for (const auto& message : BlackboardQueryUtils::GetInAppMessageList())
        for (const auto& trigger : ReadValue<BlackboardList>(message, "triggerV2List"))
            inAppMessageInfoDict[ReadValue(trigger, "type", InAppMessageTriggerType::UNKNOWN)].push_back(message);
}

void IAMRouter::SortTrigger(InAppMessageTriggerType targetTrigger, int gameID) {
    const auto found = inAppMessageInfoDict.find(targetTrigger);
    if (found == inAppMessageInfoDict.end()) return;
    const auto rank = [gameID](Blackboard* message) {
        // Pairs compare by their first part, then by the second. For game 7, a message that
        // promotes it with priority 1 gives (true, 1) and beats (false, 9).
        return std::pair(ReadValue<int>(message, "promotedGameId") == gameID, ReadValue<int>(message, "priority"));
    };
    // A stable sort keeps messages of equal rank in the order of the server's list.
    std::stable_sort(found->second.begin(), found->second.end(),
                     [&](const auto& a, const auto& b) { return rank(a) > rank(b); });
}

DESCRIBE(IAMRouter, Component)

}
