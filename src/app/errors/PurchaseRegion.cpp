/*
 * Reads the region flag from the state and, if buying is barred there, opens a popup that names
 * the support page, sends an analytics event and returns true.
 */
#include "app/errors/PurchaseRegion.h"

#include "app/errors/ErrorPopupHandler.h"
#include "core/host/Analytics.h"
#include "core/text/StringTableUtils.h"
#include "state/StateValue.h"

namespace Korvane::BlackboardQueryUtils {

bool CheckPurchaseProhibitedRegion() {
    // Where buying is allowed it ends here, without popup or event.
    if (!StateValue<bool>{"/isPurchaseProhibitedRegion"}()) return false;
    using StringTableUtils::GetGlobalText;
    const auto page = StateValue<std::string>{"/values/misc/SUPPORT_PAGE_URL"}();
    ErrorPopupHandler::Instance()->OpenError({.type = ErrorPopupType::OK,
                                              .text = GetGlobalText("ERROR_PURCHASE_PROHIBITED_REGION", {page}),
                                              .buttonText1 = GetGlobalText("BUTTON_OKAY")});
    Analytics::CustomEvent("client_purchase_prohibited_region", {});
    return true;
}

}
