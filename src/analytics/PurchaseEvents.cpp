/*
 * Reports purchases as "client_purchase" and passes them on to third-party analytics. SendPurchase
 * takes the first used item of "/purchaseResponse" and looks up its type in REPORTED_PURCHASES;
 * AppendPurchase writes the shared columns, and the function found in the table adds those of the
 * type. SendEarlyAccessPurchase has a fixed type and so needs no item. Both hand over to
 * TrackPurchase, each with its own rule for a free trial. They read the response from the state,
 * so it must be stored there before either is called.
 */
#include <map>

#include "analytics/ShopEvents.h"
#include "analytics/ThirdPartyAnalyticsManager.h"
#include "state/Lists.h"
#include "state/rules/LevelUtils.h"
#include "state/rules/NumberUtils.h"
#include "state/rules/TierUtils.h"
#include "wire/enums/Shop.h"

namespace Korvane::BiEventUtils {

using BlackboardQueryUtils::ItemAt;
using ClientModels::ItemType;

namespace {

// The columns of a purchase that depend on its first item.
using ItemColumns = Columns (*)(ColumnSource item, ColumnSource product);

Columns NoColumns(ColumnSource, ColumnSource) { return {}; }
Columns CoinColumns(ColumnSource item, ColumnSource) { return {{"purchased_coin", item.Long("earnCredit")}}; }
Columns GemColumns(ColumnSource item, ColumnSource) { return {{"purchased_gem", item.Long("earnGem")}}; }
Columns CoinBoosterColumns(ColumnSource item, ColumnSource) {
    // The total adds origEarnCredit to what was bought: an earnCredit of 300 and an origEarnCredit
    // of 100 give a purchased_coin of 300 and a total_coin of 400.
    return {{"purchased_coin", item.Long("earnCredit")},
            {"total_coin", item.Long("earnCredit") + item.Long("origEarnCredit")},
            {"multiplier", item.Double("multiplier")}};
}
Columns BonusBoosterColumns(ColumnSource item, ColumnSource product) {
    const Columns dict = CoinBoosterColumns(item, product);
    // Replaces the multiplier that CoinBoosterColumns has read from "multiplier", because here it
    // is worked out from multiplierNumerator.
    dict["multiplier"] = NumberUtils::GetMultiplierFromNumerator(item.Long("multiplierNumerator"));
    return dict;
}
Columns GemBoosterColumns(ColumnSource item, ColumnSource) {
    return {{"purchased_gem", item.Long("earnGem")},
            {"total_gem", item.Long("earnGem") + item.Long("origEarnGem")},
            {"multiplier", item.Double("multiplier")}};
}
Columns DailyBoostColumns(ColumnSource, ColumnSource) {
    // These come from the state and not from the item, so they tell what "/dailyBoost" holds at
    // the moment of the report.
    return {{"coin_per_day", STATE.Long("/dailyBoost/credit")},
            {"gem_per_day", STATE.Long("/dailyBoost/gem")},
            {"total_day_count", STATE.Int("/dailyBoost/totalCount")}};
}
Columns WheelColumns(ColumnSource item, ColumnSource) {
    // The total leaves out the spins just added: a totalSpinCount of 12 with an addedSpinCount of
    // 5 gives 7.
    return {{"added_wheel_count", item.Int("addedSpinCount")},
            {"total_wheel_count", item.Int("totalSpinCount") - item.Int("addedSpinCount")}};
}
Columns PotColumns(ColumnSource item, ColumnSource product) {
    // The maximum is read from the product's first item, not from the used item in the response.
    // It is then scaled by the player's tier, and that result by the "pog" level multiplier.
    const int64_t most = ColumnSource(ItemAt(product.Children("itemList"), 0)).Long("maxCredit");
    const Columns dict{{"purchased_coin", item.Long("earnCredit")},
                       {"max_coin", LevelUtils::GetLevelMultiplierNumeratorValue(
                                        TierUtils::GetTierFractionCoin(most, TierUtils::GetMeTier()), "pog")}};
    // A multiplier that is missing or no more than 1 changes nothing, so its column is left out.
    if (item.Double("multiplier") > 1) dict["event_multiplier"] = item.Double("multiplier");
    return dict;
}

// Only the types listed here send "client_purchase"; SendPurchase still passes the others to
// TrackPurchase. NoColumns marks a type that is reported but has nothing of its own to add.
const std::map<ItemType, ItemColumns> REPORTED_PURCHASES = {
    {ItemType::CREDIT, CoinColumns},
    {ItemType::DAILY_BOOST, DailyBoostColumns},
    {ItemType::CREDIT_POT_OF_GOLD, CoinColumns},
    {ItemType::CREDIT_MULTIPLIER_WHEEL, CoinBoosterColumns},
    {ItemType::DAILY_BONUS_WHEEL, WheelColumns},
    {ItemType::PIGGY_BANK, PotColumns},
    {ItemType::EARLY_ACCESS, NoColumns},
    {ItemType::CREDIT_WHEEL, CoinColumns},
    {ItemType::TICKETED_BONUS_TICKET, NoColumns},
    {ItemType::DAILY_MEGA_WHEEL, NoColumns},
    {ItemType::POG_BOOSTER, CoinBoosterColumns},
    {ItemType::GEM, GemColumns},
    {ItemType::GEM_BOOSTER, GemBoosterColumns},
    {ItemType::EPIC_PASS, NoColumns},
    {ItemType::SPIN_BOOST, CoinBoosterColumns},
    {ItemType::TICKETED_BONUS_BOOSTER, BonusBoosterColumns},
    {ItemType::VOUCHER_BOOSTER, BonusBoosterColumns},
};

// Events from an id on are made for one player.
bool IsPersonalEvent(const char* idPath) {
    constexpr const char* FIRST = "/values/misc/PERSONAL_PASSIVE_EVENT_ID_OFFSET";
    // Both values must exist. If both were missing they would read as 0, and 0 >= 0 would make the
    // event personal.
    return STATE.Has(idPath) && STATE.Has(FIRST) && STATE.Int(idPath) >= STATE.Int(FIRST);
}

void AppendPurchase(Columns& dict, ItemType type, ColumnSource agent) {
    // SPIN_BOOST has a name of its own here; the shared table would call it "spin_boost", as
    // product events do.
    dict["type"] = type == ItemType::SPIN_BOOST ? "spin_deal_booster" : GetStringFromItemType(type);
    // An epic pass gets only its type from here, with no product, price or message columns.
    if (type == ItemType::EPIC_PASS) return;
    const bool isPot = type == ItemType::PIGGY_BANK;
    // The ids of the multiplier and sale events matter only for PIGGY_BANK; for other types both
    // flags are false.
    AppendCommonPurchaseEventData(dict, STATE.Child("/purchaseResponse").Get(), agent.Child("product").Get(),
                                  GetIAMData(agent.Get()), isPot && IsPersonalEvent("/BI_POG_MULTIPLIER_EVENT_ID"),
                                  isPot && IsPersonalEvent("/BI_POG_SALE_EVENT_ID"));
}

void TrackPurchase(ColumnSource product, bool isPaid) {
    ThirdPartyAnalyticsManager::SendPurchaseEvent(product.Get(), STATE.Child("/purchaseResponse").Get());
    // The purchase event above is sent in either case. Only "first_purchase" needs a paid purchase
    // and a purchaseCount of exactly 1.
    if (isPaid && STATE.Int("/purchaseResponse/purchaseCount") == 1)
        ThirdPartyAnalyticsManager::SendEvent("first_purchase");
}

}

void SendPurchase(const ColumnSource& agent, bool isEvent) {
    const ColumnSource product = agent.Child("product");
    const ColumnSource item = ItemAt(STATE.Children("/purchaseResponse/itemUseResultList"), 0);
    const auto type = item.Enum<ItemType>("itemType");
    if (const auto found = REPORTED_PURCHASES.find(type); found != REPORTED_PURCHASES.end()) {
        Columns dict;
        const double multiplier = NumberUtils::GetMultiplierFromNumerator(item.Long("eventMultiplierNumerator"));
        // Only coins and gems take the event's multiplier from the used item's numerator.
        // PotColumns sets the same column for PIGGY_BANK from another variable.
        if ((type == ItemType::CREDIT || type == ItemType::GEM) && multiplier > 1)
            dict["event_multiplier"] = multiplier;
        AppendPurchase(dict, type, agent);
        Append(dict, found->second(item, product));
        dict["shop_event_flag"] = isEvent;
        // The daily boost's own report goes out before the purchase.
        if (type == ItemType::DAILY_BOOST) SendDailyBoost(true);
        // A _levelMultiplierType set on the agent goes before the one found from the product's
        // first item.
        SendWithLevelMultiplier("client_purchase", dict,
                                agent.Has("_levelMultiplierType") ? agent.TextOrEmpty("_levelMultiplierType")
                                                                  : GetLevelMultiplierFromItemType(product.Get()));
    }
    // Reached for unlisted types too. Each purchase counts as paid except early access with a free
    // trial, which is tracked but can't be a first purchase.
    TrackPurchase(product, type != ItemType::EARLY_ACCESS || !product.Flag("offerFreeTrial"));
}

void SendEarlyAccessPurchase(const ColumnSource& agent) {
    Columns dict;
    AppendPurchase(dict, ItemType::EARLY_ACCESS, agent);
    SendWithLevelMultiplier("client_purchase", dict, "earlyAccess");
    // A free trial isn't tracked at all here, while SendPurchase tracks it and only holds back
    // "first_purchase".
    if (!agent.Flag("product/offerFreeTrial")) TrackPurchase(agent.Child("product"), true);
}

}
