/*
 * Checks the arithmetic behind prices, level multipliers, tiers and displayed times. The rules
 * read their tables from the blackboard, so a test first sets the values under /values and /me and
 * then compares results, mostly at the edges: overflow, zero divisors, the first level of a
 * section, the end of a table. Where time matters, a HeldClock fixes the present. Later lines
 * often rely on the level, tables or clock that earlier ones left behind.
 */
#include <gtest/gtest.h>

#include "core/text/StringTableObject.h"
#include "core/text/StringTableUtils.h"
#include "state/ServerValues.h"
#include "state/rules/FreebieLevelUtils.h"
#include "state/rules/LevelUtils.h"
#include "state/rules/NumberUtils.h"
#include "state/rules/TierUtils.h"
#include "state/rules/TimeUtils.h"
#include "wire/enums/Lobby.h"
#include "wire/messages/Forward.h"

using namespace Korvane;

namespace {

struct EconomyTest : testing::Test, Test::ServerValues {
    // The level queries that take no level of their own read the player's from here.
    void SetLevel(int level) { Set("/me/level", level); }
};

}

TEST_F(EconomyTest, NumeratorsMultiplyFirstAndDivideLast) {
    using namespace NumberUtils;
    // The numerator is in hundredths: 1000 * 150 / 100 = 1500. A numerator of 0 leaves the value
    // as it is.
    EXPECT_EQ(GetMultiplierNumeratorValue(1000, 150), 1500);
    EXPECT_EQ(GetMultiplierNumeratorValue(1000, 0), 1000);
    // -1050 / 100 is cut towards zero, giving -10 and not -11.
    EXPECT_EQ(GetMultiplierNumeratorValue(-7, 150), -10);
    // The product, about 9e20, doesn't fit in 64 bits although the result does, so the calculation
    // needs a wider step in between. The final 1 also shows that no double is involved, as that
    // would lose it.
    EXPECT_EQ(GetMultiplierNumeratorValue(6'000'000'000'000'000'001, 150), 9'000'000'000'000'000'001);
    // Here the result itself, about 1.2e19, is too large and is held at the maximum instead of
    // wrapping to a negative number.
    EXPECT_EQ(GetMultiplierNumeratorValue(6'000'000'000'000'000'001, 200), std::numeric_limits<int64_t>::max());
    // The numerator comes on top of 100, so 50 means 150/100. At -150 the sum would be negative,
    // and the value is returned unchanged.
    EXPECT_EQ(GetAdditionalMultiplierNumeratorValue(1000, 50), 1500);
    EXPECT_EQ(GetAdditionalMultiplierNumeratorValue(1000, -150), 1000);
    // A sale takes its percentage off: 1000 * (100 - 50) / 100 = 500. More than 100 percent off
    // would go below zero and is ignored.
    EXPECT_EQ(GetSaleNumeratorValue(1000, 50), 500);
    EXPECT_EQ(GetSaleNumeratorValue(1000, 101), 1000);
    EXPECT_EQ(GetDevideNumeratorValue(1000, 200), 500);
    EXPECT_EQ(GetDevideNumeratorValue(1000, 0), 1000);
    // Getting 200 percent for the same price equals 100 - 100 * 100 / 200 = 50 percent off. Below
    // 100 the formula turns negative, so the answer is 0.
    EXPECT_EQ(GetDiscountPercentValue(200), 50);
    EXPECT_EQ(GetDiscountPercentValue(50), 0);
    EXPECT_DOUBLE_EQ(SecondDecimalCutting(1.29), 1.2);
    // Most tenths have no exact binary form, so a careless cut could turn 0.3 into 0.2. The
    // comparison is therefore exact.
    for (int tenths = 1; tenths < 1000; ++tenths) EXPECT_EQ(SecondDecimalCutting(tenths / 10.0), tenths / 10.0);
    // The integer overload takes hundredths.
    EXPECT_DOUBLE_EQ(SecondDecimalCutting(int64_t{250}), 2.5);
    EXPECT_EQ(GetShopInflationNumerator(ClientModels::ShopType::TIER_UP), 0);
    Set("/values/misc/GLOBAL_DENOMINATOR", int64_t{10000});
    // (12500 - 10000) * 100 / 10000 = 25. A numerator below the denominator gives 100 and not a
    // negative percentage.
    EXPECT_EQ(GetAdditionalPercent(12500), 25);
    EXPECT_EQ(GetAdditionalPercent(9000), 100);
    Set("/values/misc/GLOBAL_DENOMINATOR", int64_t{0});  // as an answer without it leaves it
    EXPECT_EQ(GetMultiplierFromNumerator(150), 0);
}

