/*
 * Turns a kind of free reward into the name of its multiplier and leaves the lookup to LevelUtils.
 * The shorter overloads fill in the player's own level and pass on to the longer ones.
 */
#include "state/rules/FreebieLevelUtils.h"

#include "state/PlayerRecord.h"
#include "state/rules/LevelUtils.h"
#include "state/rules/NumberUtils.h"

namespace Korvane::FreebieLevelUtils {

std::string GetFreebieTypeToString(FreebieType type) {
    // In the order of FreebieType, whose number is the index: LUCKY_SPIN is 1 and gives
    // "luckySpin". A new type needs its key at the same place.
    static constexpr const char* KEYS[] = {"timeBonus",    "luckySpin",        "dailySpin",
                                           "vipBonus",     "epicWinShare",     "welcomeBackBonus",
                                           "friendsBonus", "friendsDealBonus", "clubDealBonus"};
    // As a size_t, a negative number becomes a huge one, so the single test below catches both
    // ends.
    const auto place = static_cast<size_t>(type);
    return place < std::size(KEYS) ? KEYS[place] : "shop";
}

int64_t GetLevelMultiplierNumerator(int level, std::string_view typeValue) {
    return LevelUtils::GetLevelMultiplierNumerator(level, typeValue);
}

int64_t GetLevelMultiplierNumerator(int level, FreebieType type) {
    return GetLevelMultiplierNumerator(level, GetFreebieTypeToString(type));
}

int64_t GetLevelMultiplierNumerator(FreebieType type) {
    return GetLevelMultiplierNumerator(BlackboardQueryUtils::GetMyLevel(), type);
}

int64_t GetLevelMultiplierNumeratorValue(int64_t baseValue, FreebieType type) {
    return NumberUtils::GetMultiplierNumeratorValue(baseValue, GetLevelMultiplierNumerator(type));
}

}
