/*
 * Turns a bought item into coins or gems, credits the wallet and returns the same sum in the
 * result. PACKS picks the method by the type of the item. Factors are in hundredths, so 100 leaves
 * an amount as it is and 250 makes it two and a half times as large. GetCoinEvent and GetGemEvent
 * find the factor of the event from the ids in the order.
 */
#include "local/features/Levels.h"
#include "local/features/Wallet.h"
#include "local/features/shop/Purchases.h"
#include "wire/enums/Event.h"

// Packs of coins and gems. They grow with the player's tier, coins with his level too, and with the event of their
// shop.
namespace Korvane::Local {

namespace {

int64_t GetCoinEvent(const Purchase& purchase) {
    const PurchaseCreateProgressRequest& order = purchase.order;
    // The ids tell which shop's event the order names. The first above 0 decides, so the factors
    // of two events aren't multiplied together.
    if (order.coinShopMultiplyEventId > 0) return purchase.GetNumerator(EventInfoType::COIN_SHOP_EVENT_MULTIPLY);
    if (order.tierUpShopMultiplyEventId > 0) return purchase.GetNumerator(EventInfoType::TIER_UP_SHOP_EVENT_MULTIPLY);
    if (order.voucherShopMultiplyEventId > 0) return purchase.GetNumerator(EventInfoType::VOUCHER_SHOP_EVENT_MULTIPLY);
    // Without an event id the product's own factor counts. The floor of 100 keeps a factor left at
    // 0 from wiping out the coins.
    return std::max<int64_t>(purchase.product.eventMultiplierNumerator, 100);
}

int64_t GetGemEvent(const Purchase& purchase) {
    using enum EventInfoType;
    const PurchaseCreateProgressRequest& order = purchase.order;
    if (order.gemShopMultiplyEventId > 0) return purchase.GetNumerator(GEM_SHOP_EVENT_MULTIPLY);
    if (order.gemBabShopMultiplyEventId > 0) return purchase.GetNumerator(GEM_BAB_SHOP_EVENT_MULTIPLY);
    // Two types of event share this id. The discount type is taken when the purchase has no event
    // of the other.
    if (order.gemBabPromotionShopMultiplyEventId > 0)
        return purchase.GetNumerator(purchase.FindEvent(GEM_BAB_PROMOTION_SHOP_EVENT_MULTIPLY)
                                         ? GEM_BAB_PROMOTION_SHOP_EVENT_MULTIPLY
                                         : GEM_BAB_PROMOTION_SHOP_DISCOUNT_EVENT_MULTIPLY);
    return std::max<int64_t>(purchase.product.eventMultiplierNumerator, 100);
}

ItemResultCredit SellCoins(Call& call, Purchase& purchase, const ItemDetailInfoCredit& pack) {
    // An additional 20 makes a factor of 120. With an event of 200, 1000 coins after level and
    // tier become 1200 and then 2400.
    const int64_t extra = 100 + pack.additionalCreditMultiplierNumerator, event = GetCoinEvent(purchase);
    // The packs of a VIP deal have grown already.
    const int64_t grown =
        purchase.order.vipDealUuid.empty() ? WithLevel(call, pack.baseCredit, "coin") : pack.baseCredit;
    // The tier still applies to a VIP deal, which skips the level alone.
    const int64_t coins = Hundredths(Hundredths(WithTier(call, grown), extra), event);
    Earn(call, coins);
    // The original amount is the base with the pack's own extra, before level, tier and event.
    return {.earnCredit = coins,
            .origEarnCredit = Hundredths(pack.baseCredit, extra),
            .eventMultiplierNumerator = event,
            .applyTierMultiplier = true};
}

ItemResultGem SellGems(Call& call, Purchase& purchase, const ItemDetailInfoGem& pack) {
    // Gems grow with tier and event, but not with the level.
    const int64_t event = GetGemEvent(purchase), gems = Hundredths(WithTier(call, pack.gem), event);
    EarnGems(call, gems);
    return {.earnGem = gems, .eventMultiplierNumerator = event};
}

ItemResultCreditPotOfGold SellFullPot(Call& call, Purchase& purchase, const ItemDetailInfoCreditPotOfGold& pot) {
    const int64_t coins = Hundredths(WithLevel(call, WithTier(call, pot.baseCredit), "pog"), GetCoinEvent(purchase));
    Earn(call, coins);
    return {.earnCredit = coins};
}

ItemResultCreditWheel SellCoinWheel(Call& call, Purchase&, const ItemDetailInfoCreditWheel& wheel) {
    std::vector<double> weights;
    for (const auto& segment : wheel.setting) weights.push_back(segment.weight);
    // An empty distribution would still give index 0, which lies past the end of an empty setting,
    // so this has to come before the draw.
    if (weights.empty()) throw Refusal{Error::INVALID_PURCHASE_ERROR};
    // The weights needn't add up to 1. With 1 and 3, the second segment comes up three times in
    // four.
    const int index = std::discrete_distribution(weights.begin(), weights.end())(call.chance);
    // Tier and level apply to the drawn segment, while its plain amount goes into origEarnCredit.
    // The order's event isn't used here.
    const int64_t coins = WithLevel(call, WithTier(call, wheel.setting[index].credit), "coin");
    Earn(call, coins);
    return {.index = index, .earnCredit = coins, .origEarnCredit = wheel.setting[index].credit};
}

const ItemKinds PACKS{{ItemType::CREDIT, SellCoins},
                      {ItemType::GEM, SellGems},
                      {ItemType::CREDIT_POT_OF_GOLD, SellFullPot},
                      {ItemType::CREDIT_WHEEL, SellCoinWheel}};

}

}
