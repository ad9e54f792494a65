#pragma once

#include "core/Namespaces.h"
#include "wire/messages/Forward.h"

// Multipliers, sales and inflation come as numerators: whole numbers that the server's GLOBAL_DENOMINATOR divides. One
// below 1 means that no multiplier applies. Amounts are multiplied first and then divided, without their fraction.
namespace Korvane::NumberUtils {

int64_t GetGlobalDenominator();

int64_t GetMultiplierNumeratorValue(int64_t origValue, int64_t multiplierNumerator);
// The numerator is what comes on top of one time.
int64_t GetAdditionalMultiplierNumeratorValue(int64_t origValue, int64_t additionalMultiplierNumerator);
// Takes a multiplier out again.
int64_t GetDevideNumeratorValue(int64_t origValue, int64_t devideMultiplierNumerator);
// Only a numerator from 1 to 100 is a sale.
int64_t GetSaleNumeratorValue(int64_t origValue, int64_t salePercentNumerator);
double GetDiscountNumeratorValue(double originValue, int64_t discountNumerator);

// What players read: 1.5, 150%, 50% more, and 33% off.
double GetMultiplierFromNumerator(int64_t multiplierNumerator);
int64_t GetPercentFromNumerator(int64_t multiplierNumerator);
int64_t GetAdditionalPercent(int64_t multiplierNumerator);
int64_t GetDiscountPercentValue(int64_t discountNumerator);

// 0 for a shop without inflation.
int64_t GetShopInflationNumerator(ClientModels::ShopType type);

// For gauges: 0 of nothing.
inline float GetShare(int64_t part, int64_t whole) {
    return whole > 0 ? static_cast<float>(static_cast<double>(part) / static_cast<double>(whole)) : 0;
}

// A multiplier cut to one decimal, so that none looks larger than it is.
double SecondDecimalCutting(double targetValue);
double SecondDecimalCutting(int64_t numerator);

}
