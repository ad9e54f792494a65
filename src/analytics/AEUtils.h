#pragma once

#include "analytics/Columns.h"
#include "wire/messages/Forward.h"

// Reports what the player does: SendAE("client_like", {{"target_user_id", userId}}). It never waits and never fails.
namespace Korvane::AEUtils {

void SendAE(const std::string& eventName, const Columns& columns = {});

// Whoever opens a shop says from where in this preference. It counts for one report.
inline constexpr std::string_view SHOP_OPENED_FROM_TYPE = "SHOP_OPENED_FROM_TYPE";
void SendAEStoreOpened(ClientModels::ShopType shopType, int shopId, const std::string& contextId,
                       std::string_view levelMultiplierType);

}
