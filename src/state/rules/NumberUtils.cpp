/*
 * Does the arithmetic of numerators on amounts and turns them into multipliers and percentages for
 * display. The denominator is read from the blackboard on each call, so nothing here has to be
 * refreshed when it changes. Whole amounts go through Share, which takes the value, the numerator
 * and the denominator in this order.
 */
#include "state/rules/NumberUtils.h"

#include <cmath>

#include "blackboard/BlackboardUtils.h"
#include "engine/base/Saturating.h"
#include "wire/enums/Lobby.h"

namespace Korvane::NumberUtils {

using ClientModels::ShopType;
using Saturating::Share;

namespace {

double Divide(int64_t numerator) {
    const int64_t denominator = GetGlobalDenominator();
    // Without a denominator the result is 0 instead of infinity, which could not be shown or cut
    // to decimals.
    return denominator == 0 ? 0 : static_cast<double>(numerator) / static_cast<double>(denominator);
}

}

int64_t GetGlobalDenominator() { return BlackboardUtils::FindValue<int64_t>("/values/misc/GLOBAL_DENOMINATOR"); }

int64_t GetMultiplierNumeratorValue(int64_t origValue, int64_t multiplierNumerator) {
    if (multiplierNumerator < 1) return origValue;
    return Share(origValue, multiplierNumerator, GetGlobalDenominator());
}

int64_t GetAdditionalMultiplierNumeratorValue(int64_t origValue, int64_t additionalMultiplierNumerator) {
    // With a denominator of 100, an additional 50 becomes 150, and 200 comes to 300.
    return GetMultiplierNumeratorValue(origValue, additionalMultiplierNumerator + GetGlobalDenominator());
}

int64_t GetDevideNumeratorValue(int64_t origValue, int64_t devideMultiplierNumerator) {
    const int64_t denominator = GetGlobalDenominator();
    // Numerator and denominator swap places: with a denominator of 100, 150 turns 300 back into
    // 200. Fractions lost on the way there stay lost: 5 became 7, and 7 comes back as 4. Below 1,
    // the denominator divides itself out.
    return Share(origValue, denominator, devideMultiplierNumerator < 1 ? denominator : devideMultiplierNumerator);
}

int64_t GetSaleNumeratorValue(int64_t origValue, int64_t salePercentNumerator) {
    const bool isSale = salePercentNumerator >= 1 && salePercentNumerator <= 100;
    const int64_t denominator = GetGlobalDenominator();
    // Outside the range the denominator cancels itself and the value stays whole. With a
    // denominator of 100, 30 turns 1000 into 300.
    return Share(origValue, isSale ? salePercentNumerator : denominator, denominator);
}

double GetDiscountNumeratorValue(double originValue, int64_t discountNumerator) {
    return GetMultiplierFromNumerator(discountNumerator) * originValue;
}

double GetMultiplierFromNumerator(int64_t multiplierNumerator) {
    // No multiplier gives 0 here, not 1, and so GetDiscountNumeratorValue gives 0 too.
    return multiplierNumerator < 1 ? 0 : Divide(multiplierNumerator);
}

int64_t GetPercentFromNumerator(int64_t multiplierNumerator) {
    return Share(multiplierNumerator, 100, GetGlobalDenominator());
}

int64_t GetAdditionalPercent(int64_t multiplierNumerator) {
    const int64_t denominator = GetGlobalDenominator();
    if (multiplierNumerator < denominator) return 100;
    return Share(multiplierNumerator - denominator, 1, denominator / 100);
}

int64_t GetDiscountPercentValue(int64_t discountNumerator) {
    const int64_t denominator = GetGlobalDenominator();
    return denominator >= discountNumerator ? 0 : Share(denominator, 100, discountNumerator);
}

int64_t GetShopInflationNumerator(ShopType type) {
    switch (type) {
    case ShopType::COIN:
    case ShopType::GEM: return BlackboardUtils::FindValue<int64_t>("/values/misc/INFLATION_NUMERATOR_SHOP");
    case ShopType::PIGGY_BANK: return BlackboardUtils::FindValue<int64_t>("/values/misc/INFLATION_NUMERATOR_POG");
    case ShopType::DAILY_BONUS: return BlackboardUtils::FindValue<int64_t>("/values/misc/INFLATION_NUMERATOR_WHEEL");
    // GetMultiplierNumeratorValue takes 0 as no multiplier, so the result can be handed to it
    // directly.
    default: return 0;
    }
}

double SecondDecimalCutting(double targetValue) {
    constexpr double SLACK = 1e-9;  // for a tenth that binary fractions have a hair too low
    // 1.59 becomes 15.9, then 15, then 1.5. Without the slack, a product of 22.999999999999996
    // would come out as 2.2 instead of 2.3.
    return targetValue <= 0 ? 0 : std::floor(targetValue * 10 + SLACK) / 10;
}

double SecondDecimalCutting(int64_t numerator) { return numerator < 1 ? 0 : SecondDecimalCutting(Divide(numerator)); }

}
