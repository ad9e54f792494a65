/*
 * Turns a value into text by a named format or a number pattern. Format looks up the part before
 * the first ";" in FORMATS, parses the rest into Options and calls the function found; a name that
 * isn't in the table is used as a number pattern. Whole numbers are read through NumberOf, which
 * also takes numerals held as text. Input that doesn't fit ends in a FormatError, and much of the
 * wording comes from the string table, under keys made of a prefix and a number.
 */
#include "app/text/KorvaneFormatProvider.h"

#include <algorithm>
#include <charconv>
#include <limits>

#include "core/text/FormatUtility.h"
#include "core/text/StringTableUtils.h"
#include "engine/base/Dictionary.h"
#include "engine/text/Format.h"
#include "engine/text/Utf8.h"
#include "state/rules/ClubUtils.h"
#include "state/rules/TierUtils.h"
#include "state/rules/TimeUtils.h"

namespace Korvane {

using TimeUtils::ONE_DAY_MS;
using TimeUtils::ONE_HOUR_MS;
using TimeUtils::ONE_MIN_MS;

namespace {

// The whole text has to be the number: "12 " and "12a" are refused because reading ends before the
// text does, and so is a number out of the type's range.
template <class T>
T ReadNumber(std::string_view text) {
    T number{};
    const auto [end, error] = std::from_chars(text.data(), text.data() + text.size(), number);
    if (error != std::errc() || end != text.data() + text.size())
        throw FormatError("expected a number: " + std::string(text));
    return number;
}

// What stands behind the name of a format.
class Options {
public:
    // Drops the name and keeps what follows each ";" with its blanks. "Plural; spin; spins" gives
    // " spin" and " spins", which is how "1 spin" gets its blank, while a flag such as "Upper"
    // must follow its ";" directly. The options are views into the format, so they must not
    // outlive it.
    explicit Options(std::string_view text) {
        for (size_t end = text.find(';'); end != text.npos; end = text.find(';')) {
            text.remove_prefix(end + 1);
            all.push_back(text.substr(0, text.find(';')));
        }
    }

    bool Has(std::string_view option) const { return std::ranges::find(all, option) != all.end(); }
    bool IsFirst(std::string_view option) const { return !all.empty() && all[0] == option; }
    // Without a fallback the option is required. One that is there but empty counts as given.
    std::string_view Text(size_t index, const char* missing = nullptr) const {
        if (index < all.size()) return all[index];
        if (!missing) throw FormatError("a format lacks an option");
        return missing;
    }
    template <class T>
    T Number(T missing) const {
        // Reads the first option only. The fallback is for a format with no options at all; a
        // first option that isn't a number throws.
        return all.empty() ? missing : ReadNumber<T>(all[0]);
    }

