#pragma once

#include "local/Feature.h"
#include "wire/messages/Lobby.h"
#include "wire/messages/Shop.h"

// What is on sale: the shops of "shop.json", whose ids are 100 to 9999, and every other Product that the catalogue has
// anywhere, such as in a message's button. That is any object with an "id" and an "itemList".
namespace Korvane::Local {

// Throws std::runtime_error for a shop with more products than its screen has "room" for.
void CheckShops(const Catalogue& catalogue);
MessageList<Shop> GetShops(const Call& call);
// Puts one on sale that a feature has made for the player, in place of any with its id.
void OfferProduct(Call& call, const Product& product);
// Refuses an id that none has.
Product FindProduct(Call& call, int id);

// In which bucks are counted.
int64_t GetCents(const Product& product);

}
