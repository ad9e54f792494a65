#pragma once

namespace Korvane::BlackboardQueryUtils {

// Whether the player may not buy anything here, who is told so then.
bool CheckPurchaseProhibitedRegion();

}
