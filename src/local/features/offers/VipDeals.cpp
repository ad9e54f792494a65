/*
 * Draws, keeps and sells the VIP deal of the day, in one of two forms by the weekday. TellVipDeal
 * drives it: it first sends what was left of a deal broken off, then draws or renews the deal,
 * puts its packs on offer and tells the client. Later requests work on the kept deal and must name
 * its id. A purchase finds its pack by product, and the pack's dealUuid tells whether it was
 * ordered from the deal that is kept now.
 */
#include <fmt/core.h>

#include <algorithm>

#include "local/features/Inbox.h"
#include "local/features/Levels.h"
#include "local/features/Rewards.h"
#include "local/features/Wallet.h"
#include "local/features/shop/Purchases.h"
#include "wire/messages/Bonus.h"

// Each day has its VIP deal, drawn when the player first comes to the lobby: three free prizes, one of which he gets,
// and three packs that he may buy once each. At weekends it has its first form: three packs, one of which is free.
namespace Korvane::Local {

namespace {

VipDealInfoV2& KeptVipDeal(Call& call) { return call.player.Kept<VipDealInfoV2>("vipDeal"); }
VipDealInfo& KeptWeekendDeal(Call& call) { return call.player.Kept<VipDealInfo>("weekendVipDeal"); }
const Json& VipValues(const Call& call) { return call.catalogue.GetAnswer("LoginResponse")["values"]; }

// Each place on the wheel is as likely as another, so a value listed twice comes up twice as
// often.
int64_t DrawSegment(Call& call, const Engine::List<int64_t>& wheel) { return wheel[call.chance() % wheel.size()]; }

// These are for deals of either form. One of a later day is today's.
template <class Info>
void BeToday(const Call& call, Info& info) {
    // The number of the day is the id, so comparing ids compares days.
    info.vipDealInfoId = static_cast<int>(Today(call));
    info.startTimestamp = Today(call) * DAY - 1;
    info.endTimestamp = (Today(call) + 1) * DAY - 1;
}
template <class Info>
Info BeginVipDeal(const Call& call, const char* name) {
    auto info = FromJson<Info>(call.catalogue["vip"][name]);
    BeToday(call, info);
    return info;
}
template <class Info>
void Update(Call& call, Info& info, Info (*draw)(Call&)) {
    // A deal of an earlier day is drawn anew, which also clears what was viewed, redeemed or sold
    // out. Today's keeps its draws and flags.
    if (info.vipDealInfoId < Today(call)) info = draw(call);
    else BeToday(call, info);
}

std::string NameVipPack(const Call& call, const Product& product) {
    // On day 20000, product 7 is "20000-7". The day in it lets CheckVipPack tell yesterday's order
    // from today's.
    return fmt::format("{}-{}", Today(call), product.id);
}

VipDealInfoV2 DrawVipDeal(Call& call) {
    auto info = BeginVipDeal<VipDealInfoV2>(call, "deal");
    for (FreeVipDeal& deal : info.freeDealList)
        deal.multiplierNumerator = DrawSegment(call, info.freeMultiplierNumeratorList);
    // All prizes get a multiplier to show, but only this one can be redeemed, and TakeFreebie
    // looks for it by this flag.
    info.freeDealList[call.chance() % info.freeDealList.size()].isFree = true;
    for (PaidVipDeal& deal : info.paidDealList) {
        deal.productId = deal.product->id;
        deal.dealUuid = NameVipPack(call, *deal.product);
        deal.multiplierNumerator = DrawSegment(call, info.paidMultiplierNumeratorList);
    }
    return info;
}

VipDealInfo DrawWeekendDeal(Call& call) {
    auto info = BeginVipDeal<VipDealInfo>(call, "weekend");
    for (VipDeal& deal : info.dealList) {
        deal.dealUuid = NameVipPack(call, *deal.product);
        deal.multiplierNumerator = DrawSegment(call, info.multiplierNumeratorList);
        // The same multiplier as a fraction: 250 is 2.5.
        deal.multiplier = static_cast<double>(deal.multiplierNumerator) / 100;
    }
    info.dealList[call.chance() % info.dealList.size()].isFree = true;
    return info;
}

bool IsWeekend(const Call& call) {
    // Day 0 of the Unix epoch was a Thursday, which is 3 when Monday is 0. Day 2, a Saturday,
    // gives 5, and day 3 gives 6.
    const int64_t weekday = (Today(call) + 3) % 7;  // from Monday on
    return weekday >= 5;
}

// The client multiplies the packs that it shows; those that are sold have it in them.
void OfferVipPack(Call& call, const Product& shown, int64_t numerator, bool isFree = false) {
    // Copied through its serialised form, so that the changes below stay out of the product that
    // the kept deal shows.
    auto sold = Product::Deserialize(shown.Serialize());
    auto& pack = *sold.itemList[0].itemDetailInfo.As<ItemDetailInfoCredit>();
    // A levelled amount of 1000 with a multiplier of 250 is sold as 2500.
    pack.baseCredit = Hundredths(WithLevel(call, pack.baseCredit, "vipDeal"), numerator);
    if (isFree) sold.price = 0, pack.rp = 0;
    OfferProduct(call, sold);
}

// Once.
RewardInfo TakeFreebie(Call& call) {
    VipDealInfoV2& info = KeptVipDeal(call);
    // The flag is set only if the deal was viewed, so asking too early does not use up the prize.
    // A second call is refused.
    if (!info.isViewedFree || std::exchange(info.isFreebieRedeemed, true))
        throw Refusal{Error::INVALID_PARAM_FORMAT_ERROR};
    const FreeVipDeal& deal =
        *std::find_if(info.freeDealList.begin(), info.freeDealList.end(), [](auto& each) { return each.isFree; });
    // Tier first, then level, and the drawn multiplier last.
    const int64_t base = WithLevel(call, WithTier(call, deal.creditAmount), "vipDealFreebie");
    return {.type = RewardType::CREDIT,
            .value = RewardInfoValueCredit{.credit = Hundredths(base, deal.multiplierNumerator)}};
}

// What the free pack of a weekend's day brings, once, if he has drawn it and not taken it before the day was over.
int64_t TakeLeftPack(Call& call) {
    VipDealInfo& info = KeptWeekendDeal(call);
    // Today's deal is left alone, since its free pack can still be redeemed by request.
    if (!info.isViewed || info.vipDealInfoId >= Today(call)) return 0;
    for (VipDeal& deal : info.dealList)
        if (deal.isFree && !std::exchange(deal.isSoldOut, true)) {
            const Product sold = FindProduct(call, deal.product->id);
            // The level and the multiplier went in when the pack was offered, so only the tier is
            // added.
            return WithTier(call, sold.itemList[0].itemDetailInfo.As<ItemDetailInfoCredit>()->baseCredit);
        }
    return 0;
}

// A free deal that was broken off goes to the inbox.
void TellVipDeal(Call& call, LobbyResponseV8& lobby) {
    VipDealInfoV2& info = KeptVipDeal(call);
    // Both leftovers must be taken before Update, which may replace the deal and the flags that
    // they are judged by.
    MessageList<RewardInfo> left = DescribeRewards(Json::Object{{"coins", TakeLeftPack(call)}});
    // Sent even on the same day, if he viewed the prizes and came back to the lobby without
    // redeeming. TakeFreebie sets the flag, so a later request for it is refused.
    if (info.isViewedFree && !info.isFreebieRedeemed) left.push_back(TakeFreebie(call));
    for (const RewardInfo& each : left) {
        AddToInbox(call, each, RewardCauseType::VIP_DEAL_V2_COMPENSATION, call.catalogue["vip"]["letter"].Text());
        lobby.vipDealV2FreebieCompensation = true;
        lobby.inboxList = GetInbox(call);
    }
    if (IsWeekend(call)) {
        VipDealInfo& weekend = KeptWeekendDeal(call);
        // The packs are offered anew at each visit, so that their amounts follow the player's
        // present level. Only one of the two forms is told, hence the return below.
        Update(call, weekend, DrawWeekendDeal);
        for (const VipDeal& deal : weekend.dealList)
            OfferVipPack(call, *deal.product, deal.multiplierNumerator, deal.isFree);
        lobby.vipDealInfo = weekend;
        return;
    }
    Update(call, info, DrawVipDeal);
    for (const PaidVipDeal& deal : info.paidDealList) OfferVipPack(call, *deal.product, deal.multiplierNumerator);
    lobby.vipDealInfoV2 = info;
}

// One that has ended since the lobby told of it may still be finished.
template <class Info>
Info& FindVipDeal(Call& call, Info& kept, int id, const char* minTier) {
    // An id of 0 is refused outright, even if the kept deal has that id too.
    if (id == 0 || id != kept.vipDealInfoId) throw Refusal{Error::INVALID_PARAM_FORMAT_ERROR};
    if (call.player.me.tier < Whole(VipValues(call)["tier"][minTier])) throw Refusal{Error::FEATURE_NOT_UNLOCKED_ERROR};
    return kept;
}
VipDealInfoV2& FindVipDeal(Call& call, int id) {
    return FindVipDeal(call, KeptVipDeal(call), id, "VIP_DEAL_V2_MIN_TIER");
}
VipDealInfo& FindWeekendDeal(Call& call, int id) {
    return FindVipDeal(call, KeptWeekendDeal(call), id, "VIP_DEAL_MIN_TIER");
}

// The template argument names the flag to set, so one handler serves both the free and the paid
// half.
template <bool VipDealInfoV2::* half>
void ViewVipDeal(Call& call, const VipDealCommonRequestV2& request, SimpleResponse&) {
    FindVipDeal(call, request.vipDealInfoId).*half = true;
}

void RedeemFreebie(Call& call, const VipDealCommonRequestV2& request, VipDealFreebieRedeemResponse& answer) {
    // Called only for its refusals, of a wrong id or too low a tier. TakeFreebie checks the rest.
    FindVipDeal(call, request.vipDealInfoId);
    answer.rewardResult = Grant(call, TakeFreebie(call));
}

void ViewWeekendDeal(Call& call, const VipDealEnterRequest& request, SimpleResponse&) {
    FindWeekendDeal(call, request.vipDealInfoId).isViewed = true;
}

void RedeemWeekendPack(Call& call, const PurchaseRedeemVipDealRequest& request, PurchaseRedeemVipDealResponse& answer) {
    const VipDealInfo& info = FindWeekendDeal(call, request.vipDealInfoId);
    const auto deal = std::ranges::find(info.dealList, request.dealUuid, &VipDeal::dealUuid);
    // The end is tested before the pack is looked at, and a pack that has to be paid for cannot be
    // had this way.
    if (!info.isViewed || deal == info.dealList.end() || !deal->isFree)
        throw Refusal{Error::INVALID_PARAM_FORMAT_ERROR};
    const Purchase purchase = GiveProduct(call, {.productId = deal->product->id, .vipDealUuid = deal->dealUuid});
    answer.itemUseResultList = purchase.items;
    answer.rewardResultList = purchase.rewards;
}

// A pack of either form.
struct VipPack {
    const std::string* uuid = nullptr;
    bool* isSoldOut = nullptr;
};
// The pointers lead into the kept deals, so setting isSoldOut through them is stored. Both stay
// null for a product that is in neither deal, which the callers take as not theirs.
VipPack FindVipPack(Call& call, const Purchase& purchase) {
    const int id = purchase.product.id;
    for (PaidVipDeal& deal : KeptVipDeal(call).paidDealList)
        if (deal.productId == id) return {&deal.dealUuid, &deal.isSoldOut};
    for (VipDeal& deal : KeptWeekendDeal(call).dealList)
        if (deal.product->id == id) return {&deal.dealUuid, &deal.isSoldOut};
    return {};
}

// A pack of an earlier day was paid in time, and takes none of today's.
void CheckVipPack(Call& call, const Purchase& purchase) {
    const VipPack pack = FindVipPack(call, purchase);
    const std::string& ordered = purchase.order.vipDealUuid;
    // An order for a VIP pack must name a uuid. If today's "20001-7" is sold out, another order
    // for it is refused, but one for "20000-7" still passes.
    if (pack.uuid && (ordered.empty() || (*pack.isSoldOut && *pack.uuid == ordered)))
        throw Refusal{Error::INVALID_PURCHASE_ERROR};
}

// The client multiplies by the level what its result explains.
void SellOutVipPack(Call& call, const Purchase& purchase) {
    const VipPack pack = FindVipPack(call, purchase);
    if (!pack.uuid) return;
    // Only an order for the kept deal uses up its pack; one from an earlier day leaves it for
    // sale.
    if (*pack.uuid == purchase.order.vipDealUuid) *pack.isSoldOut = true;
    for (const ItemUseResult& item : purchase.items)
        if (auto* const coins = item.result.As<ItemResultCredit>())
            coins->origEarnCredit = coins->origEarnCredit * 100 / WithLevel(call, 100, "vipDeal");
}

const PurchaseRule VIP_PACKS{CheckVipPack, SellOutVipPack};
const Feature VIP_DEALS{
    {"/v2/vip_deal/enter", ViewVipDeal<&VipDealInfoV2::isViewedFree>},
    {"/v2/vip_deal/update_paid_viewed", ViewVipDeal<&VipDealInfoV2::isViewedPaid>},
    {"/v2/vip_deal/redeem_freebie", RedeemFreebie},
    {"/v0/vip_deal/enter", ViewWeekendDeal},
    {"/v0/purchase/redeem_vip_deal", RedeemWeekendPack},
    {TellVipDeal},
};

}

}
