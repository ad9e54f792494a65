#pragma once

#include <string>
#include <string_view>
#include <vector>

// The countries that a player can be from, by their codes of two letters in either case.
namespace Korvane::CountryUtils {

inline std::string GetDefaultCountryCode() { return "US"; }
// In the order of their names.
const std::vector<std::string>& GetCountryCodeList();
bool ExistCountryCode(std::string_view countryCode);
// That of the default country for an unknown code.
std::string GetCountryName(std::string_view countryCode);

}
