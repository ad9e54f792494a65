#pragma once

#include "state/PassiveEventManager.h"

namespace Korvane {

// The event that the way into a shop advertises: free boosters first, then what multiplies the shop, then what
// multiplies its boosters. That of either shop for the type UNKNOWN, where coins go before gems.
EventRef GetBuyButtonPriorityPassiveEvent(ClientModels::ShopType shopType);

}
