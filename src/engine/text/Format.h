#pragma once

#include <functional>
#include <span>
#include <stdexcept>
#include <string>
#include <string_view>

#include "engine/describe/Type.h"

namespace Engine {

struct FormatError : std::runtime_error {
    using runtime_error::runtime_error;
};

// A value as a pattern shows it; its plain text when the pattern is empty or the value no number. Numbers are written
// as in the United States, whatever the device is set to, and rounded half away from zero.
//
// "N0" groups thousands, "F2" has two decimals, "D3" three digits at least, "X2" is hexadecimal. In any other pattern
// "0" is a digit that is always shown, "#" one that is shown when it counts, "," between them groups thousands, "%"
// multiplies by a hundred, and the rest stands for itself, as does what is quoted or follows a "\": "#,##0.#", "00.0K".
std::string FormatValue(const Value& value, std::string_view pattern);

// Replaces {0}, {1:N0} and {2,8} by the arguments of those numbers, the last one with blanks up to 8 letters (behind it
// with -8). "{{" and "}}" are braces. Throws FormatError for a malformed text or a number without an argument.
std::string FormatText(
    std::string_view text, std::span<const Value> arguments,
    const std::function<std::string(const Value& value, std::string_view pattern)>& format = FormatValue);

}
