/*
 * Pins down how a value and a format text become the words a player sees. Most tests hand a table
 * of cases to Check, which compares the provider's result row by row; the last one expects a
 * FormatError instead. The fixture supplies the string table that some formats look their texts up
 * in, and a held clock for those that measure against now. It also installs the provider as the
 * custom one of StringTableUtils, so that placeholders inside table texts, such as
 * {0:SimpleNumber}, can use the same formats.
 */
#include <gtest/gtest.h>

#include "app/text/KorvaneFormatProvider.h"
#include "blackboard/Boards.h"
#include "core/text/StringTableUtils.h"
#include "engine/text/Date.h"
#include "engine/text/Format.h"

using namespace Korvane;

namespace {

struct FormatProviderTest : testing::Test {
    FormatProviderTest() {
        SceneObject::Create("Strings").Add<StringTable>([&](StringTable& table) {
            table.globalBlackboard = &SceneObject::Create("Global").Add<BlackboardHolder>();
            table.contentBlackboard = &SceneObject::Create("Content").Add<BlackboardHolder>();
        });
        StringTableUtils::customProvider = KorvaneFormatProvider::Format;
    }
    // The provider is static and outlives the fixture, so the plain one has to be put back for
    // tests that follow.
    ~FormatProviderTest() { StringTableUtils::customProvider = FormatValue; }

    World world;
    // Midnight UTC on 18 December 2025, the date that ShowsTimes expects for now.
    HeldClock clock{1'766'016'000'000};
};

struct Case {
    Value value;
    const char* format;
    const char* shown;
};

// One EXPECT_EQ serves all rows, so the message adds the value and the format; without them a
// failure would not tell which row it was.
void Check(std::initializer_list<Case> cases) {
    for (const auto& [value, format, shown] : cases)
        EXPECT_EQ(KorvaneFormatProvider::Format(value, format), shown) << value.Text() << " as " << format;
}

}

