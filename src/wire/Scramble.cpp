#include "wire/Scramble.h"

#include "engine/text/Utf8.h"

namespace Korvane {

// The key goes over UTF-16 units. It is ASCII, so each unit stays in its range.
std::string Scramble(std::string_view text, std::string_view key) {
    std::string result;
    result.reserve(text.size());
    size_t unit = 0;
    const auto next = [&] { return static_cast<char32_t>(key[unit++ % key.size()]); };
    for (size_t at = 0; at < text.size();) {
        char32_t letter = Engine::ReadUtf8(text, at);
        if (letter >= 0x10000) letter = ((letter - 0x10000) ^ (next() << 10)) + 0x10000;
        Engine::AppendUtf8(result, letter ^ next());
    }
    return result;
}

}
