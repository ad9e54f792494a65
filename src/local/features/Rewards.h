#pragma once

#include "local/Feature.h"
#include "wire/messages/Reward.h"

// The catalogue describes rewards by the names of their kinds, each with what it promises (a RewardInfo's value), or
// with a list of such. Coins, gems and points have short forms. Members in small letters besides these are passed over.
//
//     {"coins": 1000, "gems": 5, "points": 10, "GAME_SPIN": {"gameId": 1, "spinCount": 10, "bet": 1000}}
namespace Korvane::Local {

// Throws std::runtime_error for a reward of the catalogue that no feature gives.
void CheckRewards(const Catalogue& catalogue);

// What is promised, without giving it.
MessageList<RewardInfo> DescribeRewards(const Json& rewards);

// Gives it to the player now. A kind that no feature gives is named in the log, and kept for the one that will. What is
// refused now waits where its kind says.
RewardResult Grant(Call& call, const RewardInfo& reward);
// The same out of the inbox, where it stays when it is refused.
RewardResult GrantOrRefuse(Call& call, const RewardInfo& reward);
MessageList<RewardResult> Grant(Call& call, const Json& rewards);
// Those of a kind that were kept, once.
MessageList<RewardInfo> TakeKeptRewards(Call& call, RewardType type);

// How one kind is given: by a function from its promise to its result.
struct RewardRow {
    enum Place { AT_ONCE, BY_INBOX };  // where the function puts it, as the result tells the client

    template <class Promise, class Result>
    RewardRow(RewardType type, Result (*give)(Call&, const Promise&), Place place = AT_ONCE)
        : type(type), place(place), give([give](Call& call, const AnyMessage& promise) -> AnyMessage {
              return give(call, promise ? *promise.As<Promise>() : Promise());
          }) {}
    // The function may refuse, before it changes anything: then the other one puts the reward into the inbox.
    template <class Promise, class Result>
    RewardRow(RewardType type, Result (*give)(Call&, const Promise&), void (*keep)(Call&, const RewardInfo&))
        : RewardRow(type, give) {
        this->keep = keep;
    }

    RewardType type;
    Place place;
    std::function<AnyMessage(Call&, const AnyMessage& promise)> give;
    void (*keep)(Call&, const RewardInfo&) = nullptr;
};

// A feature's kinds, beside its paths:
//
//     const RewardKinds WHEEL_REWARDS{{RewardType::MEGA_WHEEL_SPIN, GiveMegaSpins}};
struct RewardKinds {
    RewardKinds(std::initializer_list<RewardRow> rows);
};

}
