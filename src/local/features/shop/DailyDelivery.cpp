/*
 * Counts the days since FirstDeliveryDay to find which entry of rewardList is due.
 * nextClaimRewardIdx is the number of entries sent so far, and DeliveredItem holds the id of the
 * latest letter until it is taken. BeginDelivery appends rewards, DeliverTodays sends what is due,
 * and NoteAccepted records that the letter was taken.
 */
#include "local/features/Growth.h"
#include "local/features/Inbox.h"
#include "local/features/Rewards.h"
#include "wire/messages/Bonus.h"
#include "wire/messages/Lobby.h"

// A series of rewards, one in the inbox on each day. Those that the player hasn't taken on their days wait there
// together. The days are those of his clock.
namespace Korvane::Local {

namespace {

DailyDeliveryInfo& KeptDelivery(Call& call) { return call.player.Kept<DailyDeliveryInfo>("delivery"); }
int64_t& FirstDeliveryDay(Call& call) { return call.player.Number("delivery/firstDay"); }
int64_t& DeliveredItem(Call& call) { return call.player.Number("delivery/item"); }

// One whose last reward came on a later day goes on from this one.
int64_t BeginDay(Call& call) {
    const int64_t today = GetLocalTime(call) / DAY;
    DailyDeliveryInfo& delivery = KeptDelivery(call);
    // The entry sent last belongs to the first day plus the number sent, less 1, and that mustn't
    // lie after today. With 3 sent and today 20, the first day is 18 at the latest.
    FirstDeliveryDay(call) = std::min(FirstDeliveryDay(call), today + 1 - delivery.nextClaimRewardIdx);
    delivery.nextClaimTimestamp = std::min(delivery.nextClaimTimestamp, (today + 1) * DAY);
    return today;
}

void DeliverTodays(Call& call) {
    DailyDeliveryInfo& delivery = KeptDelivery(call);
    const int64_t today = BeginDay(call), day = today - FirstDeliveryDay(call);
    // Today's entry has gone out already, so a second call on the same day changes nothing.
    if (day < delivery.nextClaimRewardIdx) return;
    const Json& letter = call.catalogue["shop"]["delivery"];
    // An untaken letter is withdrawn and its entry counted as unsent, so that the loop sends it
    // again as a missed one. With 3 sent, the third untaken and day at 4, entries 2 and 3 go out
    // as missed and entry 4 as today's.
    if (const int64_t untaken = std::exchange(DeliveredItem(call), 0)) {
        RemoveFromInbox(call, untaken);
        --delivery.nextClaimRewardIdx;
    }
    for (int& next = delivery.nextClaimRewardIdx; next < std::min(day, std::ssize(delivery.rewardList)); ++next) {
        AddToInbox(call, delivery.rewardList[next], RewardCauseType::DAILY_DELIVERY, letter["title"].Text(),
                   letter["missed"].Text());
        delivery.claimedRewardIdxList.push_back(next);  // by that letter
    }
    if (day >= std::ssize(delivery.rewardList)) return;
    delivery.nextClaimRewardIdx = static_cast<int>(day) + 1;
    delivery.isLastReward = delivery.nextClaimRewardIdx == std::ssize(delivery.rewardList);
    delivery.nextClaimTimestamp = (today + 1) * DAY;
    DeliveredItem(call) = SendToInbox(
        call, {.title = letter["title"].Text(),
               .type = InboxTypes::REWARD,
               .extraData = InboxExtraDataReward{.reward = delivery.rewardList[day], .isDailyDelivery = true},
               .rewardCauseType = RewardCauseType::DAILY_DELIVERY});
}

// The days of one that still runs go before the new ones.
RewardResultDailyDelivery BeginDelivery(Call& call, const RewardInfoValueDailyDelivery&) {
    DailyDeliveryInfo& delivery = KeptDelivery(call);
    const int64_t today = BeginDay(call);
    // A series is dropped once all of it has been sent and its last day is past. One whose last
    // reward came today is lengthened instead, and goes on tomorrow.
    if (delivery.nextClaimRewardIdx == std::ssize(delivery.rewardList) &&
        today - FirstDeliveryDay(call) >= delivery.nextClaimRewardIdx) {
        delivery = {};
        DeliveredItem(call) = 0;  // which stays in the inbox
    }
    // Makes the first new reward due today at the latest. With 7 old rewards and 20 days since the
    // first, the first day becomes today less 7. Index 7, the first new one, then falls on today,
    // and old ones still unsent count as missed.
    FirstDeliveryDay(call) = std::max(FirstDeliveryDay(call), today - std::ssize(delivery.rewardList));
    for (const Json& day : call.catalogue["shop"]["delivery"]["days"].Items())
        delivery.rewardList.push_back(DescribeRewards(Grow(call, day, Growth::BOUGHT))[0]);
    return {};
}

void NoteAccepted(Call& call, InboxAcceptResponse& answer) {
    DailyDeliveryInfo& delivery = KeptDelivery(call);
    auto* const reward = answer.inboxResult.As<RewardResult>();
    // The letter counts as taken when its id is gone from the inbox, so the accepted item has to
    // be removed before this runs. Taking some other reward leaves the id there and changes
    // nothing.
    if (!reward || DeliveredItem(call) == 0 ||
        std::ranges::count(GetInbox(call), DeliveredItem(call), &InboxInfoV1::id) > 0)
        return;
    DeliveredItem(call) = 0;
    // DeliverTodays left the index one past the entry in the letter.
    delivery.claimedRewardIdxList.push_back(delivery.nextClaimRewardIdx - 1);
    reward->dailyDeliveryInfo = delivery;
}

const RewardKinds DELIVERY_REWARDS{{RewardType::DAILY_DELIVERY, BeginDelivery}};
const MailRule DELIVERIES{DeliverTodays};
const Feature DAILY_DELIVERY{{NoteAccepted}};

}

}