TEST_F(EconomyTest, MultipliersGrowInSectionsOfLevels) {
    using namespace LevelUtils;
    const int firstLevels[] = {1, 10, 20};
    const int64_t coins[] = {100, 120, 300};
    Set("/values/level/MAX_LEVEL", 30);
    // The list is attached to a board found by its path, so /values/level must exist by now.
    BlackboardUtils::SetOrCreateList(
        BlackboardUtils::FindValue<Ref<Blackboard>>("/values/level").Get(),
        Name("LEVEL_MULTIPLIER_NEW_NUMERATOR_TABLE"), "Section", 3, [&](Blackboard& section, size_t i) {
            BlackboardUtils::SetOrCreateValue(&section, "level", firstLevels[i]);
            BlackboardUtils::SetOrCreateValue(&section, "coin", coins[i]);
            BlackboardUtils::SetOrCreateValue(
                &section, "promotionFormat",
                i == 1 ? ClientModels::PromotionFormat::PERCENTAGE : ClientModels::PromotionFormat::NUM);
        });
    struct Case {
        int level;
        int64_t numerator;
        bool starts;
        const char* promotion;
    };
    // A section holds from its first level until the next one begins, so 9 still has 100 and 11
    // still has 120. CheckLevelMultiplier is true just on the level where a section begins. The
    // promotion compares with the section before: 120/100 is +20%, and 300/120 is 2.5X.
    for (const auto& [level, numerator, starts, promotion] :
         {Case{9, 100, false, "1X"}, {10, 120, true, "+20%"}, {11, 120, false, "+20%"}, {20, 300, true, "2.5X"}}) {
        SetLevel(level);
        EXPECT_EQ(GetLevelMultiplierNumerator("coin"), numerator) << level;
        EXPECT_EQ(CheckLevelMultiplier("coin"), starts) << level;
        EXPECT_EQ(GetLevelMultiplierPromotionFormatStringFromPreviousSection("coin"), promotion) << level;
    }
    // Level 0 lies below the first section and has no multiplier.
    EXPECT_EQ(GetLevelMultiplierNumerator(0, "coin"), 0);
    EXPECT_EQ(GetLevelMultiplierStringFromPreviousSection("scratcher"), "0") << "the sections don't have it";

    // A promotion is announced for less than three days and five logins.
    Set("/me/userId", "ann");
    Set("/me/loginCount", 7);
    HeldClock clock(1'800'000'000'000);
    EXPECT_FALSE(CheckPrefsLevelMultiplier());
    // Stores the promotion for level 20, where the loop above left the player, together with the
    // login count of 7 and the time. Both limits are exclusive: 12 is five logins later and too
    // many, 11 is four and still fine, and exactly three days is too late.
    UpdatePrefsLevelMultiplier();
    EXPECT_EQ(GetCurrentLevelMultiplierNumerator("coin"), 300);
    Set("/me/loginCount", 12);
    EXPECT_FALSE(CheckPrefsLevelMultiplier());
    Set("/me/loginCount", 11);
    EXPECT_TRUE(CheckPrefsLevelMultiplier());
    clock.Set(1'800'000'000'000 + 3 * TimeUtils::ONE_DAY_MS);
    EXPECT_FALSE(CheckPrefsLevelMultiplier());
}

