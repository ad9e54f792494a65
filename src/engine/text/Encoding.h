#pragma once

#include <optional>
#include <string>
#include <string_view>

namespace Engine {

// The standard alphabet, with padding.
std::string ToBase64(std::string_view bytes);
// Passes over white space; throws std::invalid_argument for what is no Base64.
std::string FromBase64(std::string_view text);

// Writes all but letters, digits and "-_.~" as %XX.
std::string EscapeUrl(std::string_view text);
// Leaves "+" and broken escapes as they are.
std::string UnescapeUrl(std::string_view text);

// The parts of an absolute URL, still escaped.
struct Url {
    std::string scheme;     // in lower case
    std::string authority;  // host, and port where there is one; in lower case
    std::string path;
    std::string query;     // without its "?"
    std::string fragment;  // without its "#"

    // None for what has no scheme or holds blanks.
    static std::optional<Url> Parse(std::string_view text);
};

}
