/*
 * Turns the shop rows of the catalogue into Shop and Product messages whenever they are asked for,
 * and keeps under the player the products that features offer him. A lookup tries the offered
 * ones, then the catalogue's own, then the shop rows, and refuses when none has the id. Nothing
 * stores which row an id came from, so listing and lookup must reckon it alike.
 */
#include "local/features/shop/Products.h"

#include <fmt/core.h>

#include <cmath>

#include "local/features/Growth.h"

namespace Korvane::Local {

namespace {

constexpr int PRODUCTS_OF_A_SHOP = 100;

// A row of a shop has the fields of a Product, and as "item" what its one item gives.
Product DescribeProduct(const Call& call, const Json& shop, int index) {
    const Json& row = shop["products"].Items().at(index);
    Json details = row["item"];
    Json::List segments;
    for (const Json& numerator : call.catalogue["shop"]["wheels"][shop["wheel"].Text()].Items())
        segments.push_back(Json::Object{{"multiplierNumerator", numerator}});
    if (!segments.empty()) details.Set("setting", segments);

    // Shop 120, row 7 gives 12007, which FindProduct takes apart again by division and remainder.
    // A row 100 would give 12100, the id of row 0 in shop 121.
    const int64_t id = Whole(shop["id"]) * PRODUCTS_OF_A_SHOP + index;
    const Json item = Json::Object{{"id", id}, {"itemType", shop["itemType"]}, {"itemDetailInfo", details}};
    Json product = Json::Object{
        {"id", id}, {"originalPrice", row["price"]}, {"enableBucksPurchase", true}, {"itemList", Json::List{item}}};
    // The row's own fields are set after the defaults above, so a row on sale can name an
    // originalPrice that differs from its price.
    for (const auto& [name, value] : row.Members())
        if (name != "item") product.Set(name, name == "rewardList" ? Grow(call, value, Growth::GIFT) : value);
    // Rounded, since 19.99 * 100 comes out just below 1999 and would be cut to 1998.
    product.Set("skuAndroid", "cents_" + std::to_string(std::llround(row["price"].Number() * 100)));
    return FromJson<Product>(product);
}

Product& Offered(Call& call, int id) { return call.player.Kept<Product>("products/" + std::to_string(id)); }

void TellShops(Call& call, LobbyResponseV8& lobby) {
    for (const Shop& shop : GetShops(call)) lobby.shopList.push_back(shop);
}

const Feature PRODUCTS{{TellShops}};

}

void CheckShops(const Catalogue& catalogue) {
    // A room of 0 sets no limit.
    for (const Json& shop : catalogue["shop"]["shops"].Items())
        if (const int64_t room = Whole(shop["room"]); room > 0 && std::ssize(shop["products"].Items()) > room)
            throw std::runtime_error(
                fmt::format("the screen of the shop {} has room for {} products", shop["type"].Write(), room));
}

MessageList<Shop> GetShops(const Call& call) {
    MessageList<Shop> shops;
    for (const Json& each : call.catalogue["shop"]["shops"].Items()) {
        auto shop = FromJson<Shop>(Json::Object{{"id", each["id"]}, {"type", each["type"]}, {"isDefault", true}});
        shop.imageUrl = each["imageUrl"].Text();
        for (int index = 0; index < std::ssize(each["products"].Items()); ++index) {
            // Each product gets a group of its own, so productList[0] is the whole of it.
            ProductGroup group;
            group.productList.push_back(DescribeProduct(call, each, index));
            shop.productGroupList.push_back(std::move(group));
        }
        shops.push_back(std::move(shop));
    }
    return shops;
}

void OfferProduct(Call& call, const Product& product) { Offered(call, product.id) = product; }

Product FindProduct(Call& call, int id) {
    // An id of 0 marks that nothing was offered under this one. Going first lets an offer stand in
    // for a product of the catalogue.
    if (const Product& offered = Offered(call, id); offered.id != 0) return offered;
    if (const Json* const described = call.catalogue.FindProduct(id)) return FromJson<Product>(*described);
    for (const Json& shop : call.catalogue["shop"]["shops"].Items())
        if (Whole(shop["id"]) == id / PRODUCTS_OF_A_SHOP &&
            id % PRODUCTS_OF_A_SHOP < std::ssize(shop["products"].Items()))
            return DescribeProduct(call, shop, id % PRODUCTS_OF_A_SHOP);
    throw Refusal{Error::INVALID_PURCHASE_ERROR};
}

int64_t GetCents(const Product& product) { return std::llround(product.price * 100); }

}
