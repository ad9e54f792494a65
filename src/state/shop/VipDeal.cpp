#include "state/shop/VipDeal.h"

#include <algorithm>

#include "state/rules/LevelUtils.h"
#include "state/rules/NumberUtils.h"
#include "state/rules/TierUtils.h"
#include "state/rules/TimeUtils.h"
#include "state/shop/Shops.h"

namespace Korvane::VipDealV2 {

using namespace BlackboardQueryUtils;

Blackboard* Utils::GetActiveInfo() {
    if (!IsEnabled() || GetActiveVipDealInfo()) return nullptr;
    Blackboard* const deal = GetInfo();
    const int64_t now = TimeUtils::GetTimeStamp();
    const bool runs =
        ReadValue<int64_t>(deal, "startTimestamp") < now && now <= ReadValue<int64_t>(deal, "endTimestamp");
    return runs ? deal : nullptr;
}

bool Utils::GetIsViewed(bool isPayDeal) {
    return ReadValue<bool>(GetInfo(), isPayDeal ? "isViewedPaid" : "isViewedFree");
}

void Utils::SetIsViewed(bool isViewed, bool isPayDeal) {
    if (GetInfo()) BlackboardUtils::SetOrCreateValue(GetInfo(), isPayDeal ? "isViewedPaid" : "isViewedFree", isViewed);
}

List<int64_t> Utils::GetWheelMultiplierNumeratorList(bool isPayDeal) {
    return ReadValue<List<int64_t>>(GetInfo(),
                                    isPayDeal ? "paidMultiplierNumeratorList" : "freeMultiplierNumeratorList");
}

BlackboardList Utils::GetDealList(bool isPayDeal) {
    return ReadValue<BlackboardList>(GetInfo(), isPayDeal ? "paidDealList" : "freeDealList");
}

bool Utils::IsMax(Blackboard* deal, bool isPayDeal) {
    const List<int64_t> wheel = GetWheelMultiplierNumeratorList(isPayDeal);
    return !wheel.empty() &&
           ReadValue<int64_t>(deal, "multiplierNumerator") == *std::max_element(wheel.begin(), wheel.end());
}

std::string Utils::GetIconWebImageUrl() {
    return GetInfo() ? ReadValue<std::string>(GetShopBB(ClientModels::ShopType::VIP_DEAL_V2), "imageUrl") : "";
}

int64_t Utils::GetFreeDealCreditMultiplierValue(int64_t originCredit) {
    if (StateValue<bool>{"/values/misc/ENABLE_VIP_DEAL_V2_FREEBIE_TIER_MULTI"}())
        originCredit = TierUtils::GetCurrentTierMultiplierValue(originCredit);
    return LevelUtils::GetLevelMultiplierNumeratorValue(originCredit, "vipDealFreebie");
}

Utils::Coins Utils::GetCoins(Blackboard* deal, bool isPayDeal) {
    using namespace NumberUtils;
    const auto byWheel = ReadValue<int64_t>(deal, "multiplierNumerator");
    if (!isPayDeal) {
        const int64_t base = GetFreeDealCreditMultiplierValue(ReadValue<int64_t>(deal, "creditAmount"));
        return {base, GetMultiplierNumeratorValue(base, byWheel)};
    }
    Blackboard* const product = ReadValue<Ref<Blackboard>>(deal, "product");
    Blackboard* const item = GetItemFromProduct(product, ClientModels::ItemType::CREDIT);
    int64_t base = TierUtils::GetCurrentTierMultiplierValue(ReadValue<int64_t>(item, "baseCredit"));
    base = LevelUtils::GetLevelMultiplierNumeratorValue(base, "vipDeal");
    base = GetAdditionalMultiplierNumeratorValue(base, ReadValue<int64_t>(item, "additionalCreditMultiplierNumerator"));
    const int64_t withEvent =
        GetMultiplierNumeratorValue(base, ReadValue<int64_t>(product, "eventMultiplierNumerator"));
    return {base, GetMultiplierNumeratorValue(withEvent, byWheel)};
}

int64_t RunningDeal::GetWarning() const { return info ? GetEnd() - TimeUtils::ONE_HOUR_MS : 0; }

RunningDeal GetRunningDeal() {
    if (Blackboard* const older = GetActiveVipDealInfo())
        return {older, StateValue<int>{"/values/tier/VIP_DEAL_MIN_TIER"}()};
    if (Blackboard* const current = Utils::GetActiveInfo()) return {current, Utils::GetMinTier()};
    return {};
}

}
