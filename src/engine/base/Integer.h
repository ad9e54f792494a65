#pragma once

#include <algorithm>
#include <charconv>
#include <optional>
#include <string_view>

namespace Engine {

// The whole number that a text holds: decimal digits after an optional sign, with blanks around it. None when there is
// anything else, or when it is out of range.
template <class T>
std::optional<T> ParseInteger(std::string_view text) {
    constexpr std::string_view BLANKS = " \t\n\v\f\r";
    text.remove_prefix(std::min(text.find_first_not_of(BLANKS), text.size()));
    text = text.substr(0, text.find_last_not_of(BLANKS) + 1);
    if (text.size() > 1 && text[0] == '+' && text[1] != '-') text.remove_prefix(1);
    T number{};
    const auto [end, error] = std::from_chars(text.data(), text.data() + text.size(), number);
    if (error != std::errc() || end != text.data() + text.size()) return std::nullopt;
    return number;
}

}
