/*
 * Checks the formatting of numbers, the reading of colors and the comparison by operator text,
 * mostly at the borders where a result changes its form.
 */
#include "core/text/FormatUtility.h"

#include <gtest/gtest.h>

#include <stdexcept>

using namespace RedoDoror;
using namespace RedoDoror::FormatUtility;

TEST(FormatUtility, AbbreviatesWithoutEverShowingMoreThanThereIs) {
    const std::pair<int64_t, const char*> cases[] = {
        {0, "0"},
        {-50'000, "-50,000"},
        {INT64_MIN, "-9,223,372,036,854,775,808"},
        {9'999, "9,999"},
        {10'000, "10.0K"},
        {10'099, "10.0K"},
        {10'100, "10.1K"},
        {99'999, "99.9K"},
        {100'000, "100K"},
        {999'999, "999K"},
        {1'000'000, "1.00M"},
        {1'009'999, "1.00M"},
        {1'050'000, "1.05M"},
        {9'999'999, "9.99M"},
        {10'000'000, "10.0M"},
        {999'999'999, "999M"},
        {1'000'000'000, "1.00B"},
        {999'999'999'999, "999B"},
        {1'000'000'000'000, "1.00T"},
        {99'999'999'999'999, "99.9T"},
        {100'000'000'000'000, "100T"},
        {INT64_MAX, "9,223,372T"},
    };
    // Digits are cut, not rounded: 10'099 stays 10.0K. Below 10'000 and for negatives the number
    // is written out, and T is the largest unit.
    for (const auto& [number, text] : cases) EXPECT_EQ(SimpleNumberFormat(number), text);
    // 1'000 already has the unit K, though SimpleNumberFormat still writes numbers of that size in
    // full.
    EXPECT_EQ(NumberUnit(-5'000) + NumberUnit(999) + NumberUnit(1'000) + NumberUnit(1'000'000'000'000), "KT");
}

TEST(FormatUtility, GroupsDigitsAndCutsFractions) {
    const std::pair<double, const char*> cases[] = {
        {1234.99, "1,234"}, {-0.7, "0"}, {-1000, "-1,000"}, {NAN, "0"}, {1e300, "9,223,372,036,854,775,807"}};
    // Fractions are cut towards zero, without leaving a minus on 0; too large a number stops at
    // the int64_t maximum.
    for (const auto& [number, text] : cases) EXPECT_EQ(CommaNumberFormat(number), text);
}

TEST(FormatUtility, ReadsColors) {
    // The last pair, cc, is ignored: alpha is 255.
    EXPECT_EQ(GetColor("ff8000cc"), GetColor(255, 128, 0, 255));
    EXPECT_EQ(GetColor(""), Color());
    for (const char* broken : {"FF80", "#FF8000", "FF80G0", "-1-1-1", "F"})
        EXPECT_THROW(GetColor(broken), std::invalid_argument) << broken;
}

TEST(FormatUtility, ComparesByAnOperatorsText) {
    const auto results = [](int a, int b) {
        std::string holds;
        // The last two aren't operators and never hold.
        for (const char* op : {"<", ">", "<=", ">=", "==", "!=", "=", ""})
            holds += CompareOperator(op, a, b) ? '1' : '0';
        return holds;
    };
    EXPECT_EQ(results(1, 2), "10100100");
    EXPECT_EQ(results(2, 2), "00111000");
    EXPECT_EQ(results(3, 2), "01010100");
}
