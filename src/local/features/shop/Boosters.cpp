/*
 * Sells and gives boosters, which pay the difference between what a purchase gave and a multiple
 * of it. CheckBooster admits a booster, TurnBooster builds its wheel with MakeWheel, and TurnWheel
 * draws the segment and counts the boost with the target. A free booster is noted by
 * PromiseFreeBooster and either redeemed by the player or played by SendLeftBoost at a later
 * login. TellOdds reads the chances from the same wheels, so a change in MakeWheel changes both
 * the draw and the odds that are shown.
 */
#include <fmt/core.h>

#include <cmath>
#include <numeric>

#include "engine/text/Format.h"
#include "local/features/Events.h"
#include "local/features/Inbox.h"
#include "local/features/Levels.h"
#include "local/features/Rewards.h"
#include "local/features/Wallet.h"
#include "local/features/shop/Purchases.h"
#include "wire/messages/Event.h"

// A booster multiplies what an earlier purchase of its price gave, once. Its coins and gems are given here; who keeps
// spins, tickets or scratchers multiplies those by a PurchaseRule.
namespace Korvane::Local {

namespace {

// What sets one booster apart from another. The kinds that name just their item have no events and
// aren't offered free through a pack.
struct BoosterKind {
    ItemType item;
    // The events that multiply all segments, raise the low ones, take those away, and give it for nothing.
    EventInfoType all = EventInfoType::UNKNOWN, least = EventInfoType::UNKNOWN, without = EventInfoType::UNKNOWN,
                  free = EventInfoType::UNKNOWN;
    // What the shop offers it with, and for what a free one is sent that wasn't taken.
    ItemType boosted = ItemType::UNKNOWN;
    RewardCauseType cause = RewardCauseType::NONE;
};
constexpr BoosterKind BOOSTER_KINDS[] = {
    {ItemType::CREDIT_MULTIPLIER_WHEEL, EventInfoType::CREDIT_MULTIPLIER_WHEEL_MULTIPLY,
     EventInfoType::CREDIT_MULTIPLIER_WHEEL, EventInfoType::UNKNOWN, EventInfoType::FREE_COIN_BOOSTER, ItemType::CREDIT,
     RewardCauseType::REDEEM_FREE_COIN_BOOSTER},
    {ItemType::GEM_BOOSTER, EventInfoType::GEM_BOOSTER_MULTIPLY, EventInfoType::GEM_BOOSTER, EventInfoType::UNKNOWN,
     EventInfoType::FREE_GEM_BOOSTER, ItemType::GEM, RewardCauseType::REDEEM_FREE_GEM_BOOSTER},
    {ItemType::POG_BOOSTER, EventInfoType::POG_BOOSTER_MULTIPLY, EventInfoType::POG_BOOSTER_MIN_MULTIPLIER,
     EventInfoType::POG_BOOSTER_WITHOUT, EventInfoType::POG_BOOSTER_FREE, ItemType::PIGGY_BANK,
     RewardCauseType::REDEEM_FREE_POG_BOOSTER},
    {ItemType::SPIN_BOOST},
    {ItemType::TICKETED_BONUS_BOOSTER},
    {ItemType::VOUCHER_BOOSTER},
    {ItemType::SCRATCHER_DEAL_BOOSTER},
};

// Looks through the same column of the table that it is told to: by the booster's own item, or by
// the item that it boosts. Just the first item of the product counts. The result points into the
// table, so two results can be compared as pointers.
const BoosterKind* FindBoosterKind(const Product& product, ItemType BoosterKind::* by = &BoosterKind::item) {
    if (product.itemList.empty()) return nullptr;
    const auto found = std::ranges::find(BOOSTER_KINDS, product.itemList[0].itemType, by);
    return found == std::end(BOOSTER_KINDS) ? nullptr : found;
}

// Compares whole units of the prices: 19.99 fits 19.49, but not 20.00. For the booster it is the
// original price that counts, not the one that is asked now.
bool Fits(const Product& booster, const Product& target) {
    return std::trunc(target.price) == std::trunc(booster.originalPrice);
}

// Both lists have one entry for each segment in the order of the settings, as the index is what
// the client is told.
struct BoosterWheel {
    std::vector<int64_t> numerators;
    std::vector<double> weights;
};

// A segment that pays twice as much comes a quarter as often. One event counts, as the client shows only one.
template <class Details>
BoosterWheel MakeWheel(const Purchase& purchase, const Details& details) {
    const BoosterKind* const kind = FindBoosterKind(purchase.product);
    // A product that isn't a booster, or has no segments, can't be turned.
    if (!kind || details.setting.empty()) throw Refusal{Error::INVALID_PURCHASE_ERROR};
    // The event that multiplies all goes before the one that takes segments away, and that one
    // before the one that raises the low ones.
    const bool multipliesAll = purchase.FindEvent(kind->all);
    const EventInfo* const without = multipliesAll ? nullptr : purchase.FindEvent(kind->without);
    const bool raises = !multipliesAll && !without && purchase.FindEvent(kind->least);
    const int first = without ? without->constraints.template As<EventDataPogBoosterWithout>()->minMultiplierIndex : 0;

    BoosterWheel wheel;
    for (const auto& segment : details.setting) {
        int64_t numerator = segment.multiplierNumerator;
        // Taken from the numerator before an event changes it, so multiplying or raising doesn't
        // alter the chances. 200 weighs a quarter of what 100 does. Segments that an event takes
        // away stay in the list with weight 0, which keeps the indices of the others.
        wheel.weights.push_back(std::ssize(wheel.weights) < first ? 0 : std::pow(static_cast<double>(numerator), -2));
        // A segment of 300 with an event of 200 becomes 600.
        if (multipliesAll) numerator = Hundredths(numerator, purchase.GetNumerator(kind->all));
        // With a least numerator of 200, a segment of 150 becomes 200 and one of 400 stays.
        if (raises) numerator = std::max(numerator, purchase.GetNumerator(kind->least));
        wheel.numerators.push_back(numerator);
    }
    return wheel;
}

// Kept by the target and not by the booster, so a purchase that had one kind of boost can't get
// another kind.
int64_t& TimesBoosted(Call& call, const Purchase& booster) {
    return call.player.Number("boosters/" + std::to_string(booster.order.targetPurchaseId));
}

int64_t GetBoosted(Call& call, const Purchase& booster, std::string_view field) {
    // Copied, because the purchase that FindPurchase returns is gone after this line. The target
    // must exist, or value() throws.
    const auto items = FindPurchase(call, booster.order.targetPurchaseId).value().items;
    // Looks at the first item alone. A result without that field counts as 0, so there is nothing
    // to add.
    const int64_t* const amount = items.empty() ? nullptr : FindField<int64_t>(items[0].result, field);
    return amount ? *amount : 0;
}

// Refuses a target that doesn't exist, is itself a booster, was boosted before or has another
// price. Purchases that aren't boosters pass at once.
void CheckBooster(Call& call, const Purchase& purchase) {
    if (!FindBoosterKind(purchase.product)) return;
    const auto target = FindPurchase(call, purchase.order.targetPurchaseId);
    if (!target || FindBoosterKind(target->product) || TimesBoosted(call, purchase) > 0 ||
        !Fits(purchase.product, target->product))
        throw Refusal{Error::INVALID_PURCHASE_ERROR};
}

// The amount that the target gave is before, and what comes on top is more. A numerator of 100
// adds nothing.
struct Boost {
    int segment = 0;
    int64_t numerator = 100, before = 0, more = 0;
};

// Counts as the one boost that the purchase can have.
Boost TurnWheel(Call& call, const Purchase& booster, const BoosterWheel& wheel, std::string_view field) {
    ++TimesBoosted(call, booster);
    // The weights needn't add up to one, as the distribution scales them. A weight of 0 isn't
    // drawn.
    const int segment = std::discrete_distribution(wheel.weights.begin(), wheel.weights.end())(call.chance);
    const int64_t numerator = wheel.numerators[segment], before = GetBoosted(call, booster, field);
    // 50,000 at 300 make 150,000, of which 100,000 are new.
    return {segment, numerator, before, Hundredths(before, numerator) - before};
}

// Events with the same id are added once, and the one that is already there stays.
void AddNew(MessageList<EventInfo>& events, const MessageList<EventInfo>& more) {
    for (const EventInfo& event : more)
        if (std::ranges::count(events, event.id, &EventInfo::id) == 0) events.push_back(event);
}

// Serves all kinds of boosters. Which fields the result has is tested when this is compiled, so a
// branch for fields that a type lacks isn't built for it.
template <class Details, class Result>
Result TurnBooster(Call& call, Purchase& purchase, const Details& details) {
    // The wheel was shown right after its target was bought.
    const Purchase target = FindPurchase(call, purchase.order.targetPurchaseId).value();
    // Has to come before the wheel is made, since MakeWheel looks for its events in the purchase.
    AddNew(purchase.events, target.events);
    constexpr bool IS_OF_GEMS = requires(Result result) { result.earnGem; };
    const Boost boost = TurnWheel(call, purchase, MakeWheel(purchase, details), IS_OF_GEMS ? "earnGem" : "earnCredit");
    Result result;
    result.multiplierIndex = boost.segment;
    // Left in the purchase for the rules that multiply other things, such as BoostScratchers,
    // which does nothing while it is 0.
    purchase.boostNumerator = boost.numerator;
    // Some results want the factor itself, such as 2.5, and others its hundredths, 250.
    if constexpr (requires { result.multiplier; }) result.multiplier = static_cast<double>(boost.numerator) / 100;
    if constexpr (requires { result.multiplierNumerator; }) result.multiplierNumerator = boost.numerator;
    if constexpr (IS_OF_GEMS) {
        result.origEarnGem = boost.before;
        // Reports and pays the added part alone. The original amount is given beside it.
        EarnGems(call, result.earnGem = boost.more);
    } else {
        result.origEarnCredit = boost.before;
        Earn(call, result.earnCredit = boost.more);
    }
    return result;
}

// An event that ran when its target was bought was promised with it. One that has begun since is shown on the wheel.
template <class Request, class Response>
void RedeemFreeBooster(Call& call, const Request& request, Response& answer) {
    const BoosterKind* const kind = FindBoosterKind(FindProduct(call, request.productId));
    const auto target = FindPurchase(call, request.targetPurchaseId);
    // A function, so that it runs after the test for a missing kind and just when the target
    // itself wasn't on the event.
    const auto isShown = [&] { return std::ranges::count(GetShownEvents(call), kind->free, &EventInfo::type) > 0; };
    if (!kind || !target || !(target->WasOn(kind->free) || isShown())) throw Refusal{Error::INVALID_PURCHASE_ERROR};
    answer.itemUseResultList =
        GiveProduct(call, {.productId = request.productId, .targetPurchaseId = request.targetPurchaseId}).items;
}

// For callers that don't know the type of the details beforehand. Each item is tried as each of
// the types, and a match makes the wheel. If several match, the last one stays, and if none does,
// the wheel is empty.
template <class... Details>
BoosterWheel MakeWheelOfAny(const Purchase& purchase) {
    BoosterWheel wheel;
    const auto offer = [&](const auto* details) {
        if (details) wheel = MakeWheel(purchase, *details);
    };
    for (const Item& item : purchase.product.itemList) (offer(item.itemDetailInfo.As<Details>()), ...);
    return wheel;
}

// Those whose screens offer boosters with their packs.
constexpr ShopType BOOSTED_SHOPS[] = {ShopType::COIN,
                                      ShopType::GEM,
                                      ShopType::PIGGY_BANK,
                                      ShopType::COIN_WITH_BUILD_DREAM,
                                      ShopType::GEM_WITH_BUILD_DREAM,
                                      ShopType::COIN_WITH_CARD_PACK,
                                      ShopType::GEM_WITH_CARD_PACK,
                                      ShopType::COIN_WITH_HIDDEN_UNIVERSE,
                                      ShopType::GEM_WITH_HIDDEN_UNIVERSE,
                                      ShopType::COIN_WITH_HOG_BOOSTER,
                                      ShopType::GEM_WITH_HOG_BOOSTER};

// The one that is offered with such a pack.
std::optional<Product> FindBoosterOf(const Call& call, const Product& target) {
    // Searched by what is boosted: a coin pack leads to the coin booster. It is null for packs
    // that no kind names.
    const BoosterKind* const kind = FindBoosterKind(target, &BoosterKind::boosted);
    std::optional<Product> booster;
    // Both answers are gathered over all shops, because the pack's own shop may come after the one
    // with the booster.
    bool isBoosted = false;
    for (const Shop& shop : GetShops(call))
        for (const ProductGroup& group : shop.productGroupList) {
            const Product& product = group.productList[0];
            isBoosted |= product.id == target.id && std::ranges::count(BOOSTED_SHOPS, shop.type) > 0;
            // The first booster that fits is kept. The kind must be tested for null, as products
            // that aren't boosters give null too and would match.
            if (!booster && kind && kind == FindBoosterKind(product) && Fits(product, target)) booster = product;
        }
    return isBoosted ? booster : std::nullopt;
}

// The purchase whose free booster the player hasn't taken yet, or 0.
int64_t& WithFreeBooster(Call& call) { return call.player.Number("boosters/promisedWith"); }

// Turns the wheel of who has closed the game before it, and sends what that brings.
void SendLeftBoost(Call& call) {
    // Clears the promise before anything else, so one promise is dealt with once, even if nothing
    // comes of it.
    const int id = static_cast<int>(std::exchange(WithFreeBooster(call), 0));
    const auto target = id == 0 ? std::nullopt : FindPurchase(call, id);
    const auto product = target ? FindBoosterOf(call, target->product) : std::nullopt;
    // Stands for a purchase that was not made. It names its target, which is what TimesBoosted and
    // GetBoosted need.
    const Purchase booster{.order = {.targetPurchaseId = id}, .product = product.value_or(Product())};
    // A boost that was already taken, bought or free, leaves nothing to send.
    if (!product || TimesBoosted(call, booster) > 0) return;
    // Can't be null, since FindBoosterOf returns products of a known kind.
    const BoosterKind& kind = *FindBoosterKind(*product);
    const bool isOfGems = kind.boosted == ItemType::GEM;
    // Three types are enough, as just three kinds name what they boost.
    const BoosterWheel wheel =
        MakeWheelOfAny<ItemDetailInfoCreditMultiplierWheel, ItemDetailInfoGemBooster, ItemDetailInfoPogBooster>(
            booster);
    // The piggy bank pays in coins, so gems are the one exception.
    const Boost boost = TurnWheel(call, booster, wheel, isOfGems ? "earnGem" : "earnCredit");

    const Json& letter = call.catalogue["shop"]["boosterLetter"];
    // The text comes from the catalogue, so its format is checked when it runs. It gets the
    // factor, such as 2.5 for 250.
    const std::string message =
        fmt::format(fmt::runtime(letter["message"].Text()), static_cast<double>(boost.numerator) / 100);
    // The boost is promised in the letter and not paid here, together with the points that the
    // booster itself would bring.
    const Json pay = Json::Object{{isOfGems ? "gems" : "coins", boost.more},
                                  {"points", *FindField<int64_t>(product->itemList[0].itemDetailInfo, "rp")}};
    for (const RewardInfo& each : DescribeRewards(pay))
        SendToInbox(call, each, kind.cause, letter["title"].Text(), message);
}

void PromiseFreeBooster(Call& call, const Purchase& purchase) {
    const BoosterKind* const kind = FindBoosterKind(purchase.product, &BoosterKind::boosted);
    if (!kind || !purchase.WasOn(kind->free) || !FindBoosterOf(call, purchase.product)) return;
    // Just one promise can be noted. An older one is settled first, or the next line would lose
    // it.
    SendLeftBoost(call);
    WithFreeBooster(call) = purchase.id;
}

// No popup of the session before shows the wheel any more.
void SendBoostOfLastSession(Call& call, LoginResponse&) { SendLeftBoost(call); }

// Those with which the player sees a booster: what is on now, and what was promised with his last purchase, if it
// boosts that.
MessageList<EventInfo> GetEventsOfBooster(Call& call, const Product& booster) {
    MessageList<EventInfo> events = GetShownEvents(call);
    // Goes back from the newest purchase, passes over boosters and stops at the first other one,
    // whether it fits or not. If purchase 7 is a booster and 6 a coin pack, 6 is looked at and 5
    // isn't.
    for (int64_t id = call.player.Number("purchases/count"); id > 0; --id) {
        const auto target = FindPurchase(call, static_cast<int>(id));
        if (!target || FindBoosterKind(target->product)) continue;
        if (Fits(booster, target->product)) AddNew(events, target->events);
        break;
    }
    return events;
}

// Builds the wheel for a purchase that isn't made, with the events that the player sees now.
void TellBoosterOdds(Call& call, const ProbsRequest& request, ProbsInfo& odds) {
    const Product booster = FindProduct(call, request.productId);
    const BoosterWheel wheel =
        MakeWheelOfAny<ItemDetailInfoCreditMultiplierWheel, ItemDetailInfoGemBooster, ItemDetailInfoSpinBoost,
                       ItemDetailInfoTicketedBonusBooster, ItemDetailInfoVoucherBooster,
                       ItemDetailInfoScratcherDealBooster>({.order = {.pogBoosterEventId = request.eventId},
                                                            .product = booster,
                                                            .events = GetEventsOfBooster(call, booster)});
    // Turns weights into chances. 200 and 400 weigh 1/40,000 and 1/160,000, which gives 0.8 and
    // 0.2.
    const double sum = std::accumulate(wheel.weights.begin(), wheel.weights.end(), 0.0);
    // Segments with the same numerator, as an event can make them, are shown as one with their
    // chances added. The highest comes first.
    std::map<int64_t, double, std::greater<>> chances;
    for (size_t i = 0; i < wheel.weights.size(); ++i) chances[wheel.numerators[i]] += wheel.weights[i] / sum;
    for (const auto& [numerator, chance] : chances)
        odds.probList.push_back({.value = fmt::format("x{}", static_cast<double>(numerator) / 100), .prob = chance});
}

// The amounts and their chances are two lists with the same order. The chances must be at least as
// many, or at() throws.
void TellWheelOdds(Call& call, const Json& coins, const Json& chances, std::string_view kind, EventInfoType event,
                   ProbsInfo& odds) {
    const int64_t numerator = GetEventNumerator(call, event);
    std::map<int64_t, double, std::greater<>> byCoins;
    for (size_t i = 0; i < coins.Items().size(); ++i) {
        // An amount of 0 marks the jackpot. It is listed at once and so stands before all amounts.
        if (Whole(coins.Items()[i]) == 0) {
            odds.probList.push_back({.value = "JACKPOT", .prob = chances.Items().at(i).Number()});
            continue;
        }
        // The event, the tier and the level are applied in this order. Amounts that become equal
        // share one line with the sum of their chances.
        byCoins[WithLevel(call, WithTier(call, Hundredths(Whole(coins.Items()[i]), numerator)), kind)] +=
            chances.Items().at(i).Number();
    }
    for (const auto& [amount, chance] : byCoins)
        odds.probList.push_back({.value = Engine::FormatValue(amount, "N0"), .prob = chance});
}

// Answers for the wheels by their type, and takes any other request for one about a booster.
void TellOdds(Call& call, const ProbsRequest& request, ProbsResponse& answer) {
    const Json& values = call.catalogue.GetAnswer("LoginResponse")["values"];
    ProbsInfo& odds = Made(answer.probsInfo);
    if (request.probType == ProbType::PURCHASED_DAILY_SPIN_WHEEL) {
        // Despite its key in the catalogue, this wheel grows with the level as "wheel". The
        // level's "dailySpin" belongs to the daily bonus below.
        const Json& wheel = values["dailySpin"];
        TellWheelOdds(call, wheel["purchasedWheelBaseCreditList"], wheel["purchasedWheelBaseCreditProbability"],
                      "wheel", EventInfoType::DAILY_WHEEL_MULTIPLY, odds);
    } else if (request.probType == ProbType::DAILY_BONUS_WHEEL || request.probType == ProbType::DAILY_MEGA_WHEEL) {
        const bool isMega = request.probType == ProbType::DAILY_MEGA_WHEEL;
        const Json& wheel = values[isMega ? "dailyMegaWheel" : "dailyBonus"];
        TellWheelOdds(call, wheel["wheelBaseCreditList"], wheel["wheelBaseCreditProbability"],
                      isMega ? "wheel" : "dailySpin",
                      isMega ? EventInfoType::DAILY_WHEEL_MULTIPLY : EventInfoType::DAILY_WHEEL_MULTIPLY_FREEBIE, odds);
    } else {
        TellBoosterOdds(call, request, odds);
    }
}

// The check comes before the purchase is made, and the promise of a free booster after it.
const PurchaseRule BOOSTER_RULE{CheckBooster, PromiseFreeBooster};

// Each item is paired with the types of its details and its result. The result type decides in
// TurnBooster whether gems or coins are paid.
const ItemKinds BOOSTER_ITEMS{
    {ItemType::CREDIT_MULTIPLIER_WHEEL,
     TurnBooster<ItemDetailInfoCreditMultiplierWheel, ItemResultCreditMultiplierWheel>},
    {ItemType::GEM_BOOSTER, TurnBooster<ItemDetailInfoGemBooster, ItemResultGemBooster>},
    {ItemType::POG_BOOSTER, TurnBooster<ItemDetailInfoPogBooster, ItemResultPogBooster>},
    {ItemType::SPIN_BOOST, TurnBooster<ItemDetailInfoSpinBoost, ItemResultSpinBoost>},
    {ItemType::TICKETED_BONUS_BOOSTER, TurnBooster<ItemDetailInfoTicketedBonusBooster, ItemResultTicketedBonusBooster>},
    {ItemType::VOUCHER_BOOSTER, TurnBooster<ItemDetailInfoVoucherBooster, ItemResultVoucherBooster>},
    {ItemType::SCRATCHER_DEAL_BOOSTER, TurnBooster<ItemDetailInfoScratcherDealBooster, ItemResultScratcherDealBooster>},
};

const Feature BOOSTERS{
    {"/v0/purchase/redeem_free_coin_booster",
     RedeemFreeBooster<PurchaseRedeemFreeCoinBoosterRequest, PurchaseRedeemFreeCoinBoosterResponse>},
    {"/v0/purchase/redeem_free_gem_booster",
     RedeemFreeBooster<PurchaseRedeemFreeGemBoosterRequest, PurchaseRedeemFreeGemBoosterResponse>},
    {"/v0/purchase/redeem_free_pog_booster",
     RedeemFreeBooster<PurchaseRedeemFreePogBoosterRequest, PurchaseRedeemFreePogBoosterResponse>},
    {"/v0/main/probs", TellOdds},
    {SendBoostOfLastSession},
};

}

}
