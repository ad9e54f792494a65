#pragma once

#include "core/Namespaces.h"
#include "engine/describe/Value.h"
#include "wire/messages/Forward.h"

// Numbers, ranks and tiers as the player reads them.
namespace Korvane::TextDecoUtils {

// "1 hour" + separator + "30 minutes", without a part that is 0. For seconds see MsToTimeText.
std::string MinuteToTimeText(int64_t minute, std::string_view separator = {});
std::string RatioToPercentage(float ratio, int digits = 0);
std::string NumberToOrdinal(int number, bool isUpper = false);
constexpr std::string_view GetGenericRankName(int rank) { return rank == 1 ? "GOLD" : rank == 2 ? "SILVER" : "BRONZE"; }
// "MEGA", "MEGA 2" or "Mega II". Empty above the last tier that has a name.
std::string GetTierName(int tier, bool includeNumber, bool numberAsRoman, bool isCamelCase);

// With the tags that give them their look. The short forms are empty for 0.
std::string ConvertCoinStyleText(int64_t credit);
std::string ConvertSimpleCoinStyleText(int64_t credit);
std::string ConvertSimpleGemStyleText(int64_t gem);
std::string ConvertVipStyleText(int64_t rp);
std::string ConvertTierStyleText(int tier);
std::string GetColorFormatText(std::string_view text, std::string_view colorName);
std::string GetColorFormatText(std::string_view text, Color color);
// What stands between two such amounts.
constexpr std::string_view ConvertAndSymbol(int64_t a, int64_t b) { return a != 0 && b != 0 ? " & " : ""; }

// As the reports name it.
std::string ConvertSlotTagTypeToString(ClientModels::SlotFlagTagType type);

enum class TextFormat { UPPER, LOWER, CAMEL_CASE, PASCAL_CASE };
// The name of an enumeration's value: GRAND_JACKPOT as "Grand Jackpot".
std::string EnumTypeToText(const Value& value, TextFormat format, std::string_view replaceUnderline = "_");

}