TEST_F(EconomyTest, TiersFollowThePoints) {
    using namespace TierUtils;
    Set("/values/tier/MAX_TIER", 5);
    Set("/values/tier/RP_TABLE", List<int64_t>{0, 100, 300});
    Set("/values/tier/TIER_MULTIPLIER_NUMERATOR_TABLE", List<int64_t>{100, 120, 150});
    // The table ends before MAX_TIER is reached, so 10000 points stop at its last tier, 2.
    for (const auto& [points, tier] : {std::pair(0, 0), {99, 0}, {100, 1}, {10000, 2}})
        EXPECT_EQ(GetTier(points), tier);
    // The points between two tiers: 300 - 100 = 200. The last tier has no next one and needs 0.
    EXPECT_EQ(GetRequireRP(1), 200);
    EXPECT_EQ(GetRequireRP(2), 0);
    // A tier beyond the multiplier table uses its last entry: 1000 * 150 / 100.
    EXPECT_EQ(GetTierFractionCoin(1000, 9), 1500);
    EXPECT_EQ(GetRewardCoin(1000, 1.005), 1010);
    EXPECT_EQ(GetRewardCoin(1000, 0), 0);
    Set("/values/tier/MAX_TIER", 1);
    // MAX_TIER also caps the result, though the table alone would give 2.
    EXPECT_EQ(GetTier(10000), 1);
    // A group spans three tiers: 2 is still in group 0, 3 and 4 are in group 1, and 14 is in group
    // 4. A negative tier gives 0 for both.
    for (const auto& [tier, group, number] : {std::tuple(-1, 0, 0), {2, 0, 1}, {3, 1, 2}, {4, 1, 3}, {14, 4, 1}}) {
        EXPECT_EQ(GetTierGroup(tier), group);
        EXPECT_EQ(GetTierNumber(tier), number);
    }
}

TEST_F(EconomyTest, TellsTheTime) {
    using namespace TimeUtils;
    const auto moment = [](const char* text) { return Date::Parse(text)->ToMoment(); };
    struct Case {
        const char *utc, *pacific;
    };
    // The first two pairs lie around the start of daylight saving time, where 01:59 is followed by
    // 03:00. The next two lie around its end, where 01:59 is followed by 01:00. The last one
    // crosses the year, eight hours behind UTC.
    for (const auto& [utc, pacific] : {Case{"2024-03-10 09:59:00", "20240310 0159"},
                                       {"2024-03-10 10:00:00", "20240310 0300"},
                                       {"2026-11-01 08:59:00", "20261101 0159"},
                                       {"2026-11-01 09:00:00", "20261101 0100"},
                                       {"2025-01-01 07:59:00", "20241231 2359"}})
        EXPECT_EQ(GetPSTDateString(moment(utc), "yyyyMMdd HHmm"), pacific) << utc;
    // 90061 seconds are 86400 + 3600 + 60 + 1, one of each unit.
    const auto [day, hour, min, sec] = TimestampMSToDHMS(90'061'000);
    EXPECT_EQ(std::tuple(day, hour, min, sec), std::tuple(1, 1, 1, 1));
    EXPECT_EQ(TimestampMSToDHMS(36500 * ONE_DAY_MS).day, 36500);
    // Just whole days count, so 47 hours are 1. An end before the start gives 0.
    EXPECT_EQ(CalcElapsedDate(0, 47 * ONE_HOUR_MS), 1);
    EXPECT_EQ(CalcElapsedDate(ONE_DAY_MS * 3, 0), 0);
    EXPECT_EQ(ParseTimestampToDateTime(INT64_MAX).year, 9999);

    const auto addTexts = [] { return &SceneObject::Create("Texts").Add<BlackboardHolder>(); };
    SceneObject::Create("Strings").Add<StringTable>([&](StringTable& table) {
        table.globalBlackboard = addTexts();
        table.badwordBlackboard = addTexts();
    });
    // Placeholder {4} receives the whole time left in hours, while {1} is the hours beyond full
    // days.
    StringTableUtils::UpdateString(
        StringTableType::Global,
        {{"LEFT", "{0}d {1}h {4}"}, {"TIME_FORMAT_COMMON_TIME_LEFT", "{0} days"}, {"WARN", "hurry: {0}"}});
    const int64_t now = moment("2026-12-26 12:00:00");
    const HeldClock clock(now);
    const auto left = [&](int64_t hours, int64_t warning, bool common) {
        return GetRemainingTimeText(
            now + hours * ONE_HOUR_MS,
            {.textKey = "LEFT", .warningTextFormat = "WARN", .warningTimestamp = warning, .useCommonTimer = common});
    };
    // 36 hours are 1 day and 12 hours. A warning time of 0 means none, although 0 is before now.
    // The common format takes over when at least a day is left; with 3 hours it stays out, and the
    // passed warning time wraps the text instead. Once the end is over, the text shows zeros and
    // no warning.
    EXPECT_EQ(left(36, 0, false), "1d 12h 36");
    EXPECT_EQ(left(36, 0, true), "1 days");
    EXPECT_EQ(left(3, now - 1, true), "hurry: 0d 3h 3");
    EXPECT_EQ(left(-3, now - 1, true), "0d 0h 0");
}
