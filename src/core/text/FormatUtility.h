#pragma once

#include <cstdint>
#include <string>
#include <string_view>

#include "core/Namespaces.h"
#include "engine/base/Math.h"

namespace RedoDoror::FormatUtility {

// 1234567 as "1,234,567". Of a fraction, what is behind the point is cut.
std::string CommaNumberFormat(int64_t number);
std::string CommaNumberFormat(int number);
std::string CommaNumberFormat(double number);

// From 10,000 up three digits and a unit: "12.3K", "1.23M", "123B". Digits are cut, so that no amount looks larger than
// it is.
std::string SimpleNumberFormat(int64_t number);

// "K" from 1,000 up, then "M", "B" and "T"; else empty.
std::string NumberUnit(int64_t number);

// False for an unknown operator.
template <class T>
bool CompareOperator(std::string_view op, const T& left, const T& right) {
    if (op == "<") return left < right;
    if (op == ">") return right < left;
    if (op == "<=") return !(right < left);
    if (op == ">=") return !(left < right);
    if (op == "==") return left == right;
    if (op == "!=") return !(left == right);
    return false;
}

// From parts of 0 to 255.
constexpr Color GetColor(int red, int green, int blue, int alpha) {
    return {red / 255.0f, green / 255.0f, blue / 255.0f, alpha / 255.0f};
}
// From "RRGGBB", always opaque; white when empty. Throws std::invalid_argument for what is no colour.
Color GetColor(std::string_view hexValue);

}
