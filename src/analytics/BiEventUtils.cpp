#include "analytics/BiEventUtils.h"

#include <cmath>
#include <map>

#include "core/host/Analytics.h"
#include "net/MessageText.h"
#include "state/Lists.h"
#include "state/rules/LevelUtils.h"
#include "state/rules/NumberUtils.h"
#include "wire/messages/Lobby.h"

namespace Korvane::BiEventUtils {

using namespace ClientModels;
using BlackboardQueryUtils::ReadValue;

namespace {

struct ItemName {
    const char* name;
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
    static constexpr ItemName UNNAMED{"UNKNOWN"};
    const auto found = ITEM_NAMES.find(type);
    return found == ITEM_NAMES.end() ? UNNAMED : found->second;
}

Blackboard* GetFirstItem(Blackboard* product) {
    return BlackboardQueryUtils::ItemAt(ReadValue<BlackboardList>(product, "itemList"), 0);
}

struct LobbyStatus {
    MessageList<Slot> slots;
    MessageList<SlotBannerGroup> banners;
    List<int> favorites;
} lobby;

std::string GetListText(const auto& list, auto getText) {
    std::string text;
    for (const auto& each : list) text += (text.empty() ? "" : ",") + getText(each);
    return "[" + text + "]";
}

}

std::string GetStringFromItemType(ItemType type) { return GetItemName(type).name; }

std::string GetLevelMultiplierFromItemType(Blackboard* product) {
    Blackboard* const item = GetFirstItem(product);
    return item && item->GetVariable("itemType") ? GetItemName(ReadValue<ItemType>(item, "itemType")).levelMultiplier
                                                 : "";
}

void AppendCommonProductEventData(Columns& dict, Blackboard* product) {
    if (!product) return;
    Blackboard* const item = GetFirstItem(product);
    const std::string type = item ? GetStringFromItemType(ReadValue(item, "itemType", ItemType::UNKNOWN))
                                  : ReadValue<std::string>(product, "itemType");
    if (!type.empty()) dict["type"] = type;
    if (product->GetVariable("id")) dict["product_id"] = ReadValue<int>(product, "id");
    if (product->GetVariable("price"))
        dict["price"] = static_cast<int>(std::floor((ReadValue<double>(product, "price") + 0.00001) * 100));
    if (product->GetVariable("gemPrice")) dict["gem_price"] = ReadValue<int64_t>(product, "gemPrice");
    if (product->GetVariable("gemProductId")) dict["gem_product_id"] = ReadValue<std::string>(product, "gemProductId");
}

void AppendLevelMultiplierEventData(Columns& dict, std::string_view levelMultiplierType) {
    dict["level_multiplier"] =
        NumberUtils::GetMultiplierFromNumerator(LevelUtils::GetLevelMultiplierNumerator(levelMultiplierType));
}

void SetLobbyStatusData(const LobbyResponseV8& response) {
    lobby = {response.slotList, response.slotBannerGroupList, response.favoriteSlotIdList};
}

void AppendLobbyStatusData(Columns& dict) {
    const auto getMessageText = [](const auto& message) { return GetText(message); };
    dict["slot_list"] = GetListText(lobby.slots, getMessageText);
    dict["slb_group_list"] = GetListText(lobby.banners, getMessageText);
    dict["favorite_slot_id_list"] = GetListText(lobby.favorites, [](int id) { return std::to_string(id); });
}

void ItemAcquired(Blackboard* product, const std::string& contextId, bool shopEventFlag,
                  const std::string& levelMultiplierType) {
    Columns dict;
    dict["context_id"] = contextId;
    dict["shop_event_flag"] = shopEventFlag;
    AppendCommonProductEventData(dict, product);
    AppendLevelMultiplierEventData(
        dict, levelMultiplierType.empty() ? GetLevelMultiplierFromItemType(product) : levelMultiplierType);
    Analytics::CustomEvent("client_item_acquired", dict);
}

}
