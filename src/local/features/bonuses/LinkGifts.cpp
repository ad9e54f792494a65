/*
 * Answers the requests that carry a code or id from a link. Five of the six handlers go through
 * TakeOnce, which looks the gift up in the catalogue, counts its use in the player's own numbers
 * and hands the gift back grown. The handlers differ in what they do with it: grant it, post it to
 * the inbox, raise the tier, pay coins, or nothing more. The status match handler takes no code
 * and only reads a flag.
 */
#include "local/features/Growth.h"
#include "local/features/Inbox.h"
#include "local/features/Rewards.h"
#include "local/features/Wallet.h"
#include "wire/messages/Account.h"
#include "wire/messages/Bonus.h"
#include "wire/messages/Inbox.h"
#include "wire/messages/Notice.h"
#include "wire/messages/Shop.h"

// What links bring, by the codes in them. Each counts once for a player.
namespace Korvane::Local {

namespace {

// Refuses a code that the catalogue doesn't have, or that the player has used.
Json TakeOnce(Call& call, std::string_view kind, const std::string& code, Error unknown, Error used) {
    const Json* const found = call.catalogue["link_gifts"][kind].Find(code);
    if (!found) throw Refusal{unknown};
    // The kind is part of the key, so the same code under "rewards" and "tickets" is counted
    // apart. An unknown code has been refused before this and leaves no count.
    if (call.player.Number(fmt::format("links/{}/{}", kind, code))++ > 0) throw Refusal{used};
    return Grow(call, *found, Growth::GIFT);
}

void RedeemActionReward(Call& call, const ActionRewardRedeemRequest& request, ActionRewardRedeemResponse& answer) {
    answer.rewardResultList =
        Grant(call, TakeOnce(call, "rewards", request.actionRewardId, Error::INVALID_PARAM_FORMAT_ERROR,
                             Error::ALREADY_REDEEMED_ACTION_REWARD_ERROR));
}

void UseTicket(Call& call, const FcfsTicketUseRequest& request, FcfsTicketUseResponse&) {
    const Json gift = TakeOnce(call, "tickets", std::to_string(request.fcfsTicketId),
                               Error::NOT_EXIST_FCFS_TICKET_ERROR, Error::ALREADY_USED_FCFS_TICKET_ERROR);
    // The rewards aren't granted here: each becomes an inbox entry of its own.
    for (const RewardInfo& reward : DescribeRewards(gift))
        AddToInbox(call, reward, RewardCauseType::FCFS_TICKET, "A gift for the quickest", "");
}

void MatchTier(Call& call, const TierMatchOfferClaimRequest& request, TierMatchOfferClaimResponseV1& answer) {
    const int64_t tier = Whole(TakeOnce(call, "tiers", request.matchCode, Error::INVALID_TIER_MATCH_CODE_ERROR,
                                        Error::ALREADY_TIER_MATCHED_CODE_ERROR));
    const Json& points = call.catalogue.GetAnswer("LoginResponse")["values"]["tier"]["RP_TABLE"];
    const int before = call.player.me.tier;
    // Only the missing points are earned: if the tier starts at 5000 and he has 1200, he gets
    // 3800. Who is at that tier or above gets none, though his code is used up all the same.
    if (before < tier) EarnPoints(call, Whole(points.Items().at(tier)) - call.player.me.accRp);
    // Read again after the points are earned, as "before" holds the old tier for the comparison.
    answer.currentTier = call.player.me.tier;
    answer.isTierIncreased = call.player.me.tier > before;
}

void EndSurvey(Call& call, const SurveyRequest& request, SurveyResponse& answer) {
    const Json coins = TakeOnce(call, "surveys", request.surveyHash, Error::INVALID_PARAM_FORMAT_ERROR,
                                Error::ALREADY_CLAIMED_SURVEY_ERROR);
    answer.rewardCredit = Grow(call, Whole(coins), Growth::GIFT);
    Earn(call, answer.rewardCredit);
}

void JoinGroup(Call& call, const RegisterUserGroupRequest& request, SimpleResponse&) {
    // The gift is dropped, since only the refusals and the count matter here. The group must still
    // stand in the catalogue.
    TakeOnce(call, "groups", std::to_string(request.userGroupId), Error::INVALID_PARAM_FORMAT_ERROR,
             Error::ALREADY_EXIST_IN_USER_GROUP_ERROR);
}

void AllowStatusMatch(Call& call, const StatusMatchEnableRequest&, StatusMatchEnableResponse& answer) {
    // True as long as the number is 0. It is only read here, so asking again changes nothing.
    answer.success = !call.player.Number("statusMatch/granted");
}

const Feature LINK_GIFTS{
    {"/v0/action_reward/redeem", RedeemActionReward}, {"/v0/fcfs_ticket/use", UseTicket},
    {"/v1/tier_match_offer/claim", MatchTier},        {"/v0/main/survey", EndSurvey},
    {"/v0/user/register_user_group", JoinGroup},      {"/v0/status_match/enable", AllowStatusMatch},
};

}

}
