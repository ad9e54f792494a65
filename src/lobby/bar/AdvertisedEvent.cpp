/*
 * Walks a fixed table of event types and returns the first active event that fits the shop and may
 * be shown.
 */
#include "lobby/bar/AdvertisedEvent.h"

#include "wire/enums/Event.h"
#include "wire/enums/Lobby.h"
#include "wire/messages/Common.h"

namespace Korvane {

EventRef GetBuyButtonPriorityPassiveEvent(ClientModels::ShopType shopType) {
    using enum ClientModels::EventInfoType;
    using ClientModels::ShopType;
    // The order of the rows is the priority. For COIN, an active FREE_COIN_BOOSTER wins over
    // COIN_SHOP_EVENT_MULTIPLY.
    constexpr std::pair<ClientModels::EventInfoType, ShopType> BY_PRIORITY[] = {
        {FREE_COIN_BOOSTER, ShopType::COIN},
        {FREE_GEM_BOOSTER, ShopType::GEM},
        {COIN_SHOP_EVENT_MULTIPLY, ShopType::COIN},
        {GEM_SHOP_EVENT_MULTIPLY, ShopType::GEM},
        {CREDIT_MULTIPLIER_WHEEL_MULTIPLY, ShopType::COIN},
        {CREDIT_MULTIPLIER_WHEEL, ShopType::COIN},
        {GEM_BOOSTER_MULTIPLY, ShopType::GEM},
        {GEM_BOOSTER, ShopType::GEM}};
    for (const auto& [type, shop] : BY_PRIORITY) {
        if (shopType != shop && shopType != ShopType::UNKNOWN) continue;
        const EventRef event = PassiveEventManager::GetActiveEventInfo(type);
        const bool mayHide = type == COIN_SHOP_EVENT_MULTIPLY || type == GEM_SHOP_EVENT_MULTIPLY;
        // A hidden badge doesn't end the search. If GEM_SHOP_EVENT_MULTIPLY hides its own, an
        // active GEM_BOOSTER further down can still be returned.
        if (event && !(mayHide && event->hideBadge)) return event;
    }
    return {};
}

}
