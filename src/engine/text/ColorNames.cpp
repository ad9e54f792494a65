/*
 * Turns a hex code or a name into four channels from 0 to 1, by way of one 32-bit number with red
 * in its highest byte and alpha in its lowest.
 */
#include "engine/text/ColorNames.h"

#include <algorithm>
#include <charconv>

namespace Engine {

std::optional<Color> ColorNamed(std::string_view name) {
    static constexpr std::pair<std::string_view, uint32_t> NAMES[] = {
        {"black", 0x000000FF}, {"blue", 0x0000FFFF},    {"brown", 0xA52A2AFF},  {"cyan", 0x00FFFFFF},
        {"green", 0x008000FF}, {"grey", 0x808080FF},    {"gray", 0x808080FF},   {"lime", 0x00FF00FF},
        {"navy", 0x000080FF},  {"magenta", 0xFF00FFFF}, {"orange", 0xFFA500FF}, {"purple", 0x800080FF},
        {"red", 0xFF0000FF},   {"silver", 0xC0C0C0FF},  {"teal", 0x008080FF},   {"white", 0xFFFFFFFF},
        {"yellow", 0xFFFF00FF}};
    uint32_t rgba = 0;
    if (name.starts_with('#')) {
        const std::string_view digits = name.substr(1);
        const auto [end, error] = std::from_chars(digits.data(), digits.data() + digits.size(), rgba, 16);
        // All that follows must be hex digits: "#" alone, "#12x" and numbers beyond 32 bits yield
        // none.
        if (error != std::errc() || end != digits.data() + digits.size()) return std::nullopt;
        // Without alpha an opaque F is appended, then each digit is doubled: "#f80" goes from F80
        // to F80F and on to FF8800FF.
        if (digits.size() == 3) rgba = rgba << 4 | 0xF;
        if (digits.size() == 3 || digits.size() == 4)
            rgba = (rgba & 0xF000) * 0x11000 | (rgba & 0xF00) * 0x1100 | (rgba & 0xF0) * 0x110 | (rgba & 0xF) * 0x11;
        else if (digits.size() == 6) rgba = rgba << 8 | 0xFF;
        else if (digits.size() != 8) return std::nullopt;
    } else {
        // The match is exact, so "Red" yields none.
        const auto found =
            std::find_if(std::begin(NAMES), std::end(NAMES), [&](const auto& each) { return each.first == name; });
        if (found == std::end(NAMES)) return std::nullopt;
        rgba = found->second;
    }
    // Byte A5, for example, is 165 and becomes about 0.647.
    const auto channel = [&](int shift) { return static_cast<float>(rgba >> shift & 255) / 255; };
    return Color{channel(24), channel(16), channel(8), channel(0)};
}

}
