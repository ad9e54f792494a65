#include "local/features/Rewards.h"

#include "local/features/Wallet.h"

namespace Korvane::Local {

MessageList<RewardResult> Grant(Call& call, const Json& rewards) {
    MessageList<RewardResult> results;
    if (const int64_t coins = Whole(rewards["coins"])) {
        Earn(call, coins);
        results.push_back({.rewardType = RewardType::CREDIT, .rewardResult = RewardResultCredit{.credit = coins}});
    }
    if (const int64_t gems = Whole(rewards["gems"])) {
        call.player.me.gem += gems;
        results.push_back({.rewardType = RewardType::GEM, .rewardResult = RewardResultGem{.gem = gems}});
    }
    if (const int64_t points = Whole(rewards["points"])) {
        EarnPoints(call, points);
        results.push_back({.rewardType = RewardType::RP, .rewardResult = RewardResultRp{.rp = points}});
    }
    return results;
}

}
