#pragma once

#include <array>
#include <string_view>
#include <utility>

namespace Engine {

namespace Detail {

template <class T>
constexpr std::string_view CompilerName() {
    std::string_view name = __PRETTY_FUNCTION__;
    name.remove_prefix(name.find("T = ") + 4);
    return name.substr(0, name.find_first_of(";]"));
}

template <class T>
struct Dotted {
    static constexpr auto Make() {
        constexpr std::string_view name = CompilerName<T>();
        std::array<char, name.size() + 1> text{};
        size_t length = 0;
        for (size_t i = 0; i < name.size(); ++i) {
            // What only one file sees is named as if all did.
            for (const std::string_view hidden : {"{anonymous}::", "(anonymous namespace)::"})
                if (name.substr(i).starts_with(hidden)) i += hidden.size();
            const bool colons = name[i] == ':' && i + 1 < name.size() && name[i + 1] == ':';
            text[length++] = colons ? '.' : name[i];
            if (colons) ++i;
        }
        return std::pair(text, length);
    }
    static constexpr auto value = Make();
};

}

// The full name of a type as content and log lines write it: RedoDoror.RandomAction.
template <class T>
constexpr std::string_view FullName() {
    return {Detail::Dotted<T>::value.first.data(), Detail::Dotted<T>::value.second};
}

}
