/*
 * Keeps two numbers with the player: the coins of his last paid purchase, and whether he has had
 * his thanks. NoteCoinsBought sets the first after a purchase, and GiveBadBeatBonus uses it up at
 * a login when few coins are left. The second makes ClaimThanks give its gift once, and
 * TellOfThanks reports to the client whether that gift is still waiting.
 */
#include "local/features/Growth.h"
#include "local/features/Rewards.h"
#include "local/features/Wallet.h"
#include "local/features/shop/Purchases.h"
#include "wire/messages/Bonus.h"

// Thanks and comfort for who buys: a gift in the shop after his first purchase, and at a login a part of the coins that
// he has bought last, if he has lost nearly all he had.
namespace Korvane::Local {

namespace {

const Json& BadBeatRules(const Call& call) { return call.catalogue["shop"]["badBeat"]; }

// A reference into the player's data, so assigning to it changes what is kept.
int64_t& CoinsBoughtLast(Call& call) { return call.player.Number("badBeat/bought"); }
int64_t& ThanksClaimed(Call& call) { return call.player.Number("badBeat/thanked"); }

// Replaces the earlier amount and doesn't add to it. Products without a price are passed over, and
// of several coin items the last one counts.
void NoteCoinsBought(Call& call, const Purchase& purchase) {
    for (const ItemUseResult& item : purchase.items)
        if (const auto* const coins = item.result.As<ItemResultCredit>(); coins && GetCents(purchase.product) > 0)
            CoinsBoughtLast(call) = coins->earnCredit;
}

void GiveBadBeatBonus(Call& call, LoginResponse& login) {
    const int64_t bought = CoinsBoughtLast(call), left = call.player.me.credit;
    // If percentLeft were 10, coins bought of 1,000,000 would bring a bonus below 100,000. With
    // nothing noted the limit is 0, so a player whose balance isn't negative gets none.
    if (left >= Hundredths(bought, Whole(BadBeatRules(call)["percentLeft"]))) return;
    // One purchase brings one bonus. The amount was copied before, so the sums below still have
    // it.
    CoinsBoughtLast(call) = 0;
    const int64_t coins = Hundredths(bought, Whole(BadBeatRules(call)["percentBack"]));
    Earn(call, coins);
    // The loss is measured with the balance from before the bonus.
    login.bbbRewardInfo =
        BbbRewardInfo{.credit = coins, .creditLoss = bought - left, .triggerType = BbbTriggerType::PURCHASE};
}

// A player who has bought nothing isn't due any, nor is one who has claimed before.
bool AreThanksDue(Call& call) { return call.player.me.purchaseCount > 0 && ThanksClaimed(call) == 0; }

template <class Response>
void TellOfThanks(Call& call, Response& answer) {
    answer.hasPreBbbReward = AreThanksDue(call);
}

void ClaimThanks(Call& call, const SimpleRequest&, PreBbbClaimResponse& answer) {
    // A second claim leaves the answer as it was.
    if (!AreThanksDue(call)) return;
    // Counting the claim ends the thanks, as AreThanksDue wants 0. The id is therefore 1.
    answer.preBbbId = static_cast<int>(++ThanksClaimed(call));
    answer.rewardResultList = Grant(call, Grow(call, BadBeatRules(call)["thanks"], Growth::GIFT));
}

const PurchaseRule BAD_BEAT_RULE{nullptr, NoteCoinsBought};
const Feature BAD_BEAT{{"/v0/pre_bbb/claim", ClaimThanks},
                       {GiveBadBeatBonus},
                       {TellOfThanks<LoginResponse>},
                       {TellOfThanks<PurchaseCompleteResponseV2>}};

}

}
