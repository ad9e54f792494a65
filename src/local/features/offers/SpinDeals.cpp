/*
 * Keeps numbered spin deals among the player's stored numbers and carries each from a reward,
 * through an inbox letter, to free spins. Accepting the letter lists the choices of bet and spins;
 * using the deal closes it, removes the letter and gives the spins. A booster bought in between
 * raises the multiplier and rewrites the letter. The older kind gets no letter when it is given,
 * but when it is redeemed or boosted, or when the lobby or inbox is next told.
 */
#include <fmt/core.h>

#include <algorithm>

#include "local/features/Inbox.h"
#include "local/features/Levels.h"
#include "local/features/Rewards.h"
#include "local/features/Wallet.h"
#include "local/features/games/Slots.h"
#include "local/features/shop/Purchases.h"
#include "wire/messages/Bonus.h"

// A deal is a sum of free bets at one machine, which the player takes as many small spins or a few large ones. Until he
// has, it comes back to his inbox whenever that is listed.
namespace Korvane::Local {

namespace {

// Doubles as the highest id handed out. Closed deals keep their numbers, so an id is not used
// again.
int64_t& CountSpinDeals(Call& call) { return call.player.Count("spinDeals/count"); }

// A handle on the stored deal, not a copy: its fields are references into the player's numbers, so
// even a const SpinDeal writes through to them. The call and id must stay declared first, since
// the initialisers of the other fields use them.
struct SpinDeal {
    int64_t& Field(std::string_view name) const { return call.player.Number(fmt::format("spinDeals/{}/{}", id, name)); }

