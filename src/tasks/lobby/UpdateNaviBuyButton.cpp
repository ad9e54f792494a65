/*
 * Chooses one offer for the buy button and writes its texts, value, end and event id to output
 * variables and the animator. ChooseOffer weighs the passive event of highest priority against
 * booster sales read from the shops, and the helpers turn the winner into a BuyOffer. An empty
 * optional means that nothing is advertised, and the task then clears the texts and numbers.
 */
#include "engine/motion/animator/Animator.h"
#include "lobby/bar/AdvertisedEvent.h"
#include "state/shop/Shops.h"
#include "tasks/MetaTask.h"
#include "wire/enums/Event.h"
#include "wire/enums/Lobby.h"
#include "wire/messages/Common.h"

// The one offer that the top bar's buy button advertises.
namespace Korvane::MetaTasks {

namespace {

// Two lines by their keys, which may tell its value.
struct BuyOffer {
    Text first, second;
    Value value;
    int64_t end = 0;
    int eventId = 0;
    std::optional<Text> deal;
};

// Builds both text keys from one name: COIN_BOOSTER gives NAVI_SHOP_EVENT_COIN_BOOSTER_0 and
// NAVI_SHOP_EVENT_COIN_BOOSTER_1. A new name therefore needs both strings in the table.
BuyOffer MakeOffer(const Text& name, Value value, int64_t end, int eventId) {
    return {"NAVI_SHOP_EVENT_" + name + "_0", "NAVI_SHOP_EVENT_" + name + "_1", std::move(value), end, eventId};
}
BuyOffer MakeOffer(const Text& name, const EventRef& event) {
    return MakeOffer(name, PassiveEventManager::GetEventInfoViewMultiplier(event), event->endTimestamp, event->id);
}

BuyOffer GetShopMultiplier(const EventRef& event, ShopType shop) {
    BuyOffer offer = MakeOffer("MULTIPLIER", event);
    // Percent shops replace the multiplier with an added percentage, so the second line and the
    // value must change together. A value of 25 gives the deal 25%, while a multiplier of 2 gives
    // 2x, or a bare 2 for gems.
    if (IsShopEventPercentText(shop)) {
        offer.second = "NAVI_SHOP_EVENT_ADDITIONAL_PERCENT";
        offer.value = PassiveEventManager::GetEventInfoViewAddPercent(event);
        offer.deal = offer.value.Text() + '%';
    } else if (shop == ShopType::GEM) {
        offer.second = "NAVI_SHOP_EVENT_MULTIPLIER_GEM_1";
        offer.deal = offer.value.Text();
    } else {
        offer.deal = offer.value.Text() + 'x';
    }
    return offer;
}

std::optional<BuyOffer> GetBoosterSale(ShopType type, const Text& name) {
    Blackboard* const shop = GetShopBB(type);
    const auto end = ReadValue<int64_t>(shop, "endTimestamp");
    // The products are looked at only if the shop has an end time. No end or no discount means no
    // sale.
    const int percent = end > 0 ? GetFirstProductSalePercent(shop) : 0;
    // A sale belongs to no passive event, hence the id 0.
    return percent > 0 ? std::optional(MakeOffer(name, percent, end, 0)) : std::nullopt;
}

// A sale of boosters goes before what multiplies them.
std::optional<BuyOffer> ChooseOffer(const EventRef& event) {
    using enum EventInfoType;
    // Without an event the type is UNKNOWN, which matches no event line below, so only a sale can
    // still be chosen.
    const EventInfoType type = event ? event->type : UNKNOWN;
    if (type == FREE_COIN_BOOSTER) return MakeOffer("COIN_BOOSTER", event);
    if (type == FREE_GEM_BOOSTER) return MakeOffer("GEM_BOOSTER", event);
    if (type == COIN_SHOP_EVENT_MULTIPLY) return GetShopMultiplier(event, ShopType::COIN);
    if (type == GEM_SHOP_EVENT_MULTIPLY) return GetShopMultiplier(event, ShopType::GEM);
    // The order of these lines is the priority. Free boosters and shop multipliers return above,
    // so a sale never hides them, but it does win over the wheel and gem booster events below. A
    // coin booster sale wins over a gem booster sale.
    if (auto sale = GetBoosterSale(ShopType::COIN_BOOSTER, "COIN_BOOSTER_SALE")) return sale;
    if (auto sale = GetBoosterSale(ShopType::GEM_BOOSTER, "GEM_BOOSTER_SALE")) return sale;
    if (type == CREDIT_MULTIPLIER_WHEEL) return MakeOffer("MULTIPLIER_WHEEL", event);
    if (type == CREDIT_MULTIPLIER_WHEEL_MULTIPLY) return MakeOffer("ALL_MULTIPLIER_WHEEL", event);
    if (type == GEM_BOOSTER) return MakeOffer("MULTIPLIER_WHEEL_GEM", event);
    if (type == GEM_BOOSTER_MULTIPLY) return MakeOffer("ALL_MULTIPLIER_WHEEL_GEM", event);
    return {};
}

}

ACTION(UpdateNaviBuyButton, "", StringTableType tableType, Out<Text> saveAsEventText0, Out<Text> saveAsEventText1,
       Out<Text> saveAsEventDeal, Out<int64_t> saveAsEventEndTimestamp, Out<bool> saveAsIsEvent,
       Out<int> saveAsViewPassiveEventID, Out<EventInfoType> saveAsEventInfoType,
       Out<int64_t> saveAsNextEventStartTimestamp, Out<int64_t> saveAsNextEventEndTimestamp) {
    const EventRef event = GetBuyButtonPriorityPassiveEvent(ShopType::UNKNOWN);
    const auto offer = ChooseOffer(event);
    // This is the type of the event that was found, even where a sale won or no offer came of it.
    // Use saveAsIsEvent to tell whether something is advertised.
    saveAsEventInfoType = event ? event->type : EventInfoType::UNKNOWN;
    saveAsIsEvent = offer.has_value();
    saveAsEventText0 = offer ? GetString(tableType, offer->first, {offer->value}) : "";
    saveAsEventText1 = offer ? GetString(tableType, offer->second, {offer->value}) : "";
    saveAsEventEndTimestamp = offer ? offer->end : 0;
    saveAsViewPassiveEventID = offer ? offer->eventId : 0;
    if (offer && offer->deal) saveAsEventDeal = *offer->deal;
    saveAsNextEventStartTimestamp = saveAsNextEventEndTimestamp = 0;

    auto& animator = self.Need<Animator>();
    animator.SetBool("IsCoinReward", StateValue<bool>{"/dailyBoost/isCollectable"}() || IsReadyShopVipBonus());
    animator.SetBool("IsEvent", offer.has_value());
};

}
