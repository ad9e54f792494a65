/*
 * Keeps a single balance in the save, with the day of its last payment, and answers shop requests
 * from the two. Bucks hands a new player his first sum, so the other methods reach the balance
 * through it. TellBucks works the gift out anew for the lobby and inbox answers and notes its id.
 * RedeemBucksGift accepts that noted id alone, adds the daily sum and moves the day on.
 */
#include "local/features/shop/Bucks.h"

#include <fmt/core.h>

#include "local/features/Rewards.h"
#include "wire/messages/Inbox.h"
#include "wire/messages/Lobby.h"

namespace Korvane::Local {

namespace {

int64_t BucksRule(const Call& call, std::string_view name) { return Whole(call.catalogue["shop"]["bucks"][name]); }

// Today's at the latest, whatever the save holds.
int64_t& DayOfLastBucks(Call& call) {
    // A day ahead of today, left by a clock that has since been set back, would hold back gifts
    // until it came round again. With 105 saved and today 100 it becomes 100, and the next gift
    // can come on 101.
    int64_t& day = call.player.Number("bucks/day");
    return day = std::min(day, Today(call));
}

// The last that the inbox has shown.
int64_t& ShownBucksGift(Call& call) { return call.player.Number("bucks/shown"); }

// Its id is its day.
std::optional<BucksGift> FindBucksGift(Call& call) {
    const int64_t today = Today(call);
    // Bucks has to be asked first: for a new player it sets the last day to today, so that he
    // finds no gift on the day of his first sum.
    if (Bucks(call) >= BucksRule(call, "most") || DayOfLastBucks(call) >= today) return {};
    return BucksGift{.giftId = static_cast<int>(today),
                     .freeBucks = BucksRule(call, "daily"),
                     .title = call.catalogue["shop"]["bucks"]["title"].Text(),
                     .message = fmt::format(fmt::runtime(call.catalogue["shop"]["bucks"]["message"].Text()),
                                            static_cast<double>(BucksRule(call, "daily")) / 100),
                     .createTimestamp = today * DAY,
                     .expireTimestamp = (today + 1) * DAY,
                     .type = InboxTypes::REWARD,
                     .reward = RewardInfo{.type = RewardType::BUCKS_GIFT,
                                          .value = RewardInfoValueBucksGift{.freeBucks = BucksRule(call, "daily")}}};
}

void TellBucksAmount(Call& call, const SimpleRequest&, BucksAmountResponse& answer) {
    answer.userBucks = DescribeBucks(call);
}

// Whoever still sees that of an earlier day gets it, and today's too.
void RedeemBucksGift(Call& call, const BucksRedeemGiftRequest& request, SimpleResponse&) {
    int64_t& bucks = Bucks(call);
    // Once a gift is paid the last day equals its id, so the same request is refused the second
    // time.
    if (request.giftId != ShownBucksGift(call) || request.giftId <= DayOfLastBucks(call))
        throw Refusal{Error::INVALID_PARAM_FORMAT_ERROR};
    bucks += BucksRule(call, "daily");
    // The day of the gift is noted, not today. Who was shown that of day 100 and takes it on 101
    // can still find that of 101, if he has less than the most.
    DayOfLastBucks(call) = request.giftId;
}

RewardResultBucksGift GiveBucks(Call& call, const RewardInfoValueBucksGift& promise) {
    // All three kinds go into one balance, which DescribeBucks reports as free.
    Bucks(call) += promise.paidBucks + promise.bonusBucks + promise.freeBucks;
    return {};
}

template <class Response>
void TellBucks(Call& call, Response& answer) {
    UserBucksInfo& info = Made(answer.userBucksInfo);
    info.bucks = DescribeBucks(call);
    const auto gift = FindBucksGift(call);
    if (!gift) return;
    info.giftList.push_back(*gift);
    ShownBucksGift(call) = gift->giftId;
}

const RewardKinds BUCKS_REWARDS{{RewardType::BUCKS_GIFT, GiveBucks}};
const Feature BUCKS{{"/v0/bucks/amount", TellBucksAmount},
                    {"/v0/bucks/redeem_gift", RedeemBucksGift},
                    {TellBucks<LobbyResponseV8>},
                    {TellBucks<InboxListResponseV1>}};

}

int64_t& Bucks(Call& call) {
    int64_t& bucks = call.player.Number("bucks/left");
    // Day 0 marks a save that has had no bucks yet. A balance spent down to 0 keeps its day, so it
    // isn't filled up again here.
    if (DayOfLastBucks(call) == 0) {
        bucks = BucksRule(call, "first");
        DayOfLastBucks(call) = Today(call);
    }
    return bucks;
}

UserBucks DescribeBucks(Call& call) { return {.freeBucks = Bucks(call)}; }

}
