/*
 * Writes numbers with commas or a short unit, and reads colours from hex digits. The int and
 * double overloads of CommaNumberFormat end in the int64_t one, which SimpleNumberFormat also uses
 * for its whole part. SimpleNumberFormat and NumberUnit take their letter from the same table
 * through UnitOf, so a new unit reaches both.
 */
#include "core/text/FormatUtility.h"

#include <charconv>
#include <limits>
#include <stdexcept>

namespace RedoDoror {

namespace {

struct Unit {
    int64_t size;
    const char* letter;
};
constexpr Unit UNITS[] = {{1'000'000'000'000, "T"}, {1'000'000'000, "B"}, {1'000'000, "M"}, {1'000, "K"}};

// The first match counts, so UNITS must stay in falling order: 1,500,000 has to stop at "M" before
// it meets "K". Null below 1,000, and so for negative numbers too.
const Unit* UnitOf(int64_t number) {
    for (const Unit& unit : UNITS)
        if (number >= unit.size) return &unit;
    return nullptr;
}

}

std::string FormatUtility::CommaNumberFormat(int64_t number) {
    std::string text = std::to_string(number);
    const size_t first = number < 0 ? 1 : 0;
    // Works from the back, so that a new comma doesn't move the places still to come: 1234567 gets
    // one at 4, then one at 1. The sign is left out of the count, or -123456 would begin with
    // "-,".
    for (size_t place = text.size(); place > first + 3;) text.insert(place -= 3, 1, ',');
    return text;
}

std::string FormatUtility::CommaNumberFormat(int number) { return CommaNumberFormat(int64_t{number}); }

std::string FormatUtility::CommaNumberFormat(double number) {
    using Limits = std::numeric_limits<int64_t>;
    if (std::isnan(number)) return "0";
    // 2^63 is the first double beyond int64_t, and casting it or an infinity would be undefined,
    // so such numbers stop at the limits.
    if (std::abs(number) >= 0x1p63) return CommaNumberFormat(number < 0 ? Limits::min() : Limits::max());
    return CommaNumberFormat(static_cast<int64_t>(number));
}

std::string FormatUtility::SimpleNumberFormat(int64_t number) {
    // Negative numbers leave here as well. What goes on is at least 10,000, so UnitOf finds a unit
    // and the pointer below is never null.
    if (number < 10'000) return CommaNumberFormat(number);
    const auto [unit, letter] = *UnitOf(number);
    const int64_t whole = number / unit;
    std::string text = CommaNumberFormat(whole);
    if (whole < 100) {
        // 12,345 has 345 left over, 345 / 10 is 34 hundredths, and with two whole digits only the
        // 3 is written: "12.3K". 1,234,567 gives 23 hundredths and, with one whole digit, "1.23M".
        const int64_t hundredths = number % unit / (unit / 100);
        text += '.';
        text += static_cast<char>('0' + hundredths / 10);
        if (whole < 10) text += static_cast<char>('0' + hundredths % 10);
    }
    return text + letter;
}

std::string FormatUtility::NumberUnit(int64_t number) {
    const Unit* const unit = UnitOf(number);
    return unit ? unit->letter : "";
}

Color FormatUtility::GetColor(std::string_view hexValue) {
    if (hexValue.empty()) return {};
    const auto part = [&](size_t at) {
        int number = -1;
        // The start is held within the text, as substr would throw std::out_of_range behind its
        // end. A short text thus fails the length check below and gets the exception that callers
        // expect.
        const std::string_view digits = hexValue.substr(std::min(at, hexValue.size()), 2);
        const char* const end = digits.data() + digits.size();
        if (digits.size() < 2 || digits[0] == '-' || std::from_chars(digits.data(), end, number, 16).ptr != end)
            throw std::invalid_argument("expected a colour as RRGGBB: " + std::string(hexValue));
        return number;
    };
    return GetColor(part(0), part(2), part(4), 255);
}

}
