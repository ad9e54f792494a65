#pragma once

#include <cmath>
#include <optional>

#include "core/Namespaces.h"
#include "engine/describe/Value.h"
#include "engine/text/Utf8.h"

namespace RedoDoror::Tasks {

// The natural order of two values of one kind, as -1, 0 or 1: numbers by value, texts by their letters and small ones
// first. None when there is none.
inline std::optional<int> Compare(const Value& a, const Value& b) {
    const auto order = [](const auto& x, const auto& y) { return x < y ? -1 : y < x ? 1 : 0; };
    if (a.GetType() != b.GetType() || a.IsNone()) return std::nullopt;
    if (const auto* text = a.As<std::string>()) {
        const auto& other = *b.As<std::string>();
        if (const int bases = order(ToBaseLetters(*text), ToBaseLetters(other))) return bases;
        const int letters = order(ToLower(*text), ToLower(other));
        return letters != 0 ? letters : order(other, *text);
    }
    if (const bool* flag = a.As<bool>()) return order(*flag, *b.As<bool>());
    const auto x = Engine::Detail::NumberOf(a), y = Engine::Detail::NumberOf(b);
    if (!x) return std::nullopt;
    if (x->whole) return order(x->integer, y->integer);
    if (std::isnan(x->real) || std::isnan(y->real)) return std::nullopt;
    return order(x->real, y->real);
}

}