    Call& call;
    const int id;
    int64_t& isOpen = Field("open");
    int64_t& isOlder = Field("older");  // its choices are four, and chance
    int64_t& gameId = Field("game");
    int64_t& bet = Field("bet");
    int64_t& spins = Field("spins");
    int64_t& numerator = Field("boost");
    int64_t& inboxId = Field("inbox");
};

// The gate for ids that come from outside. It refuses one that was never handed out, and one whose
// deal has been used already.
SpinDeal FindOpenDeal(Call& call, int64_t id) {
    if (id < 1 || id > CountSpinDeals(call)) throw Refusal{Error::INVALID_PARAM_FORMAT_ERROR};
    const SpinDeal deal{call, static_cast<int>(id)};
    if (!deal.isOpen) throw Refusal{Error::INVALID_PARAM_FORMAT_ERROR};
    return deal;
}

// The extra spins come on top of those that the sum pays for, and morePercent is their share of
// these in whole percent.
struct SpinOption {
    int64_t bet;
    int spins, extra, morePercent;
};

// Only bets that the game has, and each once. With the newer deal, larger bets get a few spins more.
std::vector<SpinOption> GetSpinOptions(const SpinDeal& deal) {
    // With a levelled bet of 100, a boost of 150 and 10 spins, the bet becomes 150 and the sum
    // 1500.
    const int64_t bet = Hundredths(WithLevel(deal.call, deal.bet, "spinDeal"), deal.numerator), sum = bet * deal.spins;
    std::vector<SpinOption> options;
    for (const Json& row : deal.call.catalogue["spin_deals"][deal.isOlder ? "olderChoices" : "choices"].Items()) {
        const int64_t fitted = FitBet(deal.call, static_cast<int>(deal.gameId), bet * Whole(row["times"]));
        // The first row stays even if its bet exceeds the sum, so that there is something to
        // choose. Stopping here, and comparing only with the last option below, both count on rows
        // in rising order of "times".
        if (!options.empty() && fitted > sum) break;
        if (!options.empty() && fitted == options.back().bet) continue;
        // Rounded up, so the player never gets less than the sum: 1500 at a bet of 400 makes 4
        // spins.
        const int spins = static_cast<int>((sum + fitted - 1) / fitted);
        const int extra = static_cast<int>(Hundredths(spins, Whole(row["percentMore"])));
        // The percentage is reckoned back from whole spins, so it tells what he really gets: 1
        // extra on 4 is 25, whatever the row says.
        options.push_back({fitted, spins, extra, extra * 100 / spins});
    }
    return options;
}

template <class Extra>
Extra DescribeSpinDeal(const SpinDeal& deal) {
    // One body fills the messages of both kinds. The totalBet here is one boosted bet, without the
    // level and not multiplied by the spins.
    return {.gameId = static_cast<int>(deal.gameId),
            .spinDealId = deal.id,
            .baseBet = deal.bet,
            .spinCount = static_cast<int>(deal.spins),
            .totalBet = Hundredths(deal.bet, deal.numerator),
            .isBoosted = deal.numerator > 100,
            .multiplier = static_cast<double>(deal.numerator) / 100};
}

// Or brings the item that is there up to date.
void SendSpinDeal(const SpinDeal& deal) {
    for (const InboxInfoV1& item : GetInbox(deal.call)) {  // they share what is in them with the inbox itself
        if (item.id != deal.inboxId) continue;
        // An item holds one form or the other. If it is not the older one, it must be the newer,
        // as this function has sent it.
        if (auto* const older = item.extraData.As<InboxExtraSpinDeal>())
            *older = DescribeSpinDeal<InboxExtraSpinDeal>(deal);
        else *item.extraData.As<InboxExtraSpinDealV2>() = DescribeSpinDeal<InboxExtraSpinDealV2>(deal);
        return;
    }
    auto item = FromJson<InboxInfoV1>(deal.call.catalogue["spin_deals"]["letter"]);
    item.type = deal.isOlder ? InboxTypes::SPIN_DEAL : InboxTypes::SPIN_DEAL_V2;
    item.extraData = deal.isOlder ? AnyMessage(DescribeSpinDeal<InboxExtraSpinDeal>(deal))
                                  : AnyMessage(DescribeSpinDeal<InboxExtraSpinDealV2>(deal));
    const AnyMessage result = deal.isOlder ? AnyMessage(InboxResultSpinDeal{.spinDealId = deal.id})
                                           : AnyMessage(InboxResultSpinDealV2{.spinDealId = deal.id});
    // Kept so that the next call finds this letter instead of sending a second, and so that
    // UseSpinDeal can remove it.
    deal.inboxId = SendToInbox(deal.call, item, result);
}

// Takes the promise of either kind. The tier goes into the stored bet once, here, while the level
// is left to GetSpinOptions, which applies it each time the choices are worked out.
SpinDeal OpenSpinDeal(Call& call, const auto& promise) {
    const SpinDeal deal{call, static_cast<int>(++CountSpinDeals(call))};
    deal.isOpen = true;
    deal.gameId = promise.gameId;
    deal.bet = promise.applyTierMultiplier ? WithTier(call, promise.baseBet) : promise.baseBet;
    // At least one spin, or the sum would be nothing.
    deal.spins = std::max(promise.spinCount, 1);
    // 100 stands for no boost, and CheckSpinBooster takes any other value as a booster already
    // used.
    deal.numerator = 100;
    return deal;
}

RewardResultSpinDeal GiveSpinDeal(Call& call, const RewardInfoValueSpinDeal& promise) {
    const SpinDeal deal = OpenSpinDeal(call, promise);
    SendSpinDeal(deal);
    return {.gameId = promise.gameId,
            .baseBet = promise.baseBet,
            .spinCount = promise.spinCount,
            .totalBet = deal.bet,
            .spinDealId = deal.id};
}

// It waits for its booster, or to be redeemed without one.
RewardResultSpinDealLegacy GiveOlderSpinDeal(Call& call, const RewardInfoValueSpinDealLegacy& promise) {
    const SpinDeal deal = OpenSpinDeal(call, promise);
    // Must be set before any letter is sent, since SendSpinDeal picks the form of the letter by
    // it.
    deal.isOlder = true;
    return {.spinDealLegacyId = deal.id,
            .gameId = promise.gameId,
            .baseBet = promise.baseBet,
            .spinCount = promise.spinCount,
            .totalBet = deal.bet};
}

void RedeemOlderSpinDeal(Call& call, const SpinDealLegacyRedeemRequest& request, SimpleResponse&) {
    SendSpinDeal(FindOpenDeal(call, request.spinDealLegacyId));
}

// An order that names no deal passes, as it is not for this rule. Otherwise the deal must be open
// and not yet boosted, and the order must belong to it.
void CheckSpinBooster(Call& call, const Purchase& booster) {
    const int id = booster.order.spinDealId;
    if (id == 0) return;
    const SpinDeal deal = FindOpenDeal(call, id);
    if (deal.numerator != 100 || !AddsTo(call, booster.order, deal.isOlder ? "spinDealLegacyId" : "spinDealId", id))
        throw Refusal{Error::INVALID_PURCHASE_ERROR};
}

void BoostSpinDeal(Call& call, const Purchase& booster) {
    if (booster.order.spinDealId == 0 || booster.boostNumerator == 0) return;
    const SpinDeal deal = FindOpenDeal(call, booster.order.spinDealId);
    // Replaces the multiplier instead of multiplying it, which comes to the same since the check
    // lets only a deal at 100 through.
    deal.numerator = booster.boostNumerator;
    SendSpinDeal(deal);
}

template <class Response>
void ReturnSpinDeals(Call& call, Response& answer) {
    // Goes through every id handed out and skips the closed ones. A letter that is still there is
    // only brought up to date, so listing twice makes no duplicates.
    for (int id = 1; id <= CountSpinDeals(call); ++id)
        if (const SpinDeal deal{call, id}; deal.isOpen) SendSpinDeal(deal);
    // Read after the loop, so that the answer has the letters just sent.
    answer.inboxList = GetInbox(call);
}

template <class Result>
void TellSpinOptions(Call& call, InboxAcceptResponse& answer) {
    auto* const result = answer.inboxResult.As<Result>();
    // This runs for every accepted letter, so it passes over results of another type and those
    // whose choices are already filled in.
    if (!result || !result->betList.empty()) return;
    const SpinDeal deal = FindOpenDeal(call, result->spinDealId);
    result->gameId = static_cast<int>(deal.gameId);
    for (const SpinOption& option : GetSpinOptions(deal)) {
        // WithLevel of 100 gives the level's factor in percent. If that is 250, an option at 5000
        // is told as 2000, and the client's multiplying brings back 5000.
        result->betList.push_back(option.bet * 100 / WithLevel(call, 100, "spinDeal"));  // the client multiplies them
        result->spinCountList.push_back(option.spins);
        // Settled at compile time: a result type without these lists gets only bets and spins.
        if constexpr (requires { result->moreTagList; }) {
            result->extraSpinCountList.push_back(option.extra);
            result->moreTagList.push_back(option.morePercent);
        }
    }
}

// The bet of one option, and the spins of the same or another.
void UseSpinDeal(const SpinDeal& deal, int betIndex, int spinIndex, auto& answer) {
    // Worked out anew by the same function that told the choices, so the client's indexes point at
    // the same options.
    const std::vector<SpinOption> options = GetSpinOptions(deal);
    if (std::min(betIndex, spinIndex) < 0 || std::max(betIndex, spinIndex) >= std::ssize(options))
        throw Refusal{Error::INVALID_PARAM_FORMAT_ERROR};
    // Closed before the spins are given, so FindOpenDeal refuses a second use of the same deal.
    deal.isOpen = false;
    RemoveFromInbox(deal.call, deal.inboxId);
    answer.baseBet = options[betIndex].bet;
    answer.spinCount = options[spinIndex].spins + options[spinIndex].extra;
    GiveFreeSpins(deal.call, FreeSpin::Game, static_cast<int>(deal.gameId), answer.baseBet, answer.spinCount);
}

void ChooseSpins(Call& call, const SpinDealUseV2Request& request, SpinDealUseV2Response& answer) {
    // The newer kind has one index for both, so bet and spins come from the same option.
    UseSpinDeal(FindOpenDeal(call, request.spinDealId), request.betSpinIndex, request.betSpinIndex, answer);
}

void ChooseOlderSpins(Call& call, const SpinDealUseRequest& request, SpinDealUseResponse& answer) {
    const SpinDeal deal = FindOpenDeal(call, request.spinDealId);
    // Called once for the bet and once for the spins, so a random choice draws them apart and may
    // pair the bet of one option with the spins of another. The drawn indexes go into the answer.
    // Any other value is taken as an index, whose range UseSpinDeal checks.
    const auto choose = [&] {
        return request.betSpinIndex == BetSpinIndex::RANDOM
                   ? static_cast<int>(call.chance() % GetSpinOptions(deal).size())
                   : static_cast<int>(request.betSpinIndex);
    };
    answer.betIndex = choose();
    answer.spinCountIndex = choose();
    UseSpinDeal(deal, answer.betIndex, answer.spinCountIndex, answer);
}

const RewardKinds SPIN_DEAL_REWARDS{
    {RewardType::SPIN_DEAL, GiveSpinDeal, RewardRow::BY_INBOX},
    {RewardType::SPIN_DEAL_LEGACY, GiveOlderSpinDeal, RewardRow::BY_INBOX},
};
const PurchaseRule SPIN_BOOSTERS{CheckSpinBooster, BoostSpinDeal};
const Feature SPIN_DEALS{
    {"/v0/spin_deal/use", ChooseOlderSpins},
    {"/v1/spin_deal/use", ChooseSpins},
    {"/v0/spin_deal_legacy/redeem", RedeemOlderSpinDeal},
    {TellSpinOptions<InboxResultSpinDeal>},
    {TellSpinOptions<InboxResultSpinDealV2>},
    {ReturnSpinDeals<LobbyResponseV8>},
    {ReturnSpinDeals<InboxListResponseV1>},
};

}

}
