#include "local/features/Growth.h"
#include "local/features/Inbox.h"
#include "local/features/Rewards.h"
#include "wire/messages/Bonus.h"
#include "wire/messages/Lobby.h"

// A series of rewards: each lies in the inbox for its own day, and is missed after that. The days are those of the
// player's clock.
namespace Korvane::Local {

namespace {

DailyDeliveryInfo& KeptDelivery(Call& call) { return call.player.Kept<DailyDeliveryInfo>("delivery"); }
int64_t& FirstDeliveryDay(Call& call) { return call.player.Number("delivery/firstDay"); }
int64_t& DeliveredItem(Call& call) { return call.player.Number("delivery/item"); }

// One whose last reward came on a later day goes on from this one.
int64_t BeginDay(Call& call) {
    const int64_t today = GetLocalTime(call) / DAY;
    DailyDeliveryInfo& delivery = KeptDelivery(call);
    FirstDeliveryDay(call) = std::min(FirstDeliveryDay(call), today + 1 - delivery.nextClaimRewardIdx);
    delivery.nextClaimTimestamp = std::min(delivery.nextClaimTimestamp, (today + 1) * DAY);
    return today;
}

void DeliverTodays(Call& call) {
    DailyDeliveryInfo& delivery = KeptDelivery(call);
    const int64_t today = BeginDay(call), day = today - FirstDeliveryDay(call);
    if (day < delivery.nextClaimRewardIdx || day >= std::ssize(delivery.rewardList)) return;
    delivery.nextClaimRewardIdx = static_cast<int>(day) + 1;
    delivery.isLastReward = delivery.nextClaimRewardIdx == std::ssize(delivery.rewardList);
    delivery.nextClaimTimestamp = (today + 1) * DAY;
    DeliveredItem(call) = SendToInbox(
        call, {.title = call.catalogue["shop"]["delivery"]["title"].Text(),
               .type = InboxTypes::REWARD,
               .expireTimestamp = call.now + delivery.nextClaimTimestamp - GetLocalTime(call),
               .extraData = InboxExtraDataReward{.reward = delivery.rewardList[day], .isDailyDelivery = true},
               .rewardCauseType = RewardCauseType::DAILY_DELIVERY});
}

// The days of one that still runs go before the new ones.
RewardResultDailyDelivery BeginDelivery(Call& call, const RewardInfoValueDailyDelivery&) {
    DailyDeliveryInfo& delivery = KeptDelivery(call);
    const int64_t today = BeginDay(call);
    if (today - FirstDeliveryDay(call) >= std::ssize(delivery.rewardList)) {
        delivery = {};
        FirstDeliveryDay(call) = today;
    }
    for (const Json& day : call.catalogue["shop"]["delivery"]["days"].Items())
        delivery.rewardList.push_back(DescribeRewards(Grow(call, day, Growth::BOUGHT))[0]);
    DeliverTodays(call);
    return {};
}

template <class Response>
void TellTodays(Call& call, Response& answer) {
    DeliverTodays(call);
    answer.inboxList = GetInbox(call);
}

void NoteAccepted(Call& call, InboxAcceptResponse& answer) {
    DailyDeliveryInfo& delivery = KeptDelivery(call);
    auto* const reward = answer.inboxResult.As<RewardResult>();
    if (!reward || DeliveredItem(call) == 0 || GetLocalTime(call) >= delivery.nextClaimTimestamp ||
        std::ranges::count(GetInbox(call), DeliveredItem(call), &InboxInfoV1::id) > 0)
        return;
    DeliveredItem(call) = 0;
    delivery.claimedRewardIdxList.push_back(delivery.nextClaimRewardIdx - 1);
    reward->dailyDeliveryInfo = delivery;
}

const RewardKinds DELIVERY_REWARDS{{RewardType::DAILY_DELIVERY, BeginDelivery}};
const Feature DAILY_DELIVERY{{TellTodays<LobbyResponseV8>}, {TellTodays<InboxListResponseV1>}, {NoteAccepted}};

}

}
