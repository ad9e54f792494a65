/*
 * Writes numbers by patterns and fills the numbered places of a text. FormatValue turns a number
 * into a Decimal, Format expands short patterns such as "N2" into full ones, and Picture draws the
 * digits by walking the pattern twice, first to count its places and then to write. Hexadecimal
 * goes past all this, straight to fmt. FormatText reads the braces itself and leaves showing an
 * argument to the function it is given.
 */
#include "engine/text/Format.h"

#include <fmt/core.h>

#include <charconv>
#include <cmath>
#include <cstdlib>

#include "engine/describe/Value.h"
#include "engine/text/Utf8.h"

namespace Engine {

namespace {

// A number by its decimal digits: 0.DIGITS times ten to the power of point.
struct Decimal {
    bool negative = false;
    std::string digits;  // without zeros at its ends
    // 1234.5 has the digits "12345" and point 4, 0.05 has "5" and point -1. Zero has no digits and
    // point 0.
    int point = 0;

    // Negates as unsigned, since the lowest int64_t has no positive counterpart. The sign must be
    // set before the digits, which read it. 1200 becomes "12" with point 4.
    explicit Decimal(int64_t number)
        : negative(number < 0),
          digits(std::to_string(negative ? 0 - static_cast<uint64_t>(number) : static_cast<uint64_t>(number))),
          point(static_cast<int>(digits.size())) {
        Trim();
    }
    // Of a binary fraction, as many digits count as its kind holds for certain.
    Decimal(double number, int precision) : negative(number < 0) {
        // The scientific form has one digit, a point, the other digits and the exponent. 123.456
        // with 7 digits is "1.234560e+02", which gives "123456" and point 3, one more than the
        // exponent because the point stands before the first digit.
        const std::string text = fmt::format("{:.{}e}", std::abs(number), precision - 1);
        const size_t exponent = text.find('e');
        digits = text.substr(0, 1) + text.substr(2, exponent - 2);
        point = std::atoi(text.c_str() + exponent + 1) + 1;
        Trim();
    }

    void Round(int decimals) {
        // How many digits stay. It is negative when even the first digit lies more than one place
        // behind the last decimal kept; then nothing is left and nothing rounds up.
        const int kept = point + decimals;
        if (kept >= static_cast<int>(digits.size())) return;
        // The first dropped digit decides alone. The sign is held apart, so a half goes away from
        // zero on both sides.
        const bool up = kept >= 0 && digits[kept] >= '5';
        digits.resize(std::max(kept, 0));
        if (up) {
            size_t last = digits.size();
            while (last > 0 && digits[last - 1] == '9') digits[--last] = '0';
            if (last > 0) {
                ++digits[last - 1];
            } else {
                // All kept digits were nines, or none was kept. 9.96 to one decimal turns "99"
                // into "00", then "100" with point 2, which is 10. 0.05 keeps no digit and becomes
                // "1" with point 0, which is 0.1.
                digits.insert(0, 1, '1');
                ++point;
            }
        }
        Trim();
    }

