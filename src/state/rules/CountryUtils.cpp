/*
 * Looks countries up in a fixed table of codes and English names. FindCountry is the one search
 * behind both the check for a code and the name of a code, so the two agree on what is known. The
 * table's order matters only to the code list, which passes it on to its callers. Nothing changes
 * after the list has been built on its first use.
 */
#include "state/rules/CountryUtils.h"

#include <algorithm>

#include "engine/text/Utf8.h"

namespace Korvane::CountryUtils {

namespace {

// The views point at string literals, which last as long as the program. A new row needs its code
// in capitals, since the search raises only the code it is given, and its place by name, since
// nothing sorts the table later.
struct Country {
    std::string_view code, name;
};
// By name.
// clang-format off
constexpr Country COUNTRIES[] = {
    {"AF", "Afghanistan"}, {"AL", "Albania"}, {"DZ", "Algeria"}, {"AD", "Andorra"}, {"AO", "Angola"},
    {"AG", "Antigua and Barbuda"}, {"AR", "Argentina"}, {"AM", "Armenia"}, {"AW", "Aruba"}, {"AU", "Australia"},
    {"AT", "Austria"}, {"AZ", "Azerbaijan"}, {"BS", "Bahamas"}, {"BH", "Bahrain"}, {"BD", "Bangladesh"},
    {"BB", "Barbados"}, {"BY", "Belarus"}, {"BE", "Belgium"}, {"BZ", "Belize"}, {"BJ", "Benin"}, {"BT", "Bhutan"},
    {"BO", "Bolivia"}, {"BQ", "Bonaire"}, {"BA", "Bosnia and Herzegovina"}, {"BW", "Botswana"}, {"BR", "Brazil"},
    {"BN", "Brunei Darussalam"}, {"BG", "Bulgaria"}, {"BF", "Burkina Faso"}, {"BI", "Burundi"}, {"KH", "Cambodia"},
    {"CM", "Cameroon"}, {"CA", "Canada"}, {"CF", "Central African Republic"}, {"CL", "Chile"}, {"CN", "China"},
    {"CO", "Colombia"}, {"CR", "Costa Rica"}, {"CI", "Côte d'Ivoire"}, {"HR", "Croatia"}, {"CU", "Cuba"},
    {"CW", "Curaçao"}, {"CY", "Cyprus"}, {"CZ", "Czechia"}, {"DK", "Denmark"}, {"DJ", "Djibouti"}, {"DM", "Dominica"},
    {"DO", "Dominican Republic"}, {"EC", "Ecuador"}, {"EG", "Egypt"}, {"SV", "El Salvador"},
    {"GQ", "Equatorial Guinea"}, {"ER", "Eritrea"}, {"EE", "Estonia"}, {"ET", "Ethiopia"}, {"FJ", "Fiji"},
    {"FI", "Finland"}, {"FR", "France"}, {"PF", "French Polynesia"}, {"GA", "Gabon"}, {"GM", "Gambia"},
    {"GE", "Georgia"}, {"DE", "Germany"}, {"GH", "Ghana"}, {"GI", "Gibraltar"}, {"GR", "Greece"}, {"GL", "Greenland"},
    {"GP", "Guadeloupe"}, {"GU", "Guam"}, {"GT", "Guatemala"}, {"GN", "Guinea"}, {"GY", "Guyana"}, {"HT", "Haiti"},
    {"HN", "Honduras"}, {"HK", "Hong Kong"}, {"HU", "Hungary"}, {"IS", "Iceland"}, {"IN", "India"}, {"ID", "Indonesia"},
    {"IR", "Iran"}, {"IQ", "Iraq"}, {"IE", "Ireland"}, {"IM", "Isle of Man"}, {"IL", "Israel"}, {"IT", "Italy"},
    {"JM", "Jamaica"}, {"JP", "Japan"}, {"JE", "Jersey"}, {"JO", "Jordan"}, {"KZ", "Kazakhstan"}, {"KE", "Kenya"},
    {"KI", "Kiribati"}, {"KW", "Kuwait"}, {"KG", "Kyrgyzstan"}, {"LA", "Lao People's Democratic Republic"},
    {"LV", "Latvia"}, {"LB", "Lebanon"}, {"LS", "Lesotho"}, {"LR", "Liberia"}, {"LY", "Libya"}, {"LI", "Liechtenstein"},
    {"LT", "Lithuania"}, {"LU", "Luxembourg"}, {"MO", "Macao"}, {"MG", "Madagascar"}, {"MW", "Malawi"},
    {"MY", "Malaysia"}, {"MV", "Maldives"}, {"ML", "Mali"}, {"MT", "Malta"}, {"MU", "Mauritius"}, {"MX", "Mexico"},
    {"MD", "Moldova"}, {"MC", "Monaco"}, {"MN", "Mongolia"}, {"ME", "Montenegro"}, {"MA", "Morocco"},
    {"MZ", "Mozambique"}, {"MM", "Myanmar"}, {"NA", "Namibia"}, {"NR", "Nauru"}, {"NP", "Nepal"}, {"NL", "Netherlands"},
    {"NZ", "New Zealand"}, {"NI", "Nicaragua"}, {"NE", "Niger"}, {"NG", "Nigeria"}, {"MK", "North Macedonia"},
    {"MP", "Northern Mariana Islands"}, {"NO", "Norway"}, {"OM", "Oman"}, {"PK", "Pakistan"}, {"PW", "Palau"},
    {"PS", "Palestine"}, {"PA", "Panama"}, {"PG", "Papua New Guinea"}, {"PY", "Paraguay"}, {"PE", "Peru"},
    {"PH", "Philippines"}, {"PL", "Poland"}, {"PT", "Portugal"}, {"PR", "Puerto Rico"}, {"QA", "Qatar"},
    {"KR", "Republic of Korea"}, {"ZA", "Republic of South Africa"}, {"CD", "Republic of the Congo"}, {"RE", "Reunion"},
    {"RO", "Romania"}, {"RU", "Russian Federation"}, {"RW", "Rwanda"}, {"SA", "Saudi Arabia"}, {"SN", "Senegal"},
    {"RS", "Serbia"}, {"SL", "Sierra Leone"}, {"SG", "Singapore"}, {"SK", "Slovakia"}, {"SI", "Slovenia"},
    {"SO", "Somalia"}, {"SS", "South Sudan"}, {"ES", "Spain"}, {"LK", "Sri Lanka"}, {"SD", "Sudan"}, {"SR", "Suriname"},
    {"SE", "Sweden"}, {"CH", "Switzerland"}, {"SY", "Syrian Arab Republic"}, {"TW", "Taiwan"}, {"TJ", "Tajikistan"},
    {"TZ", "Tanzania"}, {"TH", "Thailand"}, {"TL", "Timor-Leste"}, {"TG", "Togo"}, {"TO", "Tonga"},
    {"TT", "Trinidad and Tobago"}, {"TN", "Tunisia"}, {"TR", "Turkey"}, {"TM", "Turkmenistan"}, {"UG", "Uganda"},
    {"UA", "Ukraine"}, {"AE", "United Arab Emirates"}, {"GB", "United Kingdom"}, {"US", "United States of America"},
    {"VI", "United States Virgin Islands"}, {"UY", "Uruguay"}, {"UZ", "Uzbekistan"}, {"VU", "Vanuatu"},
    {"VE", "Venezuela"}, {"VN", "VietNam"}, {"YE", "Yemen"}, {"ZM", "Zambia"}, {"ZW", "Zimbabwe"},
};
// clang-format on

const Country* FindCountry(std::string_view code) {
    // Compares the code alone, through the projection, and runs through the table from the start.
    // "kr" becomes "KR" and is found; an empty text, a full country name or a code with a space
    // behind it is not. The raised copy is gone after this line, but the result points into the
    // table and not into the copy.
    const auto found = std::ranges::find(COUNTRIES, Engine::ToUpper(code), &Country::code);
    // The end of the table must not be read, so a miss becomes null, which callers can test.
    return found == std::end(COUNTRIES) ? nullptr : found;
}

}

const std::vector<std::string>& GetCountryCodeList() {
    // Built on the first call and kept until the program ends, so callers may hold on to the
    // reference. Entry 0 is "AF", as in the table, and each later index matches its row as well.
    static const auto codes = [] {
        std::vector<std::string> all;
        // emplace_back makes the string in place; a string_view doesn't turn into a std::string by
        // itself, so push_back wouldn't compile here.
        for (const Country& country : COUNTRIES) all.emplace_back(country.code);
        return all;
    }();
    return codes;
}

// The pointer turns into the answer: null is false.
bool ExistCountryCode(std::string_view countryCode) { return FindCountry(countryCode); }

std::string GetCountryName(std::string_view countryCode) {
    const Country* const found = FindCountry(countryCode);
    // An unknown code such as "XX" takes the row of "US" and gives "United States of America".
    // That second search isn't tested for null, so the default code must keep a row in the table.
    return std::string((found ? found : FindCountry(GetDefaultCountryCode()))->name);
}

}
