#include "engine/base/Saturating.h"
#include "local/features/Levels.h"
#include "local/features/Turns.h"
#include "local/features/Wallet.h"
#include "local/features/shop/Purchases.h"
#include "wire/enums/Event.h"
#include "wire/messages/Play.h"

// A part of every bet goes into the pot, at no cost to the player, until it is full. Who buys it gets what is in it.
namespace Korvane::Local {

namespace {

// The first is the usual one, the others are for sales.
MessageList<Product> GetPots(const Call& call) {
    MessageList<Product> pots;
    for (const Shop& shop : GetShops(call))
        if (shop.type == ShopType::PIGGY_BANK)
            for (const ProductGroup& group : shop.productGroupList) pots.push_back(group.productList[0]);
    return pots;
}

void FillPot(Call& call, int64_t coins) {
    const Json& rules = call.catalogue["shop"]["pot"];
    int64_t& saved = call.player.me.piggyCredit;
    saved = std::min(std::max(saved, Whole(rules["least"])) + coins, Whole(rules["most"]));
}

// The pot grows with the level as a whole, so it keeps what the part is worth at the first.
void SaveOfBet(Call& call) {
    const int64_t part = Hundredths(call.turn.bet, Whole(call.catalogue["shop"]["pot"]["percentOfBet"]));
    FillPot(call, Engine::Saturating::Share(part, 100, WithLevel(call, 100, "pog")));
}

void TellPots(Call& call, LoginResponse& login) {
    FillPot(call, 0);
    login.piggyBankProductList = GetPots(call);
}

void CheckPotSale(Call&, const Purchase& purchase) {
    const Product& product = purchase.product;
    const bool isPot = !product.itemList.empty() && product.itemList[0].itemType == ItemType::PIGGY_BANK;
    if (isPot && product.price < product.originalPrice && !purchase.WasOn(EventInfoType::PIGGY_BANK_SALE))
        throw Refusal{Error::INVALID_PURCHASE_ERROR};
}

ItemResultPiggyBank SellPot(Call& call, Purchase& purchase, const ItemDetailInfoPiggyBank&) {
    UserInfoMe& me = call.player.me;
    const int64_t event = purchase.GetNumerator(EventInfoType::PIGGY_BANK_MULTIPLY);
    const int64_t coins = Hundredths(WithLevel(call, WithTier(call, std::exchange(me.piggyCredit, 0)), "pog"), event);
    Earn(call, coins);
    FillPot(call, 0);
    return {.earnCredit = coins,
            .newPiggyLevel = ++me.piggyLevel,
            .newPiggyProductList = GetPots(call),
            .multiplierNumerator = event};
}

const PurchaseRule POT_RULE{CheckPotSale, nullptr};
const ItemKinds POT_ITEMS{{ItemType::PIGGY_BANK, SellPot}};
const Feature POT_OF_GOLD{{TellPots}};
const TurnRule POT_SAVINGS{SaveOfBet};

}

}
