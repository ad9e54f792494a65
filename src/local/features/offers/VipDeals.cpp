#include <fmt/core.h>

#include <algorithm>

#include "local/features/Inbox.h"
#include "local/features/Rewards.h"
#include "local/features/Wallet.h"
#include "local/features/shop/Purchases.h"
#include "wire/messages/Bonus.h"

// Each day has its VIP deal, drawn when the player first comes to the lobby: three free prizes, one of which he gets,
// and three packs that he may buy once each.
namespace Korvane::Local {

namespace {

VipDealInfoV2& KeptVipDeal(Call& call) { return call.player.Kept<VipDealInfoV2>("vipDeal"); }
const Json& VipValues(const Call& call) { return call.catalogue.GetAnswer("LoginResponse")["values"]; }

int64_t WithLevel(const Call& call, int64_t coins, std::string_view kind) {
    int64_t numerator = 100;
    for (const Json& section : VipValues(call)["level"]["LEVEL_MULTIPLIER_NEW_NUMERATOR_TABLE"].Items())
        if (Whole(section["level"]) <= call.player.me.level) numerator = std::max<int64_t>(Whole(section[kind]), 100);
    return Hundredths(coins, numerator);
}

int64_t DrawSegment(Call& call, const Engine::List<int64_t>& wheel) { return wheel[call.chance() % wheel.size()]; }

VipDealInfoV2 DrawVipDeal(Call& call) {
    const int64_t day = call.now / DAY;
    auto info = FromJson<VipDealInfoV2>(call.catalogue["vip"]["deal"]);
    info.vipDealInfoId = static_cast<int>(day);
    info.startTimestamp = day * DAY - 1;
    info.endTimestamp = (day + 1) * DAY - 1;
    for (FreeVipDeal& deal : info.freeDealList)
        deal.multiplierNumerator = DrawSegment(call, info.freeMultiplierNumeratorList);
    info.freeDealList[call.chance() % info.freeDealList.size()].isFree = true;
    for (PaidVipDeal& deal : info.paidDealList) {
        deal.productId = deal.product->id;
        deal.dealUuid = fmt::format("{}-{}", day, deal.productId);
        deal.multiplierNumerator = DrawSegment(call, info.paidMultiplierNumeratorList);
    }
    return info;
}

// The client multiplies the packs that it shows; those that are sold have it in them.
void OfferVipPacks(Call& call) {
    for (const PaidVipDeal& deal : KeptVipDeal(call).paidDealList) {
        const auto sold = Product::Deserialize(deal.product->Serialize());
        int64_t& coins = sold.itemList[0].itemDetailInfo.As<ItemDetailInfoCredit>()->baseCredit;
        coins = Hundredths(WithLevel(call, coins, "vipDeal"), deal.multiplierNumerator);
        OfferProduct(call, sold);
    }
}

// Once.
RewardInfo TakeFreebie(Call& call) {
    VipDealInfoV2& info = KeptVipDeal(call);
    if (!info.isViewedFree || std::exchange(info.isFreebieRedeemed, true))
        throw Refusal{Error::INVALID_PARAM_FORMAT_ERROR};
    const FreeVipDeal& deal =
        *std::find_if(info.freeDealList.begin(), info.freeDealList.end(), [](auto& each) { return each.isFree; });
    const int64_t base = WithLevel(call, WithTier(call, deal.creditAmount), "vipDealFreebie");
    return {.type = RewardType::CREDIT,
            .value = RewardInfoValueCredit{.credit = Hundredths(base, deal.multiplierNumerator)}};
}

// A free deal that was broken off goes to the inbox.
void TellVipDeal(Call& call, LobbyResponseV8& lobby) {
    VipDealInfoV2& info = KeptVipDeal(call);
    if (info.isViewedFree && !info.isFreebieRedeemed) {
        SendToInbox(call, TakeFreebie(call), RewardCauseType::VIP_DEAL_V2_COMPENSATION,
                    call.catalogue["vip"]["letter"].Text());
        lobby.vipDealV2FreebieCompensation = true;
        lobby.inboxList = GetInbox(call);
    }
    if (info.vipDealInfoId != call.now / DAY) info = DrawVipDeal(call);
    OfferVipPacks(call);
    lobby.vipDealInfoV2 = info;
}

// One that has ended since the lobby told of it may still be finished.
VipDealInfoV2& FindVipDeal(Call& call, int id) {
    if (id == 0 || id != KeptVipDeal(call).vipDealInfoId) throw Refusal{Error::INVALID_PARAM_FORMAT_ERROR};
    if (call.player.me.tier < Whole(VipValues(call)["tier"]["VIP_DEAL_V2_MIN_TIER"]))
        throw Refusal{Error::FEATURE_NOT_UNLOCKED_ERROR};
    return KeptVipDeal(call);
}

template <bool VipDealInfoV2::*half>
void ViewVipDeal(Call& call, const VipDealCommonRequestV2& request, SimpleResponse&) {
    FindVipDeal(call, request.vipDealInfoId).*half = true;
}

void RedeemFreebie(Call& call, const VipDealCommonRequestV2& request, VipDealFreebieRedeemResponse& answer) {
    FindVipDeal(call, request.vipDealInfoId);
    answer.rewardResult = Grant(call, TakeFreebie(call));
}

PaidVipDeal* FindVipPack(Call& call, const Purchase& purchase) {
    for (PaidVipDeal& deal : KeptVipDeal(call).paidDealList)
        if (deal.productId == purchase.product.id) return &deal;
    return nullptr;
}

// A pack of an earlier day was paid in time, and takes none of today's.
void CheckVipPack(Call& call, const Purchase& purchase) {
    const PaidVipDeal* const deal = FindVipPack(call, purchase);
    if (deal &&
        (purchase.order.vipDealUuid.empty() || (deal->isSoldOut && deal->dealUuid == purchase.order.vipDealUuid)))
        throw Refusal{Error::INVALID_PURCHASE_ERROR};
}

void SellOutVipPack(Call& call, const Purchase& purchase) {
    if (PaidVipDeal* const deal = FindVipPack(call, purchase); deal && deal->dealUuid == purchase.order.vipDealUuid)
        deal->isSoldOut = true;
}

const PurchaseRule VIP_PACKS{CheckVipPack, SellOutVipPack};
const Feature VIP_DEALS{
    {"/v2/vip_deal/enter", ViewVipDeal<&VipDealInfoV2::isViewedFree>},
    {"/v2/vip_deal/update_paid_viewed", ViewVipDeal<&VipDealInfoV2::isViewedPaid>},
    {"/v2/vip_deal/redeem_freebie", RedeemFreebie},
    {TellVipDeal},
};

}

}
