#pragma once

#include <string>
#include <string_view>

namespace Korvane {

// Contents newer than this version are scrambled with the second key.
constexpr int LAST_VERSION_OF_FIRST_KEY = 20230302;

// Scrambles the contents of an answer, and unscrambles them. The key is ASCII and not empty.
std::string Scramble(std::string_view text, std::string_view key);

}
