/*
 * Chooses which in-app message to show as a deal. The id of the last one is kept in the
 * preferences; if that deal still holds it is shown by id, otherwise the router picks one by the
 * trigger.
 */
#include "app/popup/DealOffers.h"

#include "core/files/PlayerPrefsUtils.h"
#include "engine/files/Preferences.h"
#include "state/inbox/InAppMessages.h"
#include "state/rules/TimeUtils.h"

namespace Korvane {

namespace {

constexpr const char* DEAL_ID = "IAMDeal_ID";

// The one that was shown last, or 0.
int FindLastDeal() {
    const int id = static_cast<int>(PlayerPrefsUtils::GetInt64(DEAL_ID, 0));
    if (id == 0) return 0;
    Blackboard* const message = BlackboardQueryUtils::GetIAMBlackboard(id);
    // A deal whose time is over yields 0 but stays stored; only one that is gone or no longer
    // valid is removed below.
    if (message && InAppMessageRouter::Instance()->IsValidIAMasDeal(*message))
        return TimeUtils::GetTimeStamp() < MetaPopupUtils::GetDealIamEndTimestamp(message) ? id : 0;
    Preferences::Current().Remove(DEAL_ID);
    return 0;
}

}

bool MetaPopupUtils::OpenDealIam(SceneObject* caller, ClientModels::InAppMessageTriggerType trigger, bool useCache) {
    const Ref router = InAppMessageRouter::Instance();
    if (!router) return false;
    const int last = useCache ? FindLastDeal() : 0;
    // There is no second try: if the remembered deal can't be shown, the trigger isn't used.
    return last != 0 ? router->TriggerIAMByID(last, caller) : router->TriggerIAM(trigger, caller);
}

int64_t MetaPopupUtils::GetDealIamEndTimestamp(Blackboard* message) {
    const int64_t end = BlackboardQueryUtils::GetEndTimestamp(message);
    // At time 1000 an end of 1500 stays 1500, while 1000 or 900 gives -1; 0 passes through.
    return end == 0 || TimeUtils::GetTimeStamp() < end ? end : -1;
}

DESCRIBE(InAppMessageRouter, Component)

}
