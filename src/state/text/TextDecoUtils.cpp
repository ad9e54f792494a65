/*
 * Turns numbers, tiers, colours and enumeration values into the text that a player or a report
 * sees. The functions keep no state and can be called in any order. Most of the style functions
 * format an amount and wrap it by InStyle in a tag, and ToTitleCase serves both the tier names and
 * the enumeration names.
 */
#include "state/text/TextDecoUtils.h"

#include <cmath>

#include "core/text/FormatUtility.h"
#include "core/text/StringTableUtils.h"
#include "core/text/StringUtility.h"
#include "core/text/TimeText.h"
#include "engine/text/Utf8.h"
#include "state/rules/TierUtils.h"
#include "state/rules/TimeUtils.h"
#include "wire/enums/Lobby.h"

namespace Korvane::TextDecoUtils {

using FormatUtility::CommaNumberFormat;
using FormatUtility::SimpleNumberFormat;

namespace {

std::string InStyle(std::string_view style, std::string_view text) {
    return fmt::format("<style={}>{}</style>", style, text);
}

std::string ToTitleCase(std::string_view name) {
    std::string text = ToLower(name);
    // A letter is raised if no letter or digit stands before it, so "2ND_PRIZE" becomes
    // "2nd_Prize". The casts are needed because the character functions are undefined for negative
    // values.
    for (size_t i = 0; i < text.size(); ++i)
        if (i == 0 || !std::isalnum(static_cast<unsigned char>(text[i - 1])))
            text[i] = static_cast<char>(std::toupper(static_cast<unsigned char>(text[i])));
    return text;
}

}

std::string MinuteToTimeText(int64_t minute, std::string_view separator) {
    // Both parts are cut to whole units first: 90 minutes give one hour and 30 minutes. The
    // separator appears only if both have a text.
    const std::string hours = MsToTimeText(minute / 60 * TimeUtils::ONE_HOUR_MS);
    const std::string minutes = MsToTimeText(minute % 60 * TimeUtils::ONE_MIN_MS);
    return hours + std::string(hours.empty() || minutes.empty() ? "" : separator) + minutes;
}

std::string RatioToPercentage(float ratio, int digits) {
    // The scale keeps the wanted digits through the rounding: 0.1234 with one digit becomes 123.4,
    // is rounded to 123 and shown as "12.3%".
    const double scale = std::pow(10, digits);
    return Value(std::rint(ratio * 100 * scale) / scale).Text() + "%";
}

std::string NumberToOrdinal(int number, bool isUpper) {
    constexpr const char* ENDINGS[] = {"th", "st", "nd", "rd"};
    // A tens digit of 1 always takes "th": 112 gives "112th", while 22 gives "22nd". Last digits
    // above 3 fall back to the first ending.
    const int last = number / 10 % 10 == 1 ? 0 : number % 10;
    const std::string text = std::to_string(number) + ENDINGS[last > 0 && last < 4 ? last : 0];
    return isUpper ? ToUpper(text) : text;
}

std::string GetTierName(int tier, bool includeNumber, bool numberAsRoman, bool isCamelCase) {
    constexpr const char* NAMES[] = {"MINI", "MINOR", "MAJOR", "MEGA", "GRAND", "EPIC"};
    // The limit protects the table below: tier 14 would lead to index 6, one behind its end.
    if (tier < 0 || tier > 13) return "";
    // The first two tiers have names of their own, and from 2 on three share one: 5, 6 and 7 all
    // give index 3, "MEGA".
    const std::string name = NAMES[tier < 2 ? tier : (tier + 4) / 3];
    const int number = includeNumber ? TierUtils::GetTierNumber(tier) : 0;
    // Repeating 'I' makes a proper Roman number only up to 3.
    const std::string ending = numberAsRoman ? std::string(number, 'I') : std::to_string(number);
    // The case is changed before the number is added; otherwise "II" would turn into "Ii". A
    // number of 0 adds nothing.
    return (isCamelCase ? ToTitleCase(name) : name) + (number > 0 ? " " + ending : "");
}

std::string ConvertCoinStyleText(int64_t credit) { return InStyle("coin", CommaNumberFormat(credit)); }
std::string ConvertSimpleCoinStyleText(int64_t credit) {
    return credit ? InStyle("coin", SimpleNumberFormat(credit)) : "";
}
std::string ConvertSimpleGemStyleText(int64_t gem) { return gem ? InStyle("gem", SimpleNumberFormat(gem)) : ""; }
std::string ConvertVipStyleText(int64_t rp) { return InStyle("vip", CommaNumberFormat(rp)); }

std::string ConvertTierStyleText(int tier) {
    using StringTableUtils::GetGlobalText;
    // Two lookups: the tier's own name is put into the style text of its group.
    return GetGlobalText(fmt::format("TIER_STYLE_{}", TierUtils::GetTierGroup(tier)),
                         {GetGlobalText(fmt::format("TIER_{}", tier))});
}

std::string GetColorFormatText(std::string_view text, std::string_view colorName) {
    return fmt::format("<color={}>{}</color>", colorName, text);
}

std::string GetColorFormatText(std::string_view text, Color color) {
    std::string name = "#";
    // Gives "#rrggbbaa". Clamping keeps each part at two digits; 0.5 becomes 128 and so "80".
    for (const float part : {color.r, color.g, color.b, color.a})
        name += fmt::format("{:02x}", std::lround(Clamp01(part) * 255));
    return GetColorFormatText(text, name);
}

std::string ConvertSlotTagTypeToString(ClientModels::SlotFlagTagType type) {
    switch (type) {
        using enum ClientModels::SlotFlagTagType;
    case NEW: return "new";
    case FEATURED: return "featured";
    case POPULAR: return "popular";
    case INSTANT_BONUS: return "INS";
    case BUY_A_BONUS: return "BAB";
    case SUPER_BONUS: return "SPB";
    default: return "default";
    }
}

std::string EnumTypeToText(const Value& value, TextFormat format, std::string_view replaceUnderline) {
    std::string name = value.Text();
    // Comes before the change of case, so the replacement decides where ToTitleCase sees a new
    // word.
    StringUtility::ReplaceAll(name, "_", replaceUnderline);
    if (format == TextFormat::UPPER) return ToUpper(name);
    if (format == TextFormat::LOWER) return ToLower(name);
    name = ToTitleCase(name);
    // Camel case differs from Pascal case in the first letter only; later words keep their
    // capitals.
    return format == TextFormat::CAMEL_CASE ? name.replace(0, 1, ToLower(name.substr(0, 1))) : name;
}

}
