/*
 * Adds to the player's finders and boosters, and spends boosters in a hunt. Each function opens a
 * Hunt on the call and changes the counters through it, although the object itself is const.
 * AskForFinders doesn't give anything at once: it sets a number of promised gifts, which
 * BringFinders then draws on through ReceiveGift while the player spins. Rewards and shop items
 * share AddFinders and AddBoosters, which differ just in the type of result they fill in.
 */
#include "local/features/Missions.h"
#include "local/features/News.h"
#include "local/features/Rewards.h"
#include "local/features/club/Clubs.h"
#include "local/features/hidden_objects/Hunt.h"
#include "local/features/shop/Purchases.h"
#include "local/features/social/Residents.h"
#include "wire/messages/Play.h"

// Where finders and boosters come from: spins, the club, advertisements, rewards and the shop.
namespace Korvane::Local {

namespace {

void UseBooster(Call& call, const HiddenUniverseUseBoosterRequest& request, HiddenUniverseUseBoosterResponse& answer) {
    const Hunt hunt(call);
    // The empty token is checked first, because without a hunt in play an empty token in the
    // request would match it.
    if (hunt.Play().token.empty() || request.token != hunt.Play().token)
        throw Refusal{Error::INVALID_HIDDEN_UNIVERSE_PLAY_TOKEN_ERROR};
    int32_t* const count = hunt.FindBooster(hunt.Boosters(), request.boosterType);
    // Null stands for a type that has no stock.
    if (!count || *count < 1) throw Refusal{Error::INVALID_PARAM_FORMAT_ERROR};
    --*count;
    // Moved from the stock to the boosters used in this hunt, so the two counts must change
    // together.
    ++*hunt.FindBooster(hunt.UsedBoosters(), request.boosterType);
    answer.booster = hunt.Boosters();
}

// The members' gifts come one by one while the player spins, and the rest when he looks for them.
void AskForFinders(Call& call, const HiddenUniverseRequestFinderRequest&, HiddenUniverseRequestFinderResponse& answer) {
    const Hunt hunt(call);
    const ClubRecord& club = NeedMyClub(call);
    const int64_t pause = Whole(hunt.terms["finderRequestCooltime"]);
    if (call.now < hunt.askedAt + pause) throw Refusal{Error::COOLTIME_NOT_YET_ERROR};
    if (hunt.finders >= hunt.GetMost()) throw Refusal{Error::HIDDEN_UNIVERSE_ALREADY_MAX_FINDER_ERROR};
    // The player is in the list himself and gives no gift.
    const int members = static_cast<int>(club.clubMemberList.size()) - 1;
    const int capacity = static_cast<int>(Whole(hunt.rules["finders"]["gifts"]));
    // Each other member promises one, up to the capacity: with a capacity of 5 and three others, 3
    // are promised and the requirement below is 2. What was left of an earlier request is
    // replaced.
    hunt.promised = std::min(capacity, members);
    auto wish = DescribePlayer<ClubFeedHiddenUniverseFinderRequest>(call.player.me);
    wish.capacity = capacity;
    wish.requirement = capacity - static_cast<int>(hunt.promised);
    PostToClub(call, club, ClubFeedType::HIDDEN_UNIVERSE_FINDER_REQUEST, wish);
    // The pause starts here, after the refusals, so a refused request doesn't cost the player any
    // time.
    answer.lastFinderRequestTimestamp = hunt.askedAt = call.now;
    answer.hiddenUniverseFinderRequestCooltime = pause;
}

// Turns one promise into a gift and returns 1, or 0 if there is none to give. The caller adds it
// to the finders. A player who has left his club gets none, but the promises stay.
int ReceiveGift(Call& call, const Hunt& hunt) {
    const ClubRecord* const club = FindMyClub(call);
    if (hunt.promised == 0 || !club) return 0;
    // Ends at the first member who isn't the player, so one call brings one gift at most.
    for (const ClubMemberListInfo& member : club->clubMemberList) {
        if (member.userId == call.player.me.userId) continue;
        --hunt.promised;
        ++hunt.gifted;
        Announce(call, PollType::HIDDEN_UNIVERSE_FINDER_GIFT,
                 PollDataHiddenUniverseFinderGift{.name = member.name,
                                                  .tier = member.tier,
                                                  .clubSymbol = club->clubInfo->symbol,
                                                  .userId = member.userId});
        return 1;
    }
    return 0;
}

// Higher bets bring more finders at once.
void BringFinders(Call& call, SlotSpinResponseV3& spin) {
    const Hunt hunt(call);
    if (!hunt.IsOpen() || call.turn.bet <= 0) return;
    const auto comes = [&](const char* oneIn) {
        // True once in as many draws as the rule says: a rule of 20 gives a chance of 1 in 20. The
        // rule must not be 0, as it is the divisor.
        return call.chance() % static_cast<uint64_t>(Whole(hunt.rules[oneIn])) == 0;
    };
    // Counts the limits the bet has reached, which is also how many finders a find brings: with
    // limits of 100, 500 and 2000, a bet of 700 brings 2. Below the lowest limit the spin brings
    // nothing.
    const int reached = static_cast<int>(std::ranges::count_if(
        hunt.rules["bets"].Items(), [&](const Json& bet) { return call.turn.bet >= Whole(bet); }));
    if (reached == 0) return;
    // A find needs room below the most, which is checked before adding: 49 of 50 and a find of 3
    // make 52. If there is no find, one spin in four may bring a promised gift, even at the most.
    if (hunt.finders < hunt.GetMost() && comes("oneIn")) spin.earnFinder = reached;
    else if (call.chance() % 4 == 0) spin.earnFinder = ReceiveGift(call, hunt);
    hunt.finders += spin.earnFinder;
    if (spin.earnFinder > 0) Tell(call, {Deed::FINDERS, spin.earnFinder});
    // A spin brings finders or a booster, not both. The draw comes last, so it is made just when a
    // booster is possible.
    if (spin.earnFinder > 0 || !hunt.HasBoosters() || !comes("boosterOneIn")) return;
    const BoosterStock& stock = BOOSTER_STOCKS[call.chance() % std::size(BOOSTER_STOCKS)];
    // The same member pointer picks the field in the stock and in the answer. The answer tells the
    // 1 that was won, not the total.
    ++(hunt.Boosters().*stock.count);
    Made(spin.earnHiddenUniverseBooster).*stock.count = 1;
}

void ClaimHuntAd(Call& call, const HiddenUniverseVideoAdsClaimRequest&, HiddenUniverseVideoAdsClaimResponse& answer) {
    const Hunt hunt(call);
    const int64_t pause = Whole(hunt.terms["videoAdsCooltime"]), reward = Whole(hunt.terms["videoAdsFinderCount"]);
    // A reward of 0 means that there is nothing to claim, and it is refused in the same way as a
    // claim that comes too early.
    if (reward == 0 || call.now < hunt.adAt + pause) throw Refusal{Error::COOLTIME_NOT_YET_ERROR};
    answer.finder = static_cast<int>(hunt.finders += reward);
    answer.lastVideoAdsClaimTimestamp = hunt.adAt = call.now;
    answer.hiddenUniverseVideoAdsCooltime = pause;
}

// Doesn't look at the most a player may hold, so rewards and purchases are added in full. Both
// result types need the two fields named here.
template <class Result>
Result AddFinders(Call& call, int finders) {
    const Hunt hunt(call);
    hunt.finders += finders;
    return {.earnFinder = finders, .totalFinder = static_cast<int>(hunt.finders)};
}
template <class Result>
Result AddBoosters(Call& call, HiddenUniverseBoosterType type, int added) {
    const Hunt hunt(call);
    int32_t* const count = hunt.FindBooster(hunt.Boosters(), type);
    // For a type without a stock nothing is added and the total reads 0.
    if (count) *count += added;
    return {.boosterType = type, .addedCount = added, .totalCount = count ? *count : 0, .booster = hunt.Boosters()};
}
RewardResultHiddenUniverseFinder GiveFinders(Call& call, const RewardInfoValueHiddenUniverseFinder& promise) {
    return AddFinders<RewardResultHiddenUniverseFinder>(call, promise.finder);
}
RewardResultHiddenUniverseBooster GiveBoosters(Call& call, const RewardInfoValueHiddenUniverseBooster& promise) {
    return AddBoosters<RewardResultHiddenUniverseBooster>(call, promise.boosterType, promise.count);
}
ItemResultHiddenUniverseFinder SellFinders(Call& call, Purchase&, const ItemDetailInfoHiddenUniverseFinder& pack) {
    return AddFinders<ItemResultHiddenUniverseFinder>(call, pack.finder);
}
ItemResultHiddenUniverseBooster SellBoosters(Call& call, Purchase&, const ItemDetailInfoHiddenUniverseBooster& pack) {
    return AddBoosters<ItemResultHiddenUniverseBooster>(call, pack.boosterType, pack.count);
}

// These tables lead from a type of reward or item to the function that hands it out.
const RewardKinds HUNT_REWARDS{{RewardType::HIDDEN_UNIVERSE_FINDER, GiveFinders},
                               {RewardType::HIDDEN_UNIVERSE_BOOSTER, GiveBoosters}};
const ItemKinds HUNT_ITEMS{{ItemType::HIDDEN_UNIVERSE_FINDER, SellFinders},
                           {ItemType::HIDDEN_UNIVERSE_BOOSTER, SellBoosters}};
const Feature FINDERS{
    {"/v0/hidden_universe/use_booster", UseBooster},
    {"/v0/hidden_universe/request_finder", AskForFinders},
    {"/v0/hidden_universe/video_acls/claim", ClaimHuntAd},
    {BringFinders},
};

}

}
