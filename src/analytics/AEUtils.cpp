/*
 * Passes events on to the analytics host, and builds the report of an opened shop from its
 * arguments, a stored preference and the passive event of the shop type.
 */
#include "analytics/AEUtils.h"

#include "analytics/BiEventUtils.h"
#include "analytics/ThirdPartyAnalyticsManager.h"
#include "core/host/Analytics.h"
#include "engine/files/Preferences.h"
#include "state/PassiveEventManager.h"

namespace Korvane::AEUtils {

void SendAE(const std::string& eventName, const Columns& columns) { Analytics::CustomEvent(eventName, columns); }

void SendAEStoreOpened(ClientModels::ShopType shopType, int shopId, const std::string& contextId,
                       std::string_view levelMultiplierType) {
    // Taken as a copy before the removal, since the report below still needs it. An opening that
    // finds no text is told as "default".
    const std::string from = Preferences::Current().GetText(SHOP_OPENED_FROM_TYPE);
    Preferences::Current().Remove(SHOP_OPENED_FROM_TYPE);
    BiEventUtils::SendWithLevelMultiplier(
        "client_store_opened",
        {{"shop_type", Value(shopType).Text()},
         {"shop_id", shopId},
         {"context_id", contextId},
         {"shop_event_flag", static_cast<bool>(PassiveEventManager::GetPassiveEvent(shopType))},
         {"open_type", from.empty() ? "default" : from}},
        levelMultiplierType);
    ThirdPartyAnalyticsManager::SendEvent("store_opened");
}

}
