#pragma once

#include "local/features/shop/Products.h"
#include "wire/messages/Common.h"
#include "wire/messages/Reward.h"

// A purchase is ordered, paid with bucks or by a store's receipt, and granted once: its product's items by the table
// of their kinds, and its rewards by Grant.
namespace Korvane::Local {

struct Purchase {
    // Whether one of that type was on when it was ordered. Of most types the order names the one that the player's
    // screen has shown with it: that is found, or null; and what it multiplies by, or 100.
    bool WasOn(EventInfoType type) const;
    const EventInfo* FindEvent(EventInfoType type) const;
    int64_t GetNumerator(EventInfoType type) const;

    int id = 0;
    PurchaseCreateProgressRequest order;
    Product product;
    MessageList<EventInfo> events;

    // Once it is granted.
    MessageList<ItemUseResult> items;
    MessageList<RewardResult> rewards;
    int64_t boostNumerator = 0;  // what the wheel of a booster has drawn
};

// None for one that isn't granted.
std::optional<Purchase> FindPurchase(Call& call, int id);
// Whether the one that this order adds to has brought what has that number in a field of its results.
bool AddsTo(Call& call, const PurchaseCreateProgressRequest& order, std::string_view idField, int id);
// For a product that costs no money: orders and grants it at once.
Purchase GiveProduct(Call& call, const PurchaseCreateProgressRequest& order);

// How one kind of item is given: by a function from its details to its result. The "rp" of the details are earned
// beside that, and told as the result's "earnRp".
struct ItemRow {
    template <class Details, class Result>
    ItemRow(ItemType type, Result (*give)(Call&, Purchase&, const Details&))
        : type(type), give([give](Call& call, Purchase& purchase, const AnyMessage& details) -> AnyMessage {
              return give(call, purchase, details ? *details.As<Details>() : Details());
          }) {}

    ItemType type;
    std::function<AnyMessage(Call&, Purchase&, const AnyMessage& details)> give;
};
struct ItemKinds {
    ItemKinds(std::initializer_list<ItemRow> rows);
};

// A feature's say in every purchase:
//
//     const PurchaseRule VOUCHERS{CheckVoucher, UseVoucher};
//
// The first is asked when it is ordered and again before it is granted, and may refuse. Either may be null.
struct PurchaseRule {
    PurchaseRule(void (*check)(Call&, const Purchase&), void (*onGranted)(Call&, const Purchase&));
};

}
