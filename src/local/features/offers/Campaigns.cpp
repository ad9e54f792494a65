/*
 * Picks the catalogue's campaigns that fit the player's level and age, fills in what depends on
 * the player and adds them to the lobby and the campaign list. Purchases of limited products are
 * counted, which both refuses further ones and tells the client to reload. When a new week begins,
 * a ranking campaign pays the player's place in an earlier one by letter. A paid voucher is
 * remembered until it is accepted, or until the next lobby takes its letter back out of the inbox.
 */
#include <fmt/core.h>

#include "local/features/Ends.h"
#include "local/features/Growth.h"
#include "local/features/Inbox.h"
#include "local/features/Rewards.h"
#include "local/features/shop/Bucks.h"
#include "local/features/shop/Purchases.h"
#include "local/features/social/Boards.h"
#include "wire/messages/Inbox.h"
#include "wire/messages/Lobby.h"
#include "wire/messages/Notice.h"

// The messages that come by themselves: each from a "level" and a "day" on. Those that other features open by their ids
// are in the catalogue's answer to the lobby.
namespace Korvane::Local {

namespace {

int64_t& TimesBought(Call& call, int productId) {
    return call.player.Number(fmt::format("campaigns/bought/{}", productId));
}

MessageList<InAppMessageUserRank> RankWinners(Call& call, int64_t week) {
    MessageList<InAppMessageUserRank> ranks;
    // Keeps the order of the board, so the position in the list is the rank.
    for (const LeaderboardEntry& winner : GetBestOfWeek(call, week))
        ranks.push_back({.userId = winner.userId,
                         .name = winner.name,
                         .profileUrl = winner.profileUrl,
                         .tier = winner.tier,
                         .credit = winner.maxWin});
    return ranks;
}

InAppMessageInfo DescribeCampaign(Call& call, const Json& campaign) {
    // Made anew from the catalogue each time, so what is filled in below stays with this copy.
    const auto message = FromJson<InAppMessageInfo>(campaign["message"]);
    if (auto* const offer = message.data.As<InAppMessageCoinPurchasePopup>())
        for (const auto& [productId, limit] : offer->productInfoDict)
            limit->purchasedCount = static_cast<int>(TimesBought(call, productId));
    if (auto* const ranking = message.data.As<InAppMessageCoinPurchasePopupWithRanking>()) {
        ranking->rankList = RankWinners(call, GetBoardWeek(call) - 1);
        // Only coins grow; gems are given as the catalogue has them.
        for (InAppMessageUserRankingReward& reward : ranking->rankingRewardList)
            if (reward.type == RankingIamRewardType::COIN) reward.amount = Grow(call, reward.amount, Growth::GIFT);
    }
    return message;
}

// Whether it interrupts the player to sell him what his bucks don't pay. He may still ask for it, as by a banner.
bool IsInVain(Call& call, const InAppMessageInfo& message) {
    using enum InAppMessageTriggerType;
    constexpr InAppMessageTriggerType UNASKED[] = {ENTER_LOBBY_FROM_LOGIN, ENTER_LOBBY_FROM_GAME, CLOSE_SHOP};
    // A message with none of these triggers appears at the player's own wish, so its price doesn't
    // matter.
    if (std::ranges::none_of(message.triggerV2List, [&](const InAppMessageTrigger& trigger) {
            return std::ranges::count(UNASKED, trigger.type) > 0;
        }))
        return false;
    const auto isTooDear = [&](const CommonComponent& component) {
        const auto* const offer = component.data.As<InAppMessageComponentBuyButton>();
        return offer && offer->product && GetCents(*offer->product) > Bucks(call);
    };
    // One button that is too dear is enough: with 500 cents, a message offering products at 499
    // and 1,999 isn't shown.
    return std::ranges::any_of(message.componentList, isTooDear);
}

MessageList<InAppMessageInfo> GetCampaigns(Call& call) {
    const Json& campaigns = call.catalogue["campaigns"];
    const UserInfoMe& me = call.player.me;
    MessageList<InAppMessageInfo> messages;
    if (campaigns["isOn"] != Json(true)) return messages;
    // Days are spans of 24 hours since the registration, not dates: a campaign of day 3 starts 72
    // hours after it.
    for (const Json& campaign : campaigns["messages"].Items())
        if (me.level >= Whole(campaign["level"]) && call.now >= me.registerTimestamp + Whole(campaign["day"]) * DAY)
            messages.push_back(DescribeCampaign(call, campaign));
    return messages;
}

// What the player's rank in the last week in which he came is worth, once that is over.
void SendRankingPrize(Call& call) {
    // The old week is copied first, because BeginsAnew gets the stored number itself, and the
    // ranks below need the week the player last came in.
    const int64_t thisWeek = GetBoardWeek(call), week = call.player.Number("campaigns/week");
    if (!BeginsAnew(call.player.Number("campaigns/week"), thisWeek)) return;
    const Json& letter = call.catalogue["campaigns"]["rankingLetter"];
    // Only a campaign that fits the player now can pay, and its coin amounts have already grown in
    // DescribeCampaign.
    for (const InAppMessageInfo& message : GetCampaigns(call)) {
        const auto* const ranking = message.data.As<InAppMessageCoinPurchasePopupWithRanking>();
        if (!ranking) continue;
        const auto ranks = RankWinners(call, week);
        // The shorter list sets the end: with rewards for two ranks, the third place gets nothing.
        for (size_t rank = 0; rank < std::min(ranks.size(), ranking->rankingRewardList.size()); ++rank) {
            if (ranks[rank].userId != call.player.me.userId) continue;
            const InAppMessageUserRankingReward& reward = ranking->rankingRewardList[rank];
            const char* const kind = reward.type == RankingIamRewardType::GEM ? "gems" : "coins";
            for (const RewardInfo& promised : DescribeRewards(Json::Object{{kind, reward.amount}}))
                AddToInbox(call, promised, RewardCauseType::RANKING_IAM, letter["title"].Text(),
                           letter["message"].Text());
        }
    }
}

template <class Response>
void TellCampaigns(Call& call, Response& answer) {
    // Adds to the list that is there already. What is left out here can still be opened by its id,
    // since FindMessage doesn't ask whether it is in vain.
    for (const InAppMessageInfo& message : GetCampaigns(call))
        if (!IsInVain(call, message)) answer.inAppMessageList.push_back(message);
}

void ListCampaigns(Call& call, const SimpleRequest&, CampaignListResponse& answer) {
    const auto lobby = FromJson<LobbyResponseV8>(call.catalogue.GetAnswer("LobbyResponseV8"));
    answer.inAppMessageList = lobby.inAppMessageList;
    TellCampaigns(call, answer);
}

std::optional<InAppMessageInfo> FindMessage(Call& call, int id) {
    const auto lobby = FromJson<LobbyResponseV8>(call.catalogue.GetAnswer("LobbyResponseV8"));
    // The lobby's own messages come first, so they win if a campaign has the same id. The message
    // is returned as a copy, as both lists end with the call.
    for (const auto& messages : {lobby.inAppMessageList, GetCampaigns(call)})
        for (const InAppMessageInfo& message : messages)
            if (message.id == id) return message;
    return {};
}

void TellMessage(Call& call, const InAppMessageInfoRequest& request, InAppMessageInfoResponse& answer) {
    // An unknown id isn't refused; the answer just stays without a message.
    if (const auto message = FindMessage(call, request.iamId)) answer.inAppMessage = *message;
}

// As often as the message may show.
void RewardVideo(Call& call, const InAppMessageClaimVideoAdsRequest& request,
                 InAppMessageClaimVideoAdsResponse& answer) {
    const auto message = FindMessage(call, request.iamId);
    const auto* const video = message ? message->data.As<InAppMessageVideoAdsPopup>() : nullptr;
    if (!video || !video->reward) throw Refusal{Error::INVALID_PARAM_FORMAT_ERROR};
    int64_t& last = Past(call, call.player.Number(fmt::format("campaigns/video/{}", request.iamId)));
    // The wait is in seconds and the clock in milliseconds. The 64-bit factor matters: 30 days are
    // 2,592,000,000 milliseconds, too many for 32 bits.
    if (call.now < last + int64_t{1000} * message->cooltimeSec) throw Refusal{Error::VIDEO_ADS_COOLTIME_NOT_YET_ERROR};
    last = call.now;
    answer.rewardResult = Grant(call, *video->reward);
}

// 0 for a product that may be bought at will.
int64_t GetPurchaseLimit(const Call& call, int productId) {
    // Reads the catalogue itself, not GetCampaigns, so a limit holds even when the campaign
    // doesn't fit the player. The first campaign that names the product decides.
    for (const Json& campaign : call.catalogue["campaigns"]["messages"].Items())
        if (const Json* const info = campaign["message"]["data"]["productInfoDict"].Find(std::to_string(productId)))
            return Whole((*info)["purchaseLimit"]);
    return 0;
}

void CheckPurchaseLimit(Call& call, const Purchase& purchase) {
    const int64_t limit = GetPurchaseLimit(call, purchase.product.id);
    // With a limit of 2, the counts 0 and 1 pass and the third purchase is refused.
    if (limit > 0 && TimesBought(call, purchase.product.id) >= limit) throw Refusal{Error::INVALID_PURCHASE_ERROR};
}

void CountPurchase(Call& call, const Purchase& purchase) {
    // Products without a limit aren't counted, so one that gets a limit later starts from zero.
    if (GetPurchaseLimit(call, purchase.product.id) == 0) return;
    ++TimesBought(call, purchase.product.id);
    call.player.Number("campaigns/changed") = true;
}

void TellOfChange(Call& call, PurchaseCompleteResponseV2& answer) {
    // Cleared as it is told, so one purchase asks for one reload.
    answer.needToReloadCampaign = std::exchange(call.player.Number("campaigns/changed"), false);
}

// The product of a voucher that has been paid for, until the inbox accepts it.
int64_t& PaidVoucher(Call& call) { return call.player.Number("vouchers/paid"); }

void NotePaidVoucher(Call& call, const Purchase& purchase) {
    // Notes any product, voucher or not; one that isn't a voucher finds no letter later and does
    // nothing.
    if (purchase.order.targetPurchaseId == 0) PaidVoucher(call) = purchase.product.id;  // its booster comes in between
}
RewardResultPurchaseCoupon UseUpVoucher(Call& call, const RewardInfoValuePurchaseCoupon&) {
    // Accepting the voucher clears the note, or the next lobby would remove another letter for the
    // same product.
    PaidVoucher(call) = 0;
    return {.success = true};
}
// Who has ended the game before that has no other one left.
void TakePaidVoucher(Call& call, LobbyResponseV8& lobby) {
    // Forgotten even if no letter fits, so the search runs once for a purchase.
    const int64_t paid = std::exchange(PaidVoucher(call), 0);
    if (paid == 0) return;
    for (const InboxInfoV1& letter : GetInbox(call)) {
        const auto* const inside = letter.extraData.As<InboxExtraDataReward>();
        const auto* const voucher = inside ? inside->reward->value.As<RewardInfoValuePurchaseCoupon>() : nullptr;
        if (!voucher || voucher->product->id != paid) continue;
        // Returns after the first match: of two vouchers for the same product, only one was paid
        // for and only one goes. Stopping also avoids walking on through an inbox that has just
        // changed.
        RemoveFromInbox(call, letter.id);
        lobby.inboxList = GetInbox(call);
        return;
    }
}

const EndRule RANKED_WEEKS{SendRankingPrize};
const RewardKinds VOUCHERS{{RewardType::PURCHASE_COUPON, UseUpVoucher}};
// Limits are both checked and counted; vouchers refuse nothing and are only noted.
const PurchaseRule PURCHASE_LIMITS{CheckPurchaseLimit, CountPurchase}, PAID_VOUCHERS{nullptr, NotePaidVoucher};
const Feature CAMPAIGNS{
    {"/v0/behavior_event/trigger", Accept<BehaviorEventTriggerRequest, BehaviorEventTriggerResponse>},
    {"/v0/main/campaign/list", ListCampaigns},
    {"/v0/in_app_message/info", TellMessage},
    {"/v0/in_app_message/claim_video_acls", RewardVideo},
    {TakePaidVoucher},
    {TellCampaigns<LobbyResponseV8>},
    {TellOfChange},
};

}

}
