#pragma once

#include "state/PlayerRecord.h"

// The VIP deal in its second form, "/vipDealInfoV2": a free deal, and once that was seen one to pay for. It waits while
// a deal of the first form runs.
namespace Korvane::VipDealV2::Utils {

using BlackboardQueryUtils::StateValue;

inline constexpr StateValue<bool> IsEnabled{"/values/misc/ENABLE_VIP_DEAL_V2"};
inline constexpr StateValue<int> GetMinTier{"/values/tier/VIP_DEAL_V2_MIN_TIER"};
inline bool IsTierLock() { return BlackboardQueryUtils::GetMyTier() < GetMinTier(); }
// Null unless it runs, whatever the player's tier.
Blackboard* GetActiveInfo();
inline constexpr StateValue<bool> GetVipFreeDealCompensationState{"/vipDealV2FreebieCompensation"};
inline bool GetIsViewed(bool isPayDeal) {
    return StateValue<bool>{isPayDeal ? "/vipDealInfoV2/isViewedPaid" : "/vipDealInfoV2/isViewedFree"}();
}

}
