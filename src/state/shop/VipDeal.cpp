/*
 * Reads both forms of the VIP deal through one set of methods, and works out which form runs and
 * what its deals pay. A kind is first turned into a Place, which tells the record and the names of
 * its fields, so the readers needn't know the forms apart. The older form goes first: while it
 * runs, the newer one counts as inactive. GetRunningDeal puts this together for callers that don't
 * care which form it is.
 */
#include "state/shop/VipDeal.h"

#include <algorithm>

#include "state/rules/LevelUtils.h"
#include "state/rules/NumberUtils.h"
#include "state/rules/TierUtils.h"
#include "state/rules/TimeUtils.h"
#include "state/shop/Shops.h"
#include "wire/enums/Lobby.h"
#include "wire/enums/Shop.h"

namespace Korvane::VipDealV2 {

using namespace BlackboardQueryUtils;

namespace {

// Holds the way to the record, not the record itself, so each read finds what the state has at
// that moment.
struct Place {
    StateValue<Ref<Blackboard>> getInfo;
    const char *viewed, *wheel, *deals;
};
// The free and the paid kind share one record and differ in their fields, so GetInfoID gives the
// same number for both.
constexpr Place FREE_PLACE{Utils::GetInfo, "isViewedFree", "freeMultiplierNumeratorList", "freeDealList"};
constexpr Place PAID_PLACE{Utils::GetInfo, "isViewedPaid", "paidMultiplierNumeratorList", "paidDealList"};
constexpr Place FIRST_FORM_PLACE{{"/vipDealInfo"}, "isViewed", "multiplierNumeratorList", "dealList"};

const Place& PlaceOf(VipDealKind kind) {
    switch (kind) {
    case VipDealKind::FREE: return FREE_PLACE;
    case VipDealKind::PAID: return PAID_PLACE;
    default: return FIRST_FORM_PLACE;
    }
}

template <class T>
T ReadFrom(const Place& place, const char* field) {
    return ReadValue<T>(place.getInfo(), field);
}

}

// Start excluded and end included, as with the first form, so that both change over by the same
// rule.
Blackboard* Utils::GetActiveInfo() {
    if (!IsEnabled() || GetActiveVipDealInfo()) return nullptr;
    Blackboard* const deal = GetInfo();
    const int64_t now = TimeUtils::GetTimeStamp();
    const bool runs =
        ReadValue<int64_t>(deal, "startTimestamp") < now && now <= ReadValue<int64_t>(deal, "endTimestamp");
    return runs ? deal : nullptr;
}

int Utils::GetInfoID(VipDealKind kind) { return ReadFrom<int>(PlaceOf(kind), "vipDealInfoId"); }

bool Utils::GetIsViewed(VipDealKind kind) { return ReadFrom<bool>(PlaceOf(kind), PlaceOf(kind).viewed); }

void Utils::SetIsViewed(bool isViewed, VipDealKind kind) {
    const Place& place = PlaceOf(kind);
    // Without a record there is nothing to mark, and the call does nothing.
    if (const Ref info = place.getInfo()) BlackboardUtils::SetOrCreateValue(info, place.viewed, isViewed);
}

List<int64_t> Utils::GetWheelMultiplierNumeratorList(VipDealKind kind) {
    return ReadFrom<List<int64_t>>(PlaceOf(kind), PlaceOf(kind).wheel);
}

BlackboardList Utils::GetDealList(VipDealKind kind) {
    return ReadFrom<BlackboardList>(PlaceOf(kind), PlaceOf(kind).deals);
}

BlackboardList Utils::GetDealsByWorth(VipDealKind kind) {
    // Sorting works on a copy, because the list in the state has to keep the order in which the
    // cards show it.
    BlackboardList deals = GetDealList(kind).Copy();
    // Pairs compare the free flag first, then the multiplier, both downwards: a free deal with 100
    // comes before paid ones with 500 and 300. Equal deals keep their order.
    std::ranges::stable_sort(deals, std::greater(), [](const Ref<Blackboard>& deal) {
        return std::pair(ReadValue<bool>(deal, "isFree"), ReadValue<int64_t>(deal, "multiplierNumerator"));
    });
    return deals;
}

bool Utils::IsMax(Blackboard* deal, VipDealKind kind) {
    const List<int64_t> wheel = GetWheelMultiplierNumeratorList(kind);
    // An empty wheel has no greatest segment, and reading the result of max_element would then go
    // past its end.
    return !wheel.empty() &&
           ReadValue<int64_t>(deal, "multiplierNumerator") == *std::max_element(wheel.begin(), wheel.end());
}

std::string Utils::GetIconWebImageUrl() {
    return GetInfo() ? ReadValue<std::string>(GetShopBB(ClientModels::ShopType::VIP_DEAL_V2), "imageUrl") : "";
}

// The tier counts just while its switch is on; the level is applied either way, on top of it.
int64_t Utils::GetFreeDealCreditMultiplierValue(int64_t originCredit) {
    if (StateValue<bool>{"/values/misc/ENABLE_VIP_DEAL_V2_FREEBIE_TIER_MULTI"}())
        originCredit = TierUtils::GetCurrentTierMultiplierValue(originCredit);
    return LevelUtils::GetLevelMultiplierNumeratorValue(originCredit, "vipDealFreebie");
}

// A free deal starts from its own credit amount, the other kinds from the credit item of their
// product. For those, tier, level and the item's additional multiplier are already part of the
// base. The total adds the event multiplier and then the wheel's.
Utils::Coins Utils::GetCoins(Blackboard* deal, VipDealKind kind) {
    using namespace NumberUtils;
    const auto byWheel = ReadValue<int64_t>(deal, "multiplierNumerator");
    if (kind == VipDealKind::FREE) {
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

// With an end at 10,000,000 ms the warning falls at 6,400,000. Zero stands for no deal.
int64_t RunningDeal::GetWarning() const { return info ? GetEnd() - TimeUtils::ONE_HOUR_MS : 0; }

// The minimum tier has to come from the same form as the record, since IsLocked compares with it.
RunningDeal GetRunningDeal() {
    if (Blackboard* const older = GetActiveVipDealInfo())
        return {older, StateValue<int>{"/values/tier/VIP_DEAL_MIN_TIER"}()};
    if (Blackboard* const current = Utils::GetActiveInfo()) return {current, Utils::GetMinTier()};
    return {};
}

}