    // The digit that counts 10 to that power.
    char Digit(int power) const {
        // For 123.4, with point 3, power 0 is place 2, the "3", and power -1 is place 3, the "4".
        // Places outside the digits read as zeros, which fills up both ends.
        const int place = point - 1 - power;
        return place >= 0 && place < static_cast<int>(digits.size()) ? digits[place] : '0';
    }
    int WholeDigits() const { return digits.empty() ? 0 : std::max(point, 0); }
    int Decimals() const { return std::max(static_cast<int>(digits.size()) - point, 0); }

private:
    void Trim() {
        // Without any digit but zeros, npos + 1 wraps to 0 and the text becomes empty.
        digits.resize(digits.find_last_not_of('0') + 1);
        const size_t zeros = std::min(digits.find_first_not_of('0'), digits.size());
        digits.erase(0, zeros);
        // Each zero taken off the front moves the point by one: "05" with point 1 is "5" with
        // point 0.
        point = digits.empty() ? 0 : point - static_cast<int>(zeros);
    }
};

// Calls for each character of a pattern, and tells whether it stands for itself.
void Walk(std::string_view pattern, const std::function<void(char, bool literal)>& visit) {
    // The quotes themselves are not visited, and a quote that is never closed runs to the end. A
    // "\" as the last character stands for itself.
    for (size_t at = 0; at < pattern.size(); ++at) {
        const char c = pattern[at];
        if (c == '\\' && at + 1 < pattern.size()) {
            visit(pattern[++at], true);
        } else if (c == '\'' || c == '"') {
            while (++at < pattern.size() && pattern[at] != c) visit(pattern[at], true);
        } else {
            visit(c, std::string_view("0#.,%").find(c) == std::string_view::npos);
        }
    }
}

std::string Picture(Decimal number, std::string_view pattern) {
    int whole = 0, decimals = 0, leastWhole = 0, leastDecimals = 0, percents = 0;
    bool fraction = false, comma = false, groups = false;
    Walk(pattern, [&](char c, bool literal) {
        if (literal) return;
        // A comma groups only with a place for a digit on both sides before the point: "#,##0"
        // does, "0," doesn't.
        if (c == '.') fraction = true;
        else if (c == '%') ++percents;
        else if (c == ',') comma = whole > 0 && !fraction;
        else if (fraction) {
            ++decimals;
            if (c == '0') leastDecimals = decimals;
        } else {
            groups |= comma;
            ++whole;
            // After the first "0" the places to its right are shown too, so "0##" shows three
            // digits at least. Behind the point it is the last "0" that counts.
            if (c == '0' || leastWhole > 0) ++leastWhole;
        }
    });
    // Has to come before rounding: 0.256 as "0%" becomes 25.6 and then 26%. Zero keeps its point
    // at 0.
    number.point += number.digits.empty() ? 0 : 2 * percents;
    number.Round(decimals);

    // Asked after rounding, so -0.4 as "0" is "0" and not "-0".
    std::string text = number.negative && !number.digits.empty() ? "-" : "";
    const int shownDecimals = std::max(leastDecimals, number.Decimals());
    int power = std::max(whole, number.WholeDigits()) - 1;  // of the next digit before the point
    int waiting = whole, decimal = 0;
    fraction = false;
    Walk(pattern, [&](char c, bool literal) {
        if (literal || c == '%') {
            text += c;
        } else if (c == '.') {
            // A pattern such as ".0" has no place before the point, yet the whole digits must not
            // get lost: 12.5 stays "12.5".
            for (; whole == 0 && power >= 0; --power) text += number.Digit(power);
            if (!fraction && shownDecimals > 0) text += '.';
            fraction = true;
        } else if (c == ',') {
            return;
        } else if (fraction) {
            if (++decimal <= shownDecimals) text += number.Digit(-decimal);
        } else {
            // The first place takes all digits for which the pattern has none.
            for (--waiting; power >= waiting; --power) {
                if (power >= std::max(leastWhole, number.WholeDigits())) continue;
                text += number.Digit(power);
                if (groups && power > 0 && power % 3 == 0) text += ',';
            }
        }
    });
    return text;
}

std::string Format(const Decimal& number, std::string_view pattern) {
    int digits = 0;
    const char* const end = pattern.data() + pattern.size();
    // A letter with up to two more characters that read as a number. For a letter alone from_chars
    // gets an empty range, stops at its end and leaves digits at 0. The pattern must not be empty
    // here; FormatValue sees to that.
    const bool isShort = std::isalpha(static_cast<unsigned char>(pattern[0])) && pattern.size() <= 3 &&
                         std::from_chars(pattern.data() + 1, end, digits).ptr == end;
    // "N" alone has two decimals, "N0" has none.
    const std::string decimals = pattern.size() == 1 ? ".00" : digits > 0 ? "." + std::string(digits, '0') : "";
    switch (isShort ? pattern[0] : 0) {
    case 'N':
    case 'n': return Picture(number, "#,##0" + decimals);
    case 'F':
    case 'f': return Picture(number, "0" + decimals);
    case 'D':
    case 'd': return Picture(number, std::string(std::max(digits, 1), '0'));
    default: return Picture(number, pattern);
    }
}

}

std::string FormatValue(const Value& value, std::string_view pattern) {
    const auto number = Detail::NumberOf(value);
    if (pattern.empty() || !number || value.GetType()->EnumNumber(value.Data())) return value.Text();
    if (number->whole) {
        if (pattern[0] == 'X' || pattern[0] == 'x') {
            const int digits = std::atoi(std::string(pattern.substr(1)).c_str());
            // Cuts a four-byte number to its own width: -1 shows as eight F, not sixteen.
            const auto bits = value.GetType()->size == 4 ? static_cast<uint32_t>(number->integer)
                                                         : static_cast<uint64_t>(number->integer);
            return pattern[0] == 'X' ? fmt::format("{:0{}X}", bits, digits) : fmt::format("{:0{}x}", bits, digits);
        }
        return Format(Decimal(number->integer), pattern);
    }
    // Infinity and NaN have no digits or exponent that Decimal could read.
    if (!std::isfinite(number->real)) return value.Text();
    return Format(Decimal(number->real, value.As<float>() ? 7 : 15), pattern);
}

std::string FormatText(std::string_view text, std::span<const Value> arguments,
                       const std::function<std::string(const Value&, std::string_view)>& format) {
    std::string result;
    const char* at = text.data();
    const char* const end = at + text.size();
    // Reads a number at the current place and moves behind it and the blanks around it. from_chars
    // takes a minus sign, as "{0,-8}" needs, and reports a number too large for an int as an
    // error.
    const auto number = [&] {
        int read = 0;
        while (at != end && *at == ' ') ++at;
        const auto [stop, error] = std::from_chars(at, end, read);
        if (error != std::errc()) throw FormatError("expected a number after \"{\" or \",\" in: " + std::string(text));
        at = stop;
        while (at != end && *at == ' ') ++at;
        return read;
    };
    while (at != end) {
        const char c = *at++;
        if (c != '{' && c != '}') {
            result += c;
            continue;
        }
        // Comes before any reading of a number, so "{{0}}" shows "{0}" and uses no argument.
        if (at != end && *at == c) {
            result += *at++;
            continue;
        }
        if (c == '}') throw FormatError("a \"}\" without its \"{\" in: " + std::string(text));
        const int index = number();
        int width = 0;
        if (at != end && *at == ',') ++at, width = number();
        std::string_view pattern;
        if (at != end && *at == ':') {
            // The pattern ends at the next "}", even inside quotes.
            const char* const from = ++at;
            while (at != end && *at != '}') ++at;
            pattern = {from, at};
        }
        if (at == end || *at++ != '}') throw FormatError("a \"{\" without its \"}\" in: " + std::string(text));
        if (index < 0 || index >= static_cast<int>(arguments.size()))
            throw FormatError("there is no argument " + std::to_string(index) + " for: " + std::string(text));
        const Value& argument = arguments[index];
        // An argument that is none shows nothing but still gets its blanks.
        const std::string shown = argument.IsNone() ? "" : format(argument, pattern);
        // Counted in letters, not bytes, so "é" gets two blanks for a width of 3.
        const size_t letters = CountLetters(shown), wanted = std::abs(width);
        const std::string blanks(wanted > letters ? wanted - letters : 0, ' ');
        result += width < 0 ? shown + blanks : blanks + shown;
    }
    return result;
}

}
