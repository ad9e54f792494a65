/*
 * Paints a country's flag when it is first asked for, and hands out the same picture from then on.
 */
#include "views/icons/Flags.h"

#include "engine/draw/Texture.h"
#include "engine/draw/text/Emoji.h"
#include "engine/text/Utf8.h"
#include "state/rules/CountryUtils.h"

namespace Korvane {

Picture* GetFlag(std::string_view countryCode) {
    struct Flag {
        Texture texture;
        Picture picture{texture};
    };
    // A map doesn't move its entries when others are added, so the pointers handed out stay valid.
    static std::map<std::string, Flag> flags;
    if (!CountryUtils::ExistCountryCode(countryCode)) return nullptr;
    const auto [flag, isNew] = flags.try_emplace(ToUpper(countryCode));
    if (isNew) {
        constexpr char32_t REGIONAL_A = 0x1F1E6;  // two of these letters make a flag
        std::string emoji;
        // Needs upper case: in "US" the U is 20 past A and gives 0x1F1FA, the S is 18 past and
        // gives 0x1F1F8.
        for (const char letter : flag->first) AppendUtf8(emoji, REGIONAL_A + (letter - 'A'));
        Emoji::Paint(emoji, flag->second.texture);
    }
    return &flag->second.picture;
}

}