TEST_F(FormatProviderTest, ShowsNumbers) {
    // Short forms cut and don't round: 12'399 is 12.3K and 456'789 is 456K. A number after the
    // format moves the border where shortening begins: with 1000000, 456'789 stays whole, and with
    // AutoNumber;100000, 99'999 does too. Ordinals look at the last two digits, so 12 and 113 take
    // "th" while 22 takes "nd". The vertical short form keeps a point or comma on the line of the
    // digit before it, with a space in front to balance it.
    Check({
        {1234, "", "1234"},
        {1234, "N0", "1,234"},
        {0.5, "0.00", "0.50"},
        {1, "Plural; spin; spins", "1 spin"},
        {0, "Plural; spin; spins", "0 spins"},
        {3, "PluralState;is;are", "are"},
        {"1", "PluralState;is;are", "is"},
        {1, "Ordinal", "1st"},
        {4, "Ordinal", "4th"},
        {10, "Ordinal", "10th"},
        {12, "Ordinal", "12th"},
        {22, "Ordinal;Capitalize;Upper", "22ND"},
        {113, "Ordinal", "113th"},
        {100, "Ordinal", "100th"},
        {-1, "Ordinal", "-1th"},
        {2, "Ordinal;WithoutValue", "nd"},
        {12'370, "SimpleNumber", "12.3K"},
        {9'876, "SimpleSignificantNumber", "9,876"},
        {10'020, "SimpleSignificantNumber;-5", "10K"},
        {12'399, "SimpleSignificantNumber", "12.3K"},
        {456'789, "SimpleSignificantNumber", "456K"},
        {456'789, "SimpleSignificantNumber;1000000", "456,789"},
        {2'604'000, "SimpleSignificantNumber", "2.6M"},
        {45'678'901, "SimpleSignificantNumber", "45.6M"},
        {int64_t{2'345'678'901}, "SimpleSignificantNumber", "2.34B"},
        {int64_t{1'234'567'890'123}, "SimpleSignificantNumber", "1234B"},
        {500, "KiloNumber", "0.50K"},
        {1'234'567, "KiloNumber", "1,234K"},
        {int64_t{12'345'678'901}, "BillionNumber", "12B"},
        {99'999, "AutoNumber;100000", "99,999"},
        {123'456, "AutoNumber;100000", "123K"},
        {12, "VerticalNumber", "1\r\n2\r\n"},
        {12'370, "VerticalSimpleNumber", "1\r\n 2.\r\n3\r\nK"},
        {1'234, "VerticalSimpleNumber", " 1,\r\n2\r\n3\r\n4"},
        {7, "VerticalSimpleNumber", "7"},
        {5'000'000, "NumberUnit", "M"},
        {2.5f, "Multiplier;Rear", "2.5x"},
        {1500, "Multiplier;Upper", "X1,500"},
        {99, "BadgeNumber", "99"},
        {12, "BadgeNumber;9", "9+"},
    });
}

TEST_F(FormatProviderTest, ShowsTimes) {
    const int64_t now = Now();
    // 93'784 seconds are 1 day, 2 hours, 3 minutes and 4 seconds; without Day the day goes into
    // the hours, 26. DateInterval takes milliseconds and cuts, so one less than two days is 1 day.
    // Its argument names the smallest unit: 10'000'000 is 2 hours, but with "day" it is shown as 1
    // day. The argument of SymbolizedSeconds is how many units may appear, and empty ones don't
    // count: 86'405 with 2 gives 1D 5S.
    Check({
        {93'784, "ISO8601", "26:03:04"},
        {93'784, "ISO8601;Day", "01:02:03:04"},
        {3'725, "ISO8601;Day", "01:02:05"},
        {360'000, "ISO8601", "100:00:00"},
        {now, "TimestampToPeriod;-", "12-18-2025"},
        {int64_t{-5}, "TimestampToPeriod", "1/1/1970"},
        {172'800'000, "DateInterval", "2 days"},
        {172'799'999, "DateInterval", "1 day"},
        {10'000'000, "DateInterval;day", "1 day"},
        {10'000'000, "DateInterval", "2 hours"},
        {1'800'000, "DateInterval;hour", "1 hour"},
        {1'800'000, "DateInterval", "30 mins"},
        {-1, "DateInterval", "< 1 min"},
        {93'784, "SymbolizedSeconds", "1D"},
        {93'784, "SymbolizedSeconds;4", "1D 2H 3Min 4S"},
        {86'405, "SymbolizedSeconds;2", "1D 5S"},
        {0, "SymbolizedSeconds", ""},
        {3'725, "SymbolizedSeconds2", "1H"},
        {125, "SymbolizedSeconds2", "02:05"},
    });
}

TEST_F(FormatProviderTest, PutsValuesIntoTextsOfTheTable) {
    StringTableUtils::UpdateString(StringTableType::Content, {{"SYMBOL_NAME_5", "Wild"}});
    // The number in a key is not always the value's own. Tier 7 has its name under 7 but its style
    // and sprite under 2; club tier 20 takes name and sprite from 13 and the style from 5.
    StringTableUtils::UpdateString(StringTableType::Global, {{"GAME_TITLE_101", "Golden {0}"},
                                                             {"TIER_7", "Ruby"},
                                                             {"TIER_STYLE_2", "<b>{0}</b>"},
                                                             {"TIER_SPRITE_2", "[2]{0}"},
                                                             {"CLUB_TIER_13", "Top"},
                                                             {"CLUB_TIER_STYLE_5", "<i>{0}</i>"},
                                                             {"CLUB_TIER_SPRITE_13", "[13]{0}"},
                                                             {"CREDIT_COLOR_1", "<y>{0:SimpleNumber}"},
                                                             {"CREDIT_COLOR_4", "<r>{0:SimpleNumber}"},
                                                             {"LAST_DAYS_0", "today"},
                                                             {"LAST_DAYS_", "{0} days ago"},
                                                             {"LAST_HOURS", "{0:Plural; hour; hours}"},
                                                             {"LAST_MINS", "{0} min"},
                                                             {"LAST_JUSTNOW", "now"}});
    // Gives a timestamp that many minutes before the held clock; a negative count lies in the
    // future.
    const auto ago = [](int minutes) { return Now() - minutes * int64_t{60'000}; };
    // Sprite text wraps the styled name, which wraps the plain one: "[2]<b>Ruby</b>". Days are
    // capped, so 15 reads as "+ 10". Minutes are rounded up to the next five: 6 shows as 10, and
    // 56 becomes 60 and so 1 hour. Hours are cut: 160 minutes are 2. A time in the future counts
    // as now.
    Check({
        {101, "Content;Upper", "GOLDEN {0}"},
        {5, "Symbol", "Wild"},
        {7, "TierIcon", "[2]"},
        {7, "TierSpriteText", "[2]<b>Ruby</b>"},
        {20, "ClubTierSpriteText", "[13]<i>Top</i>"},
        {20, "ClubTierSprite", "[13]Top"},
        {1'000'000, "CreditColor", "<y>1.00M"},
        {1'000'000'000, "CreditColor", "<r>1.00B"},
        {0, "LastLoginDays", "today"},
        {4, "LastLoginDays", "4 days ago"},
        {15, "LastLoginDays", "+ 10 days ago"},
        {ago(-9), "LastHours", "now"},
        {ago(6), "LastHours", "10 min"},
        {ago(55), "LastHours", "55 min"},
        {ago(56), "LastHours", "1 hour"},
        {ago(160), "LastHours", "2 hours"},
    });
}

TEST_F(FormatProviderTest, CutsTextsByLetters) {
    // A text over the limit keeps one letter fewer than the limit and gets two dots: with 5, four
    // letters of "Zoë Ømark" remain, the space included. Letters are counted, not bytes; "ë" takes
    // two bytes in UTF-8, and a byte count would lose the space or split a letter.
    Check({{"Alexandria", "LimitedString", "Alexand.."},
           {"Jonathan", "LimitedString", "Jonathan"},
           {"Zoë Ømark", "LimitedString;5", "Zoë .."},
           {"Zoë", "Upper", "ZOË"}});
}

TEST_F(FormatProviderTest, RefusesWhatDoesNotFit) {
    // Wrong are, among others, a missing plural word, a missing or zero limit, a format name in
    // lower case and a number beyond 32 bits for Ordinal. The type matters as well:
    // TimestampToPeriod refuses a plain int 5, though ShowsTimes passes it an int64_t of -5.
    const std::pair<Value, const char*> cases[] = {
        {"many", "Plural;a;b"}, {1, "Plural;a"},          {1, "AutoNumber"},     {"abc", "LimitedString;0"},
        {5, "Upper"},           {5, "TimestampToPeriod"}, {"abc", "plural;a;b"}, {int64_t{1} << 40, "Ordinal"},
        {1, "BadgeNumber;x"},
    };
    for (const auto& [value, format] : cases) EXPECT_THROW(KorvaneFormatProvider::Format(value, format), FormatError);
}
