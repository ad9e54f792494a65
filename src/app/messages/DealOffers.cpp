/*
 * Opens a deal through the router, by the remembered id or by trigger, and works out when a
 * message ends.
 */
#include "app/messages/DealOffers.h"

#include "analytics/ShopEvents.h"
#include "app/messages/IAMRouter.h"
#include "app/messages/MessageRules.h"
#include "state/inbox/InAppMessages.h"
#include "state/rules/TimeUtils.h"

namespace Korvane {

bool MetaPopupUtils::OpenDealIam(SceneObject* caller, ClientModels::InAppMessageTriggerType trigger, bool useCache) {
    const Ref router = IAMRouter::Instance();
    if (!router) return false;
    Blackboard* const last = useCache ? IAMUtils::FindDeal() : nullptr;
    if (!last) return router->TriggerIAM(trigger, {caller});
    const int id = BlackboardQueryUtils::ReadValue<int>(last, "id");
    BiEventUtils::SendDealClick(id, BiEventUtils::GenerateContextID());
    // By default an opening by id records neither cool time nor exposure, so reopening the deal
    // costs it nothing.
    return router->TriggerIAMByID(IAMRouter::Trigger::UNKNOWN, id, {caller});
}

int64_t MetaPopupUtils::GetDealIamEndTimestamp(Blackboard* message) {
    const int64_t end = BlackboardQueryUtils::GetEndTimestamp(message);
    // With an end of 500, time 499 gives 500 and time 500 gives -1.
    return end == 0 || TimeUtils::GetTimeStamp() < end ? end : -1;
}

}
