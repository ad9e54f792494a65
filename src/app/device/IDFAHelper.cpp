/*
 * Stores the player's answer on tracking in the main blackboard and reports it. GetIDFAResult only
 * sets the context of that report, so it has to run before OnIDFAResult.
 */
#include "app/device/IDFAHelper.h"

#include "analytics/BiEventUtils.h"
#include "blackboard/BlackboardUtils.h"
#include "blackboard/MainBlackboard.h"
#include "core/host/Analytics.h"

namespace Korvane {

void IDFAHelper::GetIDFAResult(const std::string& contextID) {
    biContextID = contextID.empty() ? BiEventUtils::GenerateContextID() : contextID;
}

void IDFAHelper::OnIDFAResult(const std::string& result) {
    BlackboardUtils::SetOrCreateValue(MainBlackboard::Get(), "idfaConsentResult", result);
    // Only this exact status counts as allowed; every other text is reported as "disallow".
    const bool isAllowed = result == "ATTrackingManagerAuthorizationStatusAuthorized";
    Analytics::CustomEvent("client_idfa_allow",
                           {{"action", isAllowed ? "allow" : "disallow"}, {"context_id", biContextID}});
}

DESCRIBE(IDFAHelper, Component, OPERATIONS(OnIDFAResult))

}
