/*
 * Describes shop products and reports what happens to them: clicks, acquired items, and
 * transactions in money or gems. A product's first item decides its reported type and, unless the
 * caller names one, its level multiplier; both come from ITEM_NAMES through GetItemName. The
 * senders gather the product's columns with AppendCommonProductEventData and end in
 * SendForProduct, which settles the multiplier and sends. GetIAMData and
 * AppendCommonPurchaseEventData send nothing themselves, but prepare the columns of a purchase
 * report.
 */
#include <cmath>
#include <map>

#include "analytics/BiEventUtils.h"
#include "analytics/ThirdPartyAnalyticsManager.h"
#include "state/Lists.h"
#include "wire/enums/Inbox.h"
#include "wire/enums/Shop.h"

namespace Korvane::BiEventUtils {

using namespace ClientModels;
using BlackboardQueryUtils::ReadValue;

namespace {

struct ItemName {
    const char* name;
    // Holds for the types in the table that name no multiplier of their own.
    const char* levelMultiplier = "coin";
};
const std::map<ItemType, ItemName> ITEM_NAMES = {
    {ItemType::CREDIT, {"coin"}},
    {ItemType::DAILY_BOOST, {"daily_boost", "dailyBoost"}},
    {ItemType::TIER_BOOST, {"tier_boost"}},
    {ItemType::CREDIT_POT_OF_GOLD, {"coin_pot_of_gold", "pog"}},
    {ItemType::CREDIT_MULTIPLIER_WHEEL, {"coin_booster"}},
    {ItemType::DAILY_BONUS_WHEEL, {"wheel", "wheel"}},
    {ItemType::PIGGY_BANK, {"pot_of_gold", "pog"}},
    {ItemType::EARLY_ACCESS, {"early_access", "earlyAccess"}},
    {ItemType::CREDIT_WHEEL, {"coin_wheel"}},
    {ItemType::TICKETED_BONUS_TICKET, {"buy_bonus", "ticketedBonus"}},
    {ItemType::DAILY_MEGA_WHEEL, {"mega_wheel", "wheel"}},
    {ItemType::POG_BOOSTER, {"pot_of_gold_booster", "pog"}},
    {ItemType::GEM, {"gem"}},
    {ItemType::GEM_BOOSTER, {"gem_booster"}},
    {ItemType::EPIC_PASS, {"epic_pass"}},
    {ItemType::SPIN_BOOST, {"spin_boost", "spinDeal"}},
    {ItemType::HIDDEN_UNIVERSE_FINDER, {"finder"}},
    {ItemType::TICKETED_BONUS_BOOSTER, {"ticketed_bonus_booster", "ticketedBonus"}},
    {ItemType::EPIC_PASS_V2, {"epic_pass_v2"}},
    {ItemType::HIDDEN_UNIVERSE_BOOSTER, {"hog_booster"}},
    {ItemType::MISSION_DEAL_GAME, {"TODO:Mission Deal Game"}},
    {ItemType::TICKETED_BONUS_TICKET_FOR_INBOX, {"ticketed_bonus_ticket_for_inbox", "ticketedBonus"}},
    {ItemType::VOUCHER_BOOSTER, {"voucher_booster"}},
    {ItemType::SCRATCHER_DEAL_BOOSTER, {"scratcher_deal_booster"}},
};
const ItemName& GetItemName(ItemType type) {
    // Static, because the function returns a reference to it. It takes the default multiplier, so
    // a type outside the table is called "UNKNOWN" but still counts as "coin".
    static constexpr ItemName UNNAMED{"UNKNOWN"};
    const auto found = ITEM_NAMES.find(type);
    return found == ITEM_NAMES.end() ? UNNAMED : found->second;
}

// One item stands for the whole product, and further items don't affect the report. The result may
// be null, which both callers check.
Blackboard* GetFirstItem(Blackboard* product) {
    return BlackboardQueryUtils::ItemAt(ReadValue<BlackboardList>(product, "itemList"), 0);
}

void SendForProduct(const std::string& eventName, const Columns& dict, Blackboard* product, const std::string& type) {
    // A type given by the caller goes before the one found from the product's first item.
    SendWithLevelMultiplier(eventName, dict, type.empty() ? GetLevelMultiplierFromItemType(product) : type);
}

void SendItemEvent(const std::string& eventName, Blackboard* product, const std::string& contextId, bool shopEventFlag,
                   const std::string& levelMultiplierType) {
    Columns dict{{"context_id", contextId}, {"shop_event_flag", shopEventFlag}};
    AppendCommonProductEventData(dict, product);
    SendForProduct(eventName, dict, product, levelMultiplierType);
}

}

IAMData GetIAMData(Blackboard* agent) {
    const ColumnSource from(agent);
    // Both variables must be there. With only one of them the default data is returned, as if no
    // message had led here.
    if (!from.Has("iamId") || !from.Has("triggerType")) return {};
    // The last field is true when the trigger's type is UNKNOWN, and also when triggerType holds
    // something other than this enumeration, because Enum falls back to UNKNOWN.
    return {from.Int("iamId"), from.TextOrEmpty("triggerType"),
            from.Enum<InAppMessageTriggerType>("triggerType") == InAppMessageTriggerType::UNKNOWN};
}

// The small addition makes up for binary fractions: 19.99 * 100 comes out just below 1999, and
// floor alone would give 1998. With it the product is about 1999.001, which gives 1999. Real
// fractions of a cent are still cut off, so 4.995 gives 499.
int GetCents(double price) { return static_cast<int>(std::floor((price + 0.00001) * 100)); }

std::string GetStringFromItemType(ItemType type) { return GetItemName(type).name; }

// Empty when the product has no first item or that item has no itemType. This differs from an
// itemType missing from the table, which gives "coin".
std::string GetLevelMultiplierFromItemType(Blackboard* product) {
    Blackboard* const item = GetFirstItem(product);
    return item && item->GetVariable("itemType") ? GetItemName(ReadValue<ItemType>(item, "itemType")).levelMultiplier
                                                 : "";
}

void AppendCommonProductEventData(Columns& dict, Blackboard* product) {
    if (!product) return;
    Blackboard* const item = GetFirstItem(product);
    // Without items the product's own itemType is taken as text. An item that lacks an itemType is
    // sent as "UNKNOWN", while a product with neither gets no type column.
    const std::string type = item ? GetStringFromItemType(ReadValue(item, "itemType", ItemType::UNKNOWN))
                                  : ReadValue<std::string>(product, "itemType");
    if (!type.empty()) dict["type"] = type;
    // From here on a column is added only if its variable exists, so an absent price isn't
    // mistaken for a price of 0.
    if (product->GetVariable("id")) dict["product_id"] = ReadValue<int>(product, "id");
    if (product->GetVariable("price")) dict["price"] = GetCents(ReadValue<double>(product, "price"));
    if (product->GetVariable("gemPrice")) dict["gem_price"] = ReadValue<int64_t>(product, "gemPrice");
    if (product->GetVariable("gemProductId")) dict["gem_product_id"] = ReadValue<std::string>(product, "gemProductId");
}

void AppendCommonPurchaseEventData(Columns& dict, Blackboard* response, Blackboard* product, const IAMData& iam,
                                   bool isMultiplierEventPersonal, bool isSaleEventPersonal) {
    const ColumnSource answer(response), bought(product);
    // Unlike in AppendCommonProductEventData, these columns are added even if the response or
    // product is null or lacks a variable; the numbers are then 0.
    Append(dict, {{"iam_id", iam.id},
                  {"iam_trigger_type", iam.triggerType},
                  {"is_iam_action", iam.isAction},
                  {"product_id", bought.Int("id")},
                  {"price", GetCents(bought.Double("price"))},
                  {"original_price", GetCents(bought.Double("originalPrice"))},
                  {"nth_purchase", answer.Int("purchaseCount")},
                  {"distance_from_last_purchase", answer.Long("distanceFromLastPurchaseTimestamp")},
                  {"is_multiplier_event_personal", isMultiplierEventPersonal},
                  {"is_sale_event_personal", isSaleEventPersonal}});
}

// The context id is taken by value, so that what FillContextID does to it stays out of the
// caller's text.
void ItemClick(Blackboard* product, std::string contextId, bool shopEventFlag, const std::string& levelMultiplierType) {
    SendItemEvent("client_item_click", product, FillContextID(contextId), shopEventFlag, levelMultiplierType);
    ThirdPartyAnalyticsManager::SendEvent("item_click");
}

void IAPTransaction(Blackboard* product, const std::string& contextId, bool isSuccess, bool shopEventFlag,
                    const std::string& error, const std::string& levelMultiplierType) {
    // The error is told only for a failure; on success its column is null, whatever text was
    // passed.
    Columns dict{{"context_id", contextId},
                 {"status", isSuccess ? "success" : "fail"},
                 {"shop_event_flag", shopEventFlag},
                 {"error_description", NullUnless(!isSuccess, error)}};
    AppendCommonProductEventData(dict, product);
    // Must follow AppendCommonProductEventData, which adds gem_price when the product has a
    // gemPrice. The gem_product_id stays in the event.
    dict.Remove("gem_price");
    SendForProduct("client_iap_transaction", dict, product, levelMultiplierType);
}

void GemTransaction(Blackboard* product, const std::string& contextId, bool isSuccess, bool shopEventFlag) {
    Columns dict{{"context_id", contextId}};
    AppendCommonProductEventData(dict, product);
    // Columns go out in the order in which they are added, so here the status and the flag follow
    // the product's columns, while IAPTransaction puts them first.
    Append(dict, {{"status", isSuccess ? "success" : "fail"}, {"shop_event_flag", shopEventFlag}});
    // The empty type leaves the choice of the multiplier to the product's first item.
    SendForProduct("client_gem_transaction", dict, product, "");
}

void ItemAcquired(Blackboard* product, const std::string& contextId, bool shopEventFlag,
                  const std::string& levelMultiplierType) {
    // The context id is sent just as it was given, and unlike ItemClick this sends no third-party
    // event.
    SendItemEvent("client_item_acquired", product, contextId, shopEventFlag, levelMultiplierType);
}

}
