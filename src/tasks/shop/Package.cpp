/*
 * Reads the prices and items of a shop's product and works out amounts for the current player.
 * OpenPackage comes first, since its item is what DescribeCoins reads; DescribeCoins in turn
 * scales the base through ScaleForPlayer.
 */
#include "tasks/shop/Package.h"

#include "state/rules/LevelUtils.h"
#include "state/rules/NumberUtils.h"
#include "state/rules/TierUtils.h"
#include "state/shop/Shops.h"

namespace Korvane::MetaTasks {

int64_t ScaleForPlayer(int64_t amount, std::string_view levelType) {
    return LevelUtils::GetLevelMultiplierNumeratorValue(TierUtils::GetTierFractionCoin(amount, TierUtils::GetMeTier()),
                                                        levelType);
}

Board OpenPackage(const Board& product, ItemType type, const Out<float>& price, const Out<float>& originalPrice) {
    price = static_cast<float>(product->GetValue<double>("price"));
    originalPrice = static_cast<float>(product->GetValue<double>("originalPrice"));
    // The dereference throws when there is no such item, so callers never get a null board. The
    // prices have been written by then.
    return &*Board(GetItemFromProduct(product, type));
}

int64_t DescribeCoins(Blackboard* item, std::string_view levelType, const Out<int>& percent,
                      const Out<int64_t>& multipliedBase) {
    const auto base = ReadValue<int64_t>(item, "baseCredit");
    // For the percent below, the division comes before the multiplication: with a denominator of
    // 100, a numerator of 250 tells 200, and 99 tells 0.
    const auto additional = ReadValue<int64_t>(item, "additionalCreditMultiplierNumerator");
    // In whole hundreds: it never promises more than there is.
    percent = static_cast<int>(additional / std::max<int64_t>(1, NumberUtils::GetGlobalDenominator()) * 100);
    // Leaves out tier and level, which the returned amount includes.
    multipliedBase = NumberUtils::GetAdditionalMultiplierNumeratorValue(base, additional);
    return NumberUtils::GetAdditionalMultiplierNumeratorValue(ScaleForPlayer(base, levelType), additional);
}

}
