/*
 * Finds the booster that goes with the last purchase and offers it to the buyer. Both free
 * functions start from the item type in that purchase's result and look it up in one fixed table,
 * which supplies the shop, the scene and the events. OfferBooster then packs the purchase's
 * figures into the popup's values and opens two popups, one after the other.
 */
#include "shop/boosters/BoosterOffers.h"

#include "shop/Shop.h"
#include "shop/ShopWords.h"
#include "wire/enums/Event.h"
#include "wire/enums/Lobby.h"

namespace Korvane::Shopping {

// The result points into a static table, so it stays valid for good and must not be freed.
const BoosterKind* BoosterKind::Of(ItemType boosted) {
    using Event = EventInfoType;
    static constexpr BoosterKind KINDS[] = {
        {ItemType::CREDIT, ItemType::CREDIT_MULTIPLIER_WHEEL, ShopType::COIN_BOOSTER, "Popup Coin Booster Scene",
         Event::FREE_COIN_BOOSTER, Event::CREDIT_MULTIPLIER_WHEEL_MULTIPLY, Event::CREDIT_MULTIPLIER_WHEEL},
        {ItemType::GEM, ItemType::GEM_BOOSTER, ShopType::GEM_BOOSTER, "Popup Gem Booster Scene",
         Event::FREE_GEM_BOOSTER, Event::GEM_BOOSTER_MULTIPLY, Event::GEM_BOOSTER},
        {ItemType::PIGGY_BANK, ItemType::POG_BOOSTER, ShopType::POG_BOOSTER, "Popup Pot Of Gold Booster Scene",
         Event::POG_BOOSTER_FREE, Event::POG_BOOSTER_MULTIPLY, Event::POG_BOOSTER_MIN_MULTIPLIER},
    };
    const auto found = std::ranges::find(KINDS, boosted, &BoosterKind::boosted);
    return found == std::end(KINDS) ? nullptr : found;
}

Blackboard* BoosterKind::FindProduct(double price) const { return GetPriceMatchProduct(price, shop, item); }

// The order of the list is the rank: if the events in free and all both run, the free one is
// returned. A pot of gold has one more candidate, ranked just above least.
EventRef BoosterKind::GetEvent(int promised) const {
    if (const EventRef event = PassiveEventManager::GetEventInfoFromID(promised, true)) return event;
    if (boosted == ItemType::PIGGY_BANK) return FindEvent({free, all, EventInfoType::POG_BOOSTER_WITHOUT, least});
    return FindEvent({free, all, least});
}

namespace {

const BoosterKind* GetKindForLastPurchase() {
    return BoosterKind::Of(ReadValue(ShopUtils::GetItemUseResult(), "itemType", ItemType::UNKNOWN));
}

}

EventRef GetBoosterEvent() {
    const BoosterKind* const kind = GetKindForLastPurchase();
    return kind ? kind->GetEvent() : EventRef();
}

Routine OfferBooster(Ref<SceneObject> caller, Ref<Blackboard> product, EventRef event) {
    Blackboard* const result = ShopUtils::GetItemUseResult();
    const BoosterKind* const kind = GetKindForLastPurchase();
    // Null for an unknown kind as well as for a price without a match, so the return below also
    // guards the later uses of kind.
    const Data booster = kind ? kind->FindProduct(ReadValue<double>(product, "price")) : nullptr;
    if (!booster) co_return;
    // Everything is read before the first wait, so the offer keeps the figures of this purchase.
    const PopupValues values{
        {"product", booster},
        {"productList", BlackboardList{booster}},
        {"promisedEventID", IdOf(event)},
        {"targetPurchaseID", ReadValue<int>(PurchaseResponse(), "purchaseId")},
        {"purchasedCredit", ReadValue<int64_t>(result, kind->boosted == ItemType::GEM ? "earnGem" : "earnCredit")}};
    co_await PopupView::AnswerOf(MetaPopupUtils::OpenPopup("Popup Coin Booster Transition Scene", caller));
    co_await PopupView::AnswerOf(MetaPopupUtils::OpenPopup(kind->scene, caller, values));
}

}
