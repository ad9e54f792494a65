#pragma once

#include "tasks/MetaTask.h"

namespace Korvane::MetaTasks {

// An amount as the player's tier multiplies it, and his level does for that kind of goods.
int64_t ScaleForPlayer(int64_t amount, std::string_view levelType);

// A product's first item of that type, after its prices have been told. Throws MissingObject without either.
Board OpenPackage(const Board& product, ItemType type, const Out<float>& price, const Out<float>& originalPrice);

// Tells what an item of coins holds, and returns the player's coins before any event.
int64_t DescribeCoins(Blackboard* item, std::string_view levelType, const Out<int>& percent,
                      const Out<int64_t>& multipliedBase);

}
