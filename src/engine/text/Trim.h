#pragma once

#include <string>
#include <string_view>

namespace Engine {

// Without the white space around it.
inline std::string Trim(std::string_view text) {
    constexpr std::string_view SPACES = " \t\r\n\f\v";
    const size_t first = text.find_first_not_of(SPACES);
    if (first == text.npos) return "";
    return std::string(text.substr(first, text.find_last_not_of(SPACES) + 1 - first));
}

}
