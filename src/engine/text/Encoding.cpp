/*
 * Turns bytes into Base64 and URL escapes and back, and splits an absolute URL into its parts. One
 * alphabet string serves both Base64 directions: the encoder indexes it, and the decoder looks
 * letters up in a table inverted from it at compile time. Letters and digits are told by plain
 * ASCII comparisons, so no result depends on the locale.
 */
#include "engine/text/Encoding.h"

#include <algorithm>
#include <array>
#include <charconv>
#include <stdexcept>

namespace Engine {

namespace {

constexpr std::string_view BASE64 = "ABCDEFGHIJKLMNOPQRSTUVWXYZabcdefghijklmnopqrstuvwxyz0123456789+/";

constexpr auto BASE64_VALUES = [] {
    std::array<int8_t, 256> values{};
    // -1 marks a byte outside the alphabet; with 256 entries any byte can be looked up without a
    // range check.
    values.fill(-1);
    for (size_t i = 0; i < BASE64.size(); ++i) values[static_cast<unsigned char>(BASE64[i])] = static_cast<int8_t>(i);
    return values;
}();

constexpr bool IsLetter(char c) { return (c >= 'a' && c <= 'z') || (c >= 'A' && c <= 'Z'); }
constexpr bool IsDigit(char c) { return c >= '0' && c <= '9'; }

std::string Lower(std::string_view text) {
    std::string lower(text);
    for (char& c : lower)
        if (c >= 'A' && c <= 'Z') c += 'a' - 'A';
    return lower;
}

}

std::string ToBase64(std::string_view bytes) {
    std::string text;
    text.reserve((bytes.size() + 2) / 3 * 4);
    for (size_t i = 0; i < bytes.size(); i += 3) {
        const size_t count = std::min<size_t>(3, bytes.size() - i);
        uint32_t bits = 0;
        // Missing bytes count as zero, so a group has 24 bits even at the end. Of its four
        // letters, count + 1 carry data: the single byte "M" gives "TQ==".
        for (size_t k = 0; k < 3; ++k) bits = bits << 8 | (k < count ? static_cast<unsigned char>(bytes[i + k]) : 0);
        for (size_t k = 0; k < 4; ++k) text += k <= count ? BASE64[bits >> (18 - 6 * k) & 63] : '=';
    }
    return text;
}

std::string FromBase64(std::string_view text) {
    std::string bytes;
    bytes.reserve(text.size() / 4 * 3);
    uint32_t bits = 0;
    int letters = 0, padding = 0;
    for (const unsigned char c : text) {
        if (c == ' ' || c == '\n' || c == '\r' || c == '\t') continue;
        if (c == '=') {
            ++padding;
        } else {
            if (BASE64_VALUES[c] < 0 || padding > 0) throw std::invalid_argument("no Base64 text");
            bits = bits << 6 | static_cast<uint32_t>(BASE64_VALUES[c]);
            // The first letter of four completes no byte; the next ones do, with 4, 2 and 0 bits
            // to spare. "TQ" is 19 and 16, so 19 * 64 + 16 = 1232, and 1232 >> 4 is 77, an "M".
            // The cast drops the older bits above.
            if (++letters % 4 != 1) bytes += static_cast<char>(bits >> (6 - 2 * ((letters - 1) % 4)));
        }
    }
    // A lone last letter holds six bits, too few for a byte. Padding has to fill the last four
    // exactly: two signs after two letters, one after three, none after four.
    if (letters % 4 == 1 || padding != (4 - letters % 4) % 4) throw std::invalid_argument("no Base64 text");
    return bytes;
}

std::string EscapeUrl(std::string_view text) {
    static constexpr char HEX[] = "0123456789ABCDEF";
    std::string escaped;
    for (const char c : text) {
        const auto byte = static_cast<unsigned char>(c);
        if (IsLetter(c) || IsDigit(c) || c == '-' || c == '_' || c == '.' || c == '~') escaped += c;
        else escaped.append({'%', HEX[byte >> 4], HEX[byte & 15]});
    }
    return escaped;
}

std::string UnescapeUrl(std::string_view text) {
    std::string plain;
    for (size_t i = 0; i < text.size(); ++i) {
        unsigned char byte = 0;
        const char* const hex = text.data() + i + 1;
        // Both digits must be there and both must be read: at "%4G" from_chars stops after the 4,
        // and the "%" is kept as it stands.
        if (text[i] == '%' && i + 2 < text.size() && std::from_chars(hex, hex + 2, byte, 16).ptr == hex + 2) {
            plain += static_cast<char>(byte);
            i += 2;
        } else {
            plain += text[i];
        }
    }
    return plain;
}

std::optional<Url> Url::Parse(std::string_view text) {
    const size_t colon = text.find(':');
    const std::string_view scheme = text.substr(0, colon);
    if (colon == text.npos || scheme.empty() || !IsLetter(scheme[0])) return std::nullopt;
    if (!std::all_of(scheme.begin(), scheme.end(),
                     [](char c) { return IsLetter(c) || IsDigit(c) || c == '+' || c == '-' || c == '.'; }) ||
        std::any_of(text.begin(), text.end(), [](unsigned char c) { return c <= ' ' || c == 127; }))
        return std::nullopt;

    Url url;
    url.scheme = Lower(scheme);
    text.remove_prefix(colon + 1);
    // Takes off what begins with the sign, without it.
    const auto cut = [&](char sign) {
        const size_t at = std::min(text.find(sign), text.size());
        const std::string part(text.substr(std::min(at + 1, text.size())));
        text = text.substr(0, at);
        return part;
    };
    // The fragment goes first, as a "?" behind the "#" is part of it: "a:b#c?d" has the fragment
    // "c?d" and no query.
    url.fragment = cut('#');
    url.query = cut('?');
    if (text.starts_with("//")) {
        text.remove_prefix(2);
        const size_t end = std::min(text.find('/'), text.size());
        url.authority = Lower(text.substr(0, end));
        text.remove_prefix(end);
    }
    url.path = text;
    return url;
}

}
