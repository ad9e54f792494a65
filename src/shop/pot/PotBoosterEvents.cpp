/*
 * Decides which news about a pot's booster to advertise, and words it. Of picks a sale or an
 * event, and Describe and GetEnd then read whichever was set, so callers need not know which it
 * is.
 */
#include "shop/pot/PotBoosterEvents.h"

#include "shop/ShopWords.h"
#include "shop/boosters/BoosterOffers.h"
#include "wire/enums/Event.h"
#include "wire/enums/Shop.h"

namespace Korvane::Shopping {

PotBoosterNews PotBoosterNews::Of(Blackboard* pot) {
    const BoosterKind& kind = *BoosterKind::Of(ItemType::PIGGY_BANK);
    // A booster belongs to a pot by price, so the pot's own price finds it.
    Blackboard* const booster = kind.FindProduct(ReadValue<double>(pot, "price"));
    const EventRef event = kind.GetEvent();
    const int percent = GetProductSalePercent(booster);
    const auto end = ReadValue<int64_t>(GetShopBB(kind.shop), "endTimestamp");
    // A sale needs both a percentage and an end time, and gives way to a free booster. A 30
    // percent sale therefore hides a multiplying event, but not a free one.
    if (percent > 0 && end > 0 && !(event && event->type == kind.free)) return {booster, {}, percent, end};
    return {booster, event};
}

std::string PotBoosterNews::Describe() const {
    // Without an event or a sale the text is empty.
    if (!event) return salePercent > 0 ? GetGlobalText("TEXT_COMMON_PASSIVE_EVENT_PERCENT_SALE", {salePercent}) : "";
    const double multiplier = PassiveEventManager::GetEventInfoViewMultiplier(event);
    switch (event->type) {
    case EventInfoType::POG_BOOSTER_FREE: return GetGlobalText("NAVI_SHOP_EVENT_POGB_2");
    case EventInfoType::POG_BOOSTER_MULTIPLY: return GetGlobalText("NAVI_SHOP_EVENT_POGB_3", {multiplier});
    case EventInfoType::POG_BOOSTER_WITHOUT:
        return GetGlobalText("NAVI_SHOP_EVENT_POGB_4", {GetLastJackpotWithout(event)});
    default: return GetGlobalText("NAVI_SHOP_EVENT_POGB_5", {multiplier});
    }
}

int64_t PotBoosterNews::GetEnd() const { return event ? event->endTimestamp : saleEnd; }

std::string GetLastJackpotWithout(const EventRef& event) {
    const int first = PassiveEventManager::GetEventInfoIndex(event);
    // The event names the first jackpot in play, so the one before it is the last one out: a first
    // of 2 gives name 1. The clamp keeps a first of 0 at name 0.
    return GetGlobalText(fmt::format("POGB_JACKPOT_NAME_{}", std::clamp(first - 1, 0, 3)));
}

}
