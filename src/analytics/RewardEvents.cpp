/*
 * Builds the reports of rewards that a player is promised or collects, from inbox items and
 * challenge claims to daily boosts and video ads. An accepted inbox item enters at
 * BiEventInboxAccept, which finds the stored answer and picks the event by its inbox type; rewards
 * go on through SendInboxReward to SendGifts or to the coupon event. SendGifts has
 * CommonAppendRewardEventData fill the columns and name the event, and sends nothing when that
 * name is empty. RewardKind supplies the reported name of a reward type and the event of its gift.
 */
#include <map>

#include "analytics/BiEventUtils.h"
#include "state/PassiveEventManager.h"
#include "state/challenges/ChallengeSummaries.h"
#include "state/rewards/RewardAmounts.h"
#include "state/rewards/RewardKinds.h"
#include "state/rules/LevelUtils.h"
#include "state/rules/NumberUtils.h"
#include "state/rules/TierUtils.h"
#include "state/shop/Purchases.h"
#include "wire/enums/Inbox.h"
#include "wire/enums/Reward.h"
#include "wire/messages/Event.h"

namespace Korvane::BiEventUtils {

using namespace ClientModels;

namespace {

// A cause that is not listed, such as COUPON, is reported by its own enum text through
// GetRewardCauseTypeString. Some names differ from their enumerators (GIVEAWAY is "freebie"), so
// they can't be derived from them. The map is built during static initialization, so static
// initializers of other source files must not look anything up in it.
const std::map<RewardCauseType, const char*> CAUSE_NAMES = {
    {RewardCauseType::GM_GIFT, "gm_gift"},
    {RewardCauseType::GIVEAWAY, "freebie"},
    {RewardCauseType::LOYALTY_STAMP_REWARD, "bingo_of_the_month"},
    {RewardCauseType::SOCIAL_BOAST_REWARD, "fb_share_reward"},
    {RewardCauseType::MYSTERY_GIFT, "mystery_gift"},
    {RewardCauseType::PURCHASE_BONUS_REWARD, "purchase_bonus_reward"},
    {RewardCauseType::DAILY_DELIVERY, "daily_delivery_coin"},
    {RewardCauseType::SOCIAL_CREDIT, "social_reward"},
    {RewardCauseType::FCFS_TICKET, "fb_share_clicker_reward"},
    {RewardCauseType::STATUS_MATCH, "status_match"},
    {RewardCauseType::TIER_MATCH_OFFER, "tier_match_offer"},
    {RewardCauseType::ACTION_REWARD, "action_reward"},
    {RewardCauseType::LUCKY_FIVE, "lucky_five"},
};

Columns RewardColumns(const char* type, Value amount) {
    return {{"type_of_reward", type}, {"amount_of_reward", std::move(amount)}};
}

// The tier's share is taken first and the level multiplier is applied to that result, the same
// order as in SendDailyBoost. The flag has a source of its own because GetPromisedColumns finds it
// in the "reward" child, while GetGiftColumns finds it beside the base credit.
int64_t GetCoinPerDay(ColumnSource boost, ColumnSource withLevelFlag) {
    const int64_t coin = TierUtils::GetTierFractionCoin(boost.Long("baseCreditPerDay"), TierUtils::GetMeTier());
    return withLevelFlag.Flag("applyLevelMultiplier") ? LevelUtils::GetLevelMultiplierNumeratorValue(coin, "dailyBoost")
                                                      : coin;
}

Columns GetPromisedColumns(ColumnSource reward) {
    // A promised reward names its type under "type"; the answers read further down use
    // "rewardType".
    const RewardKind& kind = RewardKind::Of(reward.Enum<RewardType>("type"));
    // Both columns are present even for a kind without a reported name, as an empty text and 0.
    // AppendCommonRewardEventData adds no columns in that case.
    if (!kind.report.name) return RewardColumns("", int64_t());
    if (kind.type == RewardType::DAILY_BOOST)
        return RewardColumns(kind.report.name, GetCoinPerDay(reward, reward.Child("reward")));
    return RewardColumns(kind.report.name, MetaCommonRewardUtils::GetRewardAmount({reward.Get(), true, kind.type}));
}

// A gift that goes to the inbox is a promise, whose fields have other names than those of one that is collected.
Columns GetGiftColumns(RewardType type, ColumnSource gift, bool isPromise) {
    // Picks the field name by the state of the gift: for added spins, "spinCount" of a promise or
    // "addedSpinCount" of a collected gift. It reads an Int, so amounts of credit are read with
    // Long instead.
    const auto either = [&](const char* promised, const char* collected) {
        return gift.Int(isPromise ? promised : collected);
    };
    switch (type) {
    case RewardType::CREDIT:
    case RewardType::CREDIT_WITH_MULTIPLIER: return {{"earn_coin", gift.Long("credit")}};
    case RewardType::RP: return {{"reward", gift.Long("rp")}};
    case RewardType::DAILY_BONUS_WHEEL_SPIN:
        // The total for a promise is looked up through BlackboardQueryUtils; only a collected gift
        // is read for "totalSpinCount".
        return {{"added_wheel_count", either("spinCount", "addedSpinCount")},
                {"total_wheel_count", isPromise ? BlackboardQueryUtils::GetDailySpinCount(MetaJackpotType::DAILY_BONUS)
                                                : gift.Int("totalSpinCount")}};
    case RewardType::GAME_SPIN: {
        const Columns columns{{"game_id", gift.Int("gameId")},
                              {"bet", gift.Long("bet")},
                              {"added_spin_count", either("spinCount", "addedSpinCount")}};
        // A promise leaves the total out rather than reporting a 0 that would look like a real
        // count. GAME_DEAL below keeps the same rule.
        if (!isPromise) columns["total_spin_count"] = gift.Int("totalSpinCount");
        return columns;
    }
    case RewardType::DAILY_BOOST:
        // A promise holds only the base credit, so the daily coins are worked out here; a
        // collected boost already states them in "earnCredit".
        return {{"coin_per_day", isPromise ? GetCoinPerDay(gift, gift) : gift.Long("earnCredit")},
                {"total_day_count", either("totalDayCount", "dailyBoost/totalCount")}};
    case RewardType::TIER_UPGRADE: return {{"target_tier", either("targetTier", "upgradedTier")}};
    case RewardType::EXP_MULTIPLY:
    case RewardType::EXP_MULTIPLY_EXTENDABLE:
        // Seconds become milliseconds: a durationSec of 90 is reported as 90000.
        return {{"multiplier", NumberUtils::GetMultiplierFromNumerator(gift.Long("multiplierNumerator"))},
                {"duration", gift.Long("durationSec") * 1000}};
    case RewardType::GAME_DEAL: {
        const Columns columns{{"game_id", gift.Int("gameId")},
                              {"bet_per_hand", gift.Long("betPerHand")},
                              {"hand_count", gift.Int("handCount")},
                              {"added_spin_count", either("count", "addedCount")}};
        if (!isPromise) columns["total_spin_count"] = gift.Int("totalCount");
        return columns;
    }
    case RewardType::TICKETED_BONUS_TICKET:
    case RewardType::TICKETED_BONUS_TICKET_FOR_BOOST: {
        Columns columns{{"game_id", gift.Int("gameId")}};
        // The two states share only the game id: a promise is described by its bets, a collected
        // ticket by its own id.
        if (isPromise) Append(columns, {{"bet", gift.Long("baseBet")}, {"extra_bet", gift.Long("extraBet")}});
        else columns["ticketed_bonus_ticket_id"] = gift.Int("ticketId");
        return columns;
    }
    case RewardType::SCRATCHER: {
        Columns columns{{"scratcher_preset_id", gift.Int("scratcherPresetId")}};
        AppendCollectingGameIds(columns);
        columns["scratcher_type"] = gift.Text("scratcherRule");
        return columns;
    }
    // A type without a case adds no columns, yet its event still goes out with "type" and
    // "action_type" if RewardKind gives it a gift event.
    default: return {};
    }
}

void SendCoupon(ColumnSource item, const std::string& type, int64_t amount) {
    SendAE("client_coupon_collect",
           {{"coupon_id", item.Text("couponCode")}, {"type_of_reward", type}, {"amount_of_reward", amount}});
}

void SendInboxReward(ColumnSource item, ColumnSource response, RewardCauseType cause, CouponAmount coupon) {
    const auto type = response.Enum<RewardType>("rewardType");
    // Leaves before the cause is looked at, so a purchase coupon sends nothing here, whatever
    // brought it.
    if (type == RewardType::PURCHASE_COUPON) return;
    if (cause == RewardCauseType::COUPON) {
        // The promised amount is read from the inbox item and reported as "coin". Otherwise the
        // type and amount below come from the answer.
        if (coupon == CouponAmount::Promised) return CouponCollect(item.Get(), response.Get());
        const char* const amount = type == RewardType::GEM ? "gem" : type == RewardType::CREDIT ? "credit" : "";
        return SendCoupon(item, Value(type).Text(), response.Long(amount));
    }
    const Columns more;
    // These extra columns travel in `more`, which SendGifts appends after the columns of the gift
    // itself, among them the "type" set from the cause.
    if (cause == RewardCauseType::DAILY_DELIVERY && type == RewardType::GAME_SPIN)
        more["type"] = "daily_delivery_game_spin";
    if (cause == RewardCauseType::LOYALTY_STAMP_REWARD) more["current_claim_count"] = 0;
    if (cause == RewardCauseType::GIVEAWAY) more["freebie_id"] = item.Int("eventId");
    SendGifts({Ref(response.Get())}, GetRewardCauseTypeString(cause), more);
}

}

void AppendCommonRewardEventData(Columns& dict, Blackboard* reward) {
    const ColumnSource from(reward);
    const RewardKind& kind = RewardKind::Of(from.Enum<RewardType>("rewardType"));
    if (!kind.report.name) return;
    // A daily boost pays its coins under "earnCredit"; the other kinds name their own field for
    // the granted amount.
    const char* const amount = kind.type == RewardType::DAILY_BOOST ? "earnCredit" : kind.amount.granted;
    Append(dict, RewardColumns(kind.report.name, from.Long(amount)));
}

void BIAppendRewardEventData(Columns& dict, Blackboard* reward, bool checksReward) {
    // Without checksReward the reward is replaced by a null source, so nothing it holds reaches
    // the report, even if the caller passed one.
    Append(dict, GetPromisedColumns(checksReward ? reward : nullptr));
}

// Fills the columns of one gift and returns the name of its event. An empty name means there is no
// event for this type, but "type" and perhaps "bet_zone_id" are in the dictionary by then, so
// callers must test the name and not the columns.
std::string CommonAppendRewardEventData(Columns& dict, const std::string& cause, Blackboard* response) {
    const ColumnSource answer(response);
    const auto type = answer.Enum<RewardType>("rewardType");
    const bool isPromise = answer.Flag("isSentToInbox");
    const char* const gift = RewardKind::Of(type).report.gift;
    dict["type"] = cause;
    if (type == RewardType::GAME_SPIN) dict["bet_zone_id"] = "free";
    if (!gift) return "";
    dict["action_type"] = isPromise ? "trigger" : "collect";
    // A gift sent to the inbox is described in the "rewardInfo" child; one granted at once has its
    // fields at the top level of the answer. Source and flag must change together, as the flag
    // also selects the field names.
    Append(dict, GetGiftColumns(type, isPromise ? answer.Child("rewardInfo") : answer, isPromise));
    return gift;
}

void SendGifts(const List<Ref<Blackboard>>& responses, const std::string& cause, const Columns& more) {
    for (Blackboard* const response : responses) {
        // A fresh dictionary for each answer keeps the columns of one gift out of the next one's
        // event.
        Columns dict;
        const std::string eventName = CommonAppendRewardEventData(dict, cause, response);
        Append(dict, more);
        if (!eventName.empty()) SendAE(eventName, dict);
    }
}

std::string GetRewardCauseTypeString(RewardCauseType cause) {
    const auto found = CAUSE_NAMES.find(cause);
    return found == CAUSE_NAMES.end() ? Value(cause).Text() : found->second;
}

std::string GetRewardJsonString(RewardType type, int64_t amount) {
    const char* const name = RewardKind::Of(type).report.name;
    // A kind without a reported name gives an empty object, so the result is still valid JSON.
    return name ? ToJson({{name, amount}}) : "{}";
}

Blackboard* GetInboxResponse(Blackboard* item) {
    // Item 42 has its answer at "/inboxResponse/ID_42". The answer must be in the state before an
    // accept is reported, since the event is chosen from it and not from the item.
    return STATE.Child("/inboxResponse/ID_" + std::to_string(ColumnSource(item).Long("id"))).Get();
}

void BiEventInboxAccept(Blackboard* item, RewardCauseType cause, CouponAmount coupon) {
    const ColumnSource response(GetInboxResponse(item));
    switch (response.Enum<InboxTypes>("inboxType")) {
    case InboxTypes::TOURNAMENT_WIN:
        // The round counts from 1: after two wins in a row, serialWinCount is 2 and the round is
        // 3.
        return SendAE("client_tournament_collect", {{"tournament_id", response.Text("tournamentId")},
                                                    {"round", response.Int("serialWinCount") + 1},
                                                    {"rank", response.Int("rank")},
                                                    {"earn_coin", response.Long("actualWinCredit")},
                                                    {"prize_multiplier", response.Double("serialWinBonus")}});
    case InboxTypes::FACEBOOK_SHARE:
        return SendAE("client_gift_rp", {{"type", "fb_share_reward"}, {"reward", response.Long("rp")}});
    case InboxTypes::REWARD: return SendInboxReward(item, response, cause, coupon);
    case InboxTypes::GAME_COMPENSATION: return SendCompensation(item);
    default: return;
    }
}

void SendCompensation(Blackboard* item) {
    // The coins come from the stored answer, while the game and bonus ids come from the item
    // itself.
    SendAE("client_compensation", {{"earn_coin", ColumnSource(GetInboxResponse(item)).Long("credit")},
                                   {"game_id", ColumnSource(item).Int("gameId")},
                                   {"bonus_id", ColumnSource(item).Int("bonusId")}});
}

void CouponCollect(Blackboard* item, Blackboard* response) {
    // The inbox type is tested here too, because this can be called without passing through
    // BiEventInboxAccept.
    if (ColumnSource(response).Enum<InboxTypes>("inboxType") == InboxTypes::REWARD)
        SendCoupon(item, "coin", ColumnSource(item).Long("reward/credit"));
}

void SendBiChallengeClaim(const ChallengeClaim& claim) {
    // Sends one event per reward, each repeating the data of the claim; a claim without rewards
    // sends nothing.
    for (Blackboard* const reward : claim.rewards) {
        Columns dict{{"challenge_type", LowerName(claim.type)}, {"action_type", "challenge_claim"}};
        AppendCommonRewardEventData(dict, reward);
        dict["challenge_progress"] = claim.progress;
        dict["challenge_complete_count"] = BlackboardQueryUtils::GetChallengeMinCount(claim.type);
        // An unknown challenge id leaves the column out instead of sending an empty text.
        if (!claim.id.empty()) dict["challenge_id"] = claim.id;
        dict["multiplier"] = claim.multiplier;
        SendWithLevelMultiplier("client_challenge", dict, "coin");
    }
}

void SendBiChallengeClaim(Blackboard* claimResponse, Blackboard* challengeInfo) {
    const ColumnSource response(claimResponse), info(challengeInfo);
    // Progress and id come from the info, so a claim without it is not reported at all.
    if (!info) return;
    SendBiChallengeClaim(
        {response.Children("rewardResultList"), response.Enum<ChallengeType>("nextChallengeInfo/challengeType"),
         info.Int("challengeProgress"), info.TextOrEmpty("challengeId"), response.Double("multiplier")});
}

void SendDailyBoost(bool growsWithLevel) {
    const ColumnSource boost = STATE.Child("/dailyBoost");
    const int tier = TierUtils::GetMeTier();
    // Coins and gems both get the tier's share, but only the coins can grow with the level.
    const int64_t coin = TierUtils::GetTierFractionCoin(boost.Long("credit"), tier);
    SendWithLevelMultiplier(
        "client_daily_boost",
        {{"earn_coin", growsWithLevel ? LevelUtils::GetLevelMultiplierNumeratorValue(coin, "dailyBoost") : coin},
         {"earn_gem", TierUtils::GetTierFractionCoin(boost.Long("gem"), tier)},
         {"collected_count", boost.Int("collectCount")},
         {"nth_day", boost.Int("totalCount") - boost.Int("leftCollectDayCount")},
         {"total_day_count", boost.Int("totalCount")}},
        "dailyBoost");
}

void SendVipBonus(int64_t earnCredit) {
    Columns dict{{"earn_coin", earnCredit},
                 {"vip_lounge_extra_reward", GetVipLoungeExtraReward(earnCredit, "SHOP_BONUS")}};
    AppendFreebieLevelMultiplierEventData(dict, FreebieLevelUtils::FreebieType::VIP_BONUS);
    SendAE("client_vip_bonus", dict);
}

void SendBiClientVideoAd(const std::string& action, const std::string& adType, const std::string& placement,
                         const std::string& contextId, Blackboard* reward, bool checksReward) {
    Columns dict{{"action", action}};
    BIAppendRewardEventData(dict, reward, checksReward);
    // Only "inhouse" and "no_video" are passed on as they are; any other ad type, an empty one
    // too, is reported under the one network name.
    Append(dict, {{"placement", placement},
                  {"type_of_ad", adType == "inhouse" || adType == "no_video" ? adType : "ironsource"},
                  {"context_id", contextId}});
    SendAE("client_video_ad", dict);
}

}
