#include "state/shop/VipDeal.h"

#include "state/rules/TimeUtils.h"
#include "state/shop/Shops.h"

namespace Korvane {

Blackboard* VipDealV2::Utils::GetActiveInfo() {
    using namespace BlackboardQueryUtils;
    if (!IsEnabled() || GetActiveVipDealInfo()) return nullptr;
    Blackboard* const deal = StateValue<Ref<Blackboard>>{"/vipDealInfoV2"}();
    const int64_t now = TimeUtils::GetTimeStamp();
    const bool runs =
        ReadValue<int64_t>(deal, "startTimestamp") < now && now <= ReadValue<int64_t>(deal, "endTimestamp");
    return runs ? deal : nullptr;
}

}