    auto begin() const { return all.begin(); }
    auto end() const { return all.end(); }

private:
    std::vector<std::string_view> all;
};

template <class T = int>
T NumberOf(const Value& value) {
    if (const auto* const text = value.As<std::string>()) return ReadNumber<T>(*text);
    if (!Detail::NumberOf(value)) throw FormatError("expected a number: " + value.Text());
    const auto number = value.To<int64_t>();
    // Casting there and back shows whether the number fits: 3'000'000'000 read as an int throws
    // here and doesn't come out as some other number.
    if (number != static_cast<T>(number)) throw FormatError("the number is too large: " + value.Text());
    return static_cast<T>(number);
}
int64_t LongOf(const Value& value) { return NumberOf<int64_t>(value); }

const std::string& TextOf(const Value& value) {
    if (const auto* const text = value.As<std::string>()) return *text;
    throw FormatError("expected a text: " + value.Text());
}

std::string Fill(std::string_view text, std::initializer_list<Value> values) {
    return FormatText(text, {values.begin(), values.size()});
}

// Texts of the string table.
std::string Raw(const std::string& key) { return StringTableUtils::GetGlobalText(key); }
std::string Raw(const char* key, int number) { return Raw(key + std::to_string(number)); }
std::string Text(const char* key, int number, std::initializer_list<Value> values) {
    return StringTableUtils::GetGlobalText(key + std::to_string(number), values);
}

std::string NameOf(StringTableType table, const char* key, const Value& value, const Options& options) {
    // The number completes the key: "SYMBOL_NAME_" and 12 look up "SYMBOL_NAME_12".
    const std::string name = StringTableUtils::GetString(table, key + std::to_string(NumberOf(value)));
    return options.IsFirst("Upper") ? ToUpper(name) : name;
}

std::string PluralState(const Value& value, const Options& options) {
    // Both options are read before one is chosen, so a missing plural is noticed even when the
    // value is 1. Zero and negative numbers take the plural.
    const std::string_view one = options.Text(0), several = options.Text(1);
    return std::string(LongOf(value) == 1 ? one : several);
}

std::string Ordinal(const Value& value, const Options& options) {
    static constexpr const char* POSTFIX[3][4] = {
        {"th", "st", "nd", "rd"}, {"TH", "ST", "ND", "RD"}, {"Th", "St", "Nd", "Rd"}};
    const int number = NumberOf(value);
    const int last = number % 100;
    // The teens take "th" whatever their last digit: 113 leaves 13, whose tens digit is 1. 21 has
    // a tens digit of 2 and gets "st". 20 passes this test as well, but its last digit 0 picks
    // "th" from the table.
    const bool hasOwn = last >= 1 && last % 10 <= 3 && last / 10 != 1;
    int letters = 0;
    for (const std::string_view option : options) {
        // If both options are given, the later one wins.
        if (option == "Upper") letters = 1;
        if (option == "Capitalize") letters = 2;
    }
    return (options.Has("WithoutValue") ? "" : std::to_string(number)) + POSTFIX[letters][hasOwn ? last % 10 : 0];
}

// The digits that don't show are cut, so that no amount looks larger than it is.
std::string SimpleSignificantNumber(const Value& value, const Options& options) {
    struct Row {
        int64_t most;
        int64_t lastDigit;  // what the last one that shows counts
        double shown;       // how often that goes into the unit
        const char* pattern;
    };
    // Sorted by size, since the first row that the number fits into is taken. The last row reaches
    // the largest int64_t, so the search below can't come up empty.
    static constexpr Row ROWS[] = {
        {99'999, 100, 10, "##.#K"},
        {999'999, 1'000, 1, "###K"},
        {9'999'999, 10'000, 100, "#.##M"},
        {99'999'999, 100'000, 10, "##.#M"},
        {999'999'999, 1'000'000, 1, "###M"},
        {9'999'999'999, 10'000'000, 100, "#.##B"},
        {99'999'999'999, 100'000'000, 10, "##.#B"},
        {std::numeric_limits<int64_t>::max(), 1'000'000'000, 1, "###B"},
    };
    const int64_t number = LongOf(value), threshold = options.Number<int64_t>(0);
    // Without an option, or with one below 1, numbers under 10'000 are written out. A threshold of
    // 1'000'000 keeps 250'000 in full, and one of 1'000 turns 1'500 into 1.5K. Negative numbers
    // end up here too, as they are below any threshold.
    if (number < (threshold < 1 ? 10'000 : threshold)) return FormatUtility::CommaNumberFormat(number);
    const Row& row = *std::ranges::find_if(ROWS, [number](const Row& each) { return number <= each.most; });
    // The first division is between integers and does the cutting; the second only places the
    // decimal point. 1'234'567 becomes 123 and then 1.23, and 99'999 becomes 999 and then 99.9,
    // not 100.
    return FormatValue(number / row.lastDigit / row.shown, row.pattern);
}

// Below one unit it shows two decimals, so 250 in K is "0.25K". From one unit on the rest is cut
// off: 1'999 is "1K".
template <int64_t UNIT, char LETTER>
std::string FormattedNumber(const Value& value, const Options&) {
    const int64_t number = LongOf(value);
    return (number < UNIT ? FormatValue(static_cast<double>(number) / UNIT, "0.00")
                          : FormatUtility::CommaNumberFormat(number / UNIT)) +
           LETTER;
}

std::string VerticalNumber(const Value& value, const Options&) {
    const std::string text = value.Text();
    std::string lines;
    // The loop has no step of its own, because ReadUtf8 moves the position past the letter it
    // reads. Going by letters and not bytes keeps longer UTF-8 sequences whole.
    for (size_t at = 0; at < text.size();) {
        AppendUtf8(lines, ReadUtf8(text, at));
        lines += "\r\n";
    }
    return lines;
}

// A separator stays on the line of its digit, and a blank before that keeps the digits in one column.
std::string VerticalSimpleNumber(const Value& value, const Options&) {
    const std::string text = FormatUtility::SimpleNumberFormat(LongOf(value));
    const auto isSeparator = [](char c) { return c == '.' || c == ','; };
    std::string lines;
    for (const char c : text) {
        // The break goes before each character except the first and the separators, so unlike
        // VerticalNumber the text doesn't end in one.
        if (!lines.empty() && !isSeparator(c)) lines += "\r\n";
        lines += c;
    }
    // "1.5K" gets the blank at the very front, before the 1. In "12.5K" the 2 carries the point,
    // and it stands at index 3, after the first digit and the two characters of the line break.
    if (text.size() > 1 && isSeparator(text[1])) lines.insert(0, " ");
    else if (text.size() > 2 && text[2] == '.') lines.insert(3, " ");
    return lines;
}

std::string LimitedString(const Value& value, const Options& options) {
    const std::string& text = TextOf(value);
    const int limit = options.Number(8);
    if (limit < 1) throw FormatError("LimitedString needs a limit of 1 at least");
    if (CountLetters(text) <= static_cast<size_t>(limit)) return text;
    // One letter more than the limit leaves is given up for the dots: with the default of 8, a
    // text of nine letters keeps seven and gets "..", while one of eight is returned whole.
    return std::string(FirstLetters(text, limit - 1)) + "..";
}

// The first option is the number from which the short form is used. It is required, and a value
// equal to it is already shortened.
std::string AutoNumber(const Value& value, const Options& options) {
    const int64_t number = LongOf(value);
    return number < ReadNumber<int64_t>(options.Text(0)) ? FormatUtility::CommaNumberFormat(number)
                                                         : FormatUtility::SimpleNumberFormat(number);
}

// The key goes by the group of the tier, whereas TierName uses the tier itself. The texts nest:
// the name is put into the style text, and for TierSpriteText that goes into the sprite text.
std::string TierText(const char* key, const Value& tier, std::initializer_list<Value> values) {
    return Text(key, TierUtils::GetTierGroup(NumberOf(tier)), values);
}
std::string TierName(const Value& tier) { return Text("TIER_", NumberOf(tier), {}); }
std::string TierStyleText(const Value& tier) { return TierText("TIER_STYLE_", tier, {TierName(tier)}); }

// Writes 2.5 as "x2.5", or as "2.5X" with the options Rear and Upper in either order. It reads a
// float and doesn't use NumberOf, so that a numeral with a fraction held as text is accepted.
std::string Multiplier(const Value& value, const Options& options) {
    const auto* const text = value.As<std::string>();
    if (!text && !Detail::NumberOf(value)) throw FormatError("expected a number: " + value.Text());
    const std::string number = FormatValue(text ? ReadNumber<float>(*text) : value.To<float>(), "#,##0.#");
    const std::string sign = options.Has("Upper") ? "X" : "x";
    return options.Has("Rear") ? number + sign : sign + number;
}

std::string BadgeNumber(const Value& value, const Options& options) {
    const int number = NumberOf(value), most = options.Number(99);
    // With the default limit 99 stays "99", and 100 becomes "99+".
    return number <= most ? std::to_string(number) : std::to_string(most) + "+";
}

std::string Iso8601(const Value& value, const Options& options) {
    // The value is in seconds, while the helpers take milliseconds.
    const int64_t milliseconds = LongOf(value) * 1000;
    if (options.IsFirst("Day"))
        if (const auto [day, hour, min, sec] = TimeUtils::TimestampMSToDHMS(milliseconds); day >= 1)
            return Fill("{0:00}:{1:00}:{2:00}:{3:00}", {day, hour, min, sec});
    const auto [_, hour, min, sec] = TimeUtils::TimestampMSToHMS(milliseconds);
    return Fill("{0:00}:{1:00}:{2:00}", {hour, min, sec});
}

std::string TimestampToPeriod(const Value& value, const Options& options) {
    // Only a value stored as int64_t is taken; a numeral held as text is refused here, unlike in
    // the formats that use LongOf.
    const auto* const timestamp = value.As<int64_t>();
    if (!timestamp) throw FormatError("expected a timestamp: " + value.Text());
    const Date date = TimeUtils::ParseTimestampToDateTime(*timestamp);
    const std::string separator(options.Text(0, "/"));
    return std::to_string(date.month) + separator + std::to_string(date.day) + separator + std::to_string(date.year);
}

// One unit at least is told where the option names it: "1 hour" for 20 minutes.
std::string DateInterval(const Value& value, const Options& options) {
    struct Unit {
        int64_t length;
        const char *name, *one, *several;
    };
    // Longest first, because the first unit that fits ends the search.
    static constexpr Unit UNITS[] = {{ONE_DAY_MS, "day", "1 day", " days"},
                                     {ONE_HOUR_MS, "hour", "1 hour", " hours"},
                                     {ONE_MIN_MS, "min", "1 min", " mins"}};
    const int64_t interval = LongOf(value);
    const std::string_view least = options.Text(0, "");
    for (const auto& [length, name, one, several] : UNITS) {
        // From two units on the number is cut, not rounded: 47 hours are still "1 day", and 48 are
        // "2 days".
        if (interval >= 2 * length) return std::to_string(interval / length) + several;
        if (interval >= length || least.find(name) != least.npos) return one;
    }
    return "< 1 min";
}

std::string LastLoginDays(const Value& value, const Options&) {
    const int days = NumberOf(value);
    // Today and yesterday's counts, 0 and 1, have texts of their own under "LAST_DAYS_0" and
    // "LAST_DAYS_1". Other counts are filled into "LAST_DAYS_", with "+ 10" standing for 11 and
    // above.
    if (days == 0 || days == 1) return Raw("LAST_DAYS_", days);
    return StringTableUtils::GetGlobalText("LAST_DAYS_", {days > 10 ? Value("+ 10") : Value(days)});
}

std::string LastHours(const Value& value, const Options&) {
    const auto text = [](const char* key, Value number) {
        return StringTableUtils::GetGlobalText(key, {std::move(number)});
    };
    const int64_t elapsed = TimeUtils::GetTimeStamp() - LongOf(value);
    if (const int hours = static_cast<int>(elapsed / ONE_HOUR_MS); hours >= 1) return text("LAST_HOURS", hours);
    // A time that lies slightly ahead of the clock gives a negative difference and is told as just
    // now too.
    if (elapsed < 6 * ONE_MIN_MS) return Raw("LAST_JUSTNOW");
    // Rounds up to the next five minutes: 6 becomes 10, 10 stays, and 56 becomes 60, which the
    // next line tells as one hour.
    const int64_t minutes = (elapsed / ONE_MIN_MS + 4) / 5 * 5;
    return minutes == 60 ? text("LAST_HOURS", 1) : text("LAST_MINS", minutes);
}

std::string CreditText(const char* key, const Value& value) {
    static constexpr int64_t CREDIT_RANGE[] = {1'000'000, 10'000'000, 100'000'000, 1'000'000'000};
    const int64_t credit = LongOf(value);
    // Counts the bounds that the credit has reached: 999'999 gives 0, 1'000'000 gives 1, and
    // 1'000'000'000 or more gives 4. So each prefix needs texts from 0 to 4.
    return Text(key, static_cast<int>(std::ranges::upper_bound(CREDIT_RANGE, credit) - CREDIT_RANGE), {credit});
}

// Tiers outside 0 to 13 use the nearest end, so that 20 reads the texts of 13. The formats for
// plain tiers have no such limit.
int ClubTierOf(const Value& value) { return std::clamp(NumberOf(value), 0, 13); }
std::string ClubTierName(const Value& tier) { return Raw("CLUB_TIER_", ClubTierOf(tier)); }
std::string ClubTierStyleText(const Value& tier) {
    return Text("CLUB_TIER_STYLE_", ClubUtils::GetClubTierGroup(ClubTierOf(tier)), {ClubTierName(tier)});
}
std::string ClubTierSprite(const Value& tier, std::string name) {
    return Text("CLUB_TIER_SPRITE_", ClubTierOf(tier), {std::move(name)});
}

// Writes the largest parts that aren't zero, as many as the first option says and one by default.
// 90'000 seconds are "1D", or "1D 1H" with 2. Zero seconds give an empty text.
std::string SymbolizedSeconds(const Value& value, const Options& options) {
    // The 64-bit factor keeps the product from overflowing an int, which it would from about 2.1
    // million seconds on.
    const auto [day, hour, min, sec] = TimeUtils::TimestampMSToDHMS(NumberOf(value) * int64_t{1000});
    const std::pair<int, const char*> parts[] = {{day, "D"}, {hour, "H"}, {min, "Min"}, {sec, "S"}};
    int left = std::max(options.Number(1), 1);
    std::string text;
    for (const auto& [number, unit] : parts) {
        // A part that is zero is skipped before the count goes down, so it uses up no place:
        // 86'460 seconds with 2 parts are "1D 1Min".
        if (number <= 0 || left-- <= 0) continue;
        if (!text.empty()) text += ' ';
        text += std::to_string(number) + unit;
    }
    return text;
}

std::string SymbolizedSeconds2(const Value& value, const Options& options) {
    const auto [day, hour, min, sec] = TimeUtils::TimestampMSToDHMS(NumberOf(value) * int64_t{1000});
    // Below an hour it is a clock, 125 seconds being "02:05" and zero "00:00". The options matter
    // only from an hour on.
    return day > 0 || hour > 0 ? SymbolizedSeconds(value, options) : Fill("{0:00}:{1:00}", {min, sec});
}

using V = const Value&;
using O = const Options&;

// The names that texts can use. The entries are plain function pointers, so a lambda added here
// must not capture anything; it can only fix a key or combine the functions above.
const OrderedMap<std::string, std::string (*)(V, O)> FORMATS{
    {"Plural", [](V value, O options) { return std::to_string(NumberOf(value)) + PluralState(value, options); }},
    {"PluralState", PluralState},
    {"Ordinal", Ordinal},
    {"Upper", [](V value, O) { return ToUpper(TextOf(value)); }},
    {"Lower", [](V value, O) { return ToLower(TextOf(value)); }},

    {"SimpleNumber", [](V value, O) { return FormatUtility::SimpleNumberFormat(LongOf(value)); }},
    {"SimpleSignificantNumber", SimpleSignificantNumber},
    {"CommaNumber", [](V value, O) { return FormatUtility::CommaNumberFormat(LongOf(value)); }},
    {"KiloNumber", FormattedNumber<1'000, 'K'>},
    {"MillionNumber", FormattedNumber<1'000'000, 'M'>},
    {"BillionNumber", FormattedNumber<1'000'000'000, 'B'>},
    {"AutoNumber", AutoNumber},
    {"VerticalNumber", VerticalNumber},
    {"VerticalSimpleNumber", VerticalSimpleNumber},
    {"NumberUnit", [](V value, O) { return FormatUtility::NumberUnit(LongOf(value)); }},
    {"Multiplier", Multiplier},
    {"BadgeNumber", BadgeNumber},
    {"CreditColor", [](V value, O) { return CreditText("CREDIT_COLOR_", value); }},
    {"SimpleCreditColorNumber", [](V value, O) { return CreditText("CREDIT_SIMPLE_COLOR_", value); }},

    {"LimitedString", LimitedString},
    {"Content", [](V value, O options) { return NameOf(StringTableType::Global, "GAME_TITLE_", value, options); }},
    {"Symbol", [](V value, O options) { return NameOf(StringTableType::Content, "SYMBOL_NAME_", value, options); }},

    {"TierIcon", [](V value, O) { return TierText("TIER_SPRITE_", value, {""}); }},
    {"TierSpriteText", [](V value, O) { return TierText("TIER_SPRITE_", value, {TierStyleText(value)}); }},
    {"TierStyleText", [](V value, O) { return TierStyleText(value); }},
    {"TierStyleName", [](V value, O) { return TierText("TIER_STYLE_NAME_", value, {}); }},
    {"TierName", [](V value, O) { return TierName(value); }},
    {"ClubTierName", [](V value, O) { return ClubTierName(value); }},
    {"ClubTierSpriteText", [](V value, O) { return ClubTierSprite(value, ClubTierStyleText(value)); }},
    {"ClubTierStyleText", [](V value, O) { return ClubTierStyleText(value); }},
    {"ClubTierSprite", [](V value, O) { return ClubTierSprite(value, ClubTierName(value)); }},

    {"ISO8601", Iso8601},
    {"TimestampToPeriod", TimestampToPeriod},
    {"DateInterval", DateInterval},
    {"LastLoginDays", LastLoginDays},
    {"LastHours", LastHours},
    {"SymbolizedSeconds", SymbolizedSeconds},
    {"SymbolizedSeconds2", SymbolizedSeconds2},
};

}

std::string KorvaneFormatProvider::Format(const Value& value, std::string_view format) {
    if (format.empty()) return value.Text();
    // Without a ";" the search gives npos, and the whole format is taken as the name.
    if (const auto* const named = FORMATS.Find(format.substr(0, format.find(';'))))
        return (*named)(value, Options(format));
    // What isn't in the table, such as "#,##0", can only be a pattern, and that makes sense for
    // numbers alone.
    if (!Detail::NumberOf(value)) throw FormatError("there is no format \"" + std::string(format) + "\" for a text");
    return FormatValue(value, format);
}

}
