/*
 * Finds shops and products in the player's state and works out what to show with them: coins, sale
 * percents, and whether a bonus or a deal is on. A request by type goes through GetShopBB, which
 * settles the variants, and ends in GetShopLogic, which picks one entry of the shop list by its
 * opening times. Product searches then walk the groups of that shop. Lookups give null when
 * nothing fits, so callers have to check. The piggy bank product is the one thing written here,
 * and it is replaced as a whole.
 */
#include "state/shop/Shops.h"

#include <cmath>

#include "blackboard/MainBlackboard.h"
#include "copiers/ClientAPI2Blackboard.h"
#include "state/PassiveEventManager.h"
#include "state/rules/AccountUtils.h"
#include "state/rules/LevelUtils.h"
#include "state/rules/NumberUtils.h"
#include "state/rules/TierUtils.h"
#include "state/rules/TimeUtils.h"
#include "wire/enums/Event.h"
#include "wire/enums/Lobby.h"
#include "wire/messages/Shop.h"

namespace Korvane::BlackboardQueryUtils {

using ClientModels::EventInfoType;
using ClientModels::ItemType;
using ClientModels::ShopType;

namespace {

// The shops that sell something for a meta-game too. Those with an event take the place of the plain shop while it is
// on, the first one that is.
struct Variant {
    ShopType coin, gem;
    EventInfoType event = EventInfoType::UNKNOWN;
};
constexpr Variant VARIANTS[] = {
    {ShopType::COIN_WITH_META_GAME, ShopType::GEM_WITH_META_GAME, EventInfoType::COLLECTING_GAME},
    {ShopType::COIN_WITH_BOSS_RAIDERS, ShopType::GEM_WITH_BOSS_RAIDERS, EventInfoType::BOSS_RAIDERS},
    {ShopType::COIN_WITH_CLUB_ARENA, ShopType::GEM_WITH_CLUB_ARENA, EventInfoType::CLUB_ARENA},
    {ShopType::COIN_WITH_HIDDEN_UNIVERSE, ShopType::GEM_WITH_HIDDEN_UNIVERSE},
    {ShopType::COIN_WITH_BUILD_DREAM, ShopType::GEM_WITH_BUILD_DREAM},
    {ShopType::COIN_WITH_HOG_BOOSTER, ShopType::GEM_WITH_HOG_BOOSTER},
};

// A type that isn't in this table never shows percents, so a new shop needs a row here as well as
// its switch.
constexpr std::pair<ShopType, const char*> PERCENT_SWITCHES[] = {
    {ShopType::COIN, "/values/misc/ENABLE_SHOW_PERCENTAGE_COIN_SHOP"},
    {ShopType::PIGGY_BANK, "/values/misc/ENABLE_SHOW_PERCENTAGE_POG"},
    {ShopType::DAILY_BONUS, "/values/misc/ENABLE_SHOW_PERCENTAGE_WHEEL"},
    {ShopType::GEM, "/values/misc/ENABLE_SHOW_PERCENTAGE_GEM_SHOP"},
    {ShopType::GEM_BAB_PROMOTION, "/values/misc/ENABLE_SHOW_PERCENTAGE_GEM_BAB_PROMOTION_SHOP"},
    {ShopType::GEM_JACKPOT, "/values/misc/ENABLE_SHOW_PERCENTAGE_GEM_JACKPOT"},
};

// Expects COIN or GEM: whatever isn't COIN is looked up as a gem shop.
Blackboard* GetPlainShop(ShopType type) {
    for (const Variant& variant : VARIANTS)
        if (PassiveEventManager::GetActiveEventInfo(variant.event)) {
            // The first event that is on decides. If its variant isn't in the list, the plain shop
            // steps in, and later rows are not tried.
            Blackboard* const shop = GetShopLogic(type == ShopType::COIN ? variant.coin : variant.gem);
            return shop ? shop : GetShopLogic(type);
        }
    return GetShopLogic(type);
}

// The first product of the first group stands for the whole shop where one multiplier or percent
// is shown for it.
Blackboard* GetFirstProduct(Blackboard* shop) {
    return ItemAt(GetProductList(ItemAt(GetShopProductGroups(shop), 0)), 0);
}

}

// A shop that is open for a time beats the default one, whose times are not looked at. Of several
// open ones the soonest to end wins: with ends at 300 and 500, the first is taken at 200, and from
// 300 on the second, since the end itself no longer counts as open.
Blackboard* GetShopLogic(ShopType targetShopType) {
    const int64_t now = TimeUtils::GetTimeStamp();
    const auto getEnd = [](Blackboard* shop) { return ReadValue<int64_t>(shop, "endTimestamp"); };
    Blackboard *standard = nullptr, *timed = nullptr;
    for (Blackboard* const shop : StateValue<BlackboardList>{"/shopList"}()) {
        if (ReadValue(shop, "type", ShopType::UNKNOWN) != targetShopType) continue;
        if (ReadValue<bool>(shop, "isDefault")) standard = shop;
        else if (ReadValue<int64_t>(shop, "startTimestamp") <= now && now < getEnd(shop) &&
                 (!timed || getEnd(shop) < getEnd(timed)))
            timed = shop;
    }
    return timed ? timed : standard;
}

// COIN and GEM may turn into a variant. Another type is looked up as it is, and if a variant is
// missing, its plain type is asked for instead, which may in turn give the variant of an event
// that is on.
Blackboard* GetShopBB(ShopType targetShopType) {
    if (targetShopType == ShopType::COIN || targetShopType == ShopType::GEM) return GetPlainShop(targetShopType);
    Blackboard* const shop = GetShopLogic(targetShopType);
    if (!shop)
        for (const Variant& variant : VARIANTS) {
            if (variant.coin == targetShopType) return GetPlainShop(ShopType::COIN);
            if (variant.gem == targetShopType) return GetPlainShop(ShopType::GEM);
        }
    return shop;
}

// Compares whole units of the original price, not of the reduced one: 4.99 matches 4.50 but not
// 5.00. The shop is handed out before the search, and may itself be null.
Blackboard* GetPriceMatchProduct(double targetPrice, ShopType shopType, ItemType itemType, Blackboard** outShopBB) {
    Blackboard* const shop = GetShopBB(shopType);
    if (outShopBB) *outShopBB = shop;
    for (Blackboard* const group : GetShopProductGroups(shop))
        for (Blackboard* const product : GetProductList(group))
            if (std::trunc(ReadValue<double>(product, "originalPrice")) == std::trunc(targetPrice) &&
                GetItemFromProduct(product, itemType))
                return product;
    return nullptr;
}

// UNKNOWN tries the named types one after the other and returns the first hit. It has to be
// skipped in that loop, or the method would call itself without end.
Blackboard* GetProductFromID(int targetProductID, ShopType type) {
    if (type != ShopType::UNKNOWN) return FindInLists(GetShopProductGroups(type), "productList", "id", targetProductID);
    for (const auto& [_, value] : ClientModels::EnumNames(ShopType()))
        if (const auto each = static_cast<ShopType>(value); each != ShopType::UNKNOWN)
            if (Blackboard* const product = GetProductFromID(targetProductID, each)) return product;
    return nullptr;
}

// Builds on the credit item of the product: its base credit goes through the player's tier, then
// his level, which gives baseCoin. The item's additional multiplier then gives the total, and both
// totals get that same sum.
PredictCoin GetCoinProductPredictCoin(Blackboard* productBB) {
    Blackboard* const item = GetItemFromProduct(productBB, ItemType::CREDIT);
    const auto credit = ReadValue<int64_t>(item, "baseCredit");
    const int64_t coins = LevelUtils::GetLevelMultiplierNumeratorValue(
        TierUtils::GetTierFractionCoin(credit, TierUtils::GetMeTier()), "coin");
    const int64_t total = NumberUtils::GetAdditionalMultiplierNumeratorValue(
        coins, ReadValue<int64_t>(item, "additionalCreditMultiplierNumerator"));
    return {.baseCoin = coins, .totalItemCoins = total, .totalEventCoins = total};
}

double GetFirstProductEventMultiplier(Blackboard* targetShopBB) {
    return NumberUtils::GetMultiplierFromNumerator(
        ReadValue<int64_t>(GetFirstProduct(targetShopBB), "eventMultiplierNumerator"));
}

int GetFirstProductSalePercent(Blackboard* targetShopBB) {
    return GetProductSalePercent(GetFirstProduct(targetShopBB));
}

// A price of 7.50 against an original 10 gives 25. The result is rounded to the nearest whole
// number, so a very small reduction can still give 0. Equal prices give 0 without dividing, which
// covers two prices of zero.
int GetProductSalePercent(Blackboard* productBB) {
    const auto price = ReadValue<double>(productBB, "price"), original = ReadValue<double>(productBB, "originalPrice");
    return price < original ? static_cast<int>(std::lrint((1 - price / original) * 100)) : 0;
}

bool IsShopEventPercentText(ShopType targetShopType) {
    for (const auto& [type, path] : PERCENT_SWITCHES)
        if (type == targetShopType) return StateValue<bool>{path}();
    return false;
}

// The old child goes first, so that the new product doesn't share its name with the former one.
void UpdatePiggyBankProduct(const ClientModels::Product& newProduct) {
    Blackboard* const main = MainBlackboard::Get();
    BlackboardUtils::DestroyBlackboard(main, "piggyBankProduct");
    ClientAPI2Blackboard::SerializeChild(main, "piggyBankProduct", newProduct);
}

int64_t GetNextShopVipBonusTimestamp() {
    return StateValue<int64_t>{"/me/vipDailybonusTimestamp"}() + StateValue<int64_t>{"/vipDailyBonusCooltime"}();
}

// The moment itself counts: with a stored time of 1000 and a cooltime of 500, the bonus is ready
// from 1500 on.
bool IsReadyShopVipBonus() {
    return !AccountUtils::HasAccount() || TimeUtils::GetTimeStamp() >= GetNextShopVipBonusTimestamp();
}

// Being ready isn't enough to collect, because without an account IsReadyShopVipBonus says yes
// too.
bool MayCollectShopVipBonus() { return AccountUtils::HasAccount() && IsReadyShopVipBonus(); }

// Here the start is excluded and the end included, the other way round than in GetShopLogic. The
// player's tier plays no part; IsVipDealTierLock answers for that.
Blackboard* GetActiveVipDealInfo() {
    Blackboard* const deal = StateValue<Ref<Blackboard>>{"/vipDealInfo"}();
    const int64_t now = TimeUtils::GetTimeStamp();
    const bool isActive = IsVipDealEnabled() && ReadValue<int64_t>(deal, "startTimestamp") < now &&
                          now <= ReadValue<int64_t>(deal, "endTimestamp");
    return isActive ? deal : nullptr;
}

// A player who is exactly at the minimum tier is not locked out.
bool IsVipDealTierLock() { return TierUtils::GetMeTier() < StateValue<int>{"/values/tier/VIP_DEAL_MIN_TIER"}(); }

}
