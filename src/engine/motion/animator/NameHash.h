#pragma once

#include "engine/describe/Describe.h"

namespace Engine {

// The number that stands for a name, its CRC-32: animators find their parameters and states by either.
struct NameHash {
    constexpr NameHash() = default;
    constexpr NameHash(int value) : value(value) {}
    constexpr NameHash(std::string_view name) {
        uint32_t rest = ~0u;
        for (const char c : name) {
            rest ^= static_cast<unsigned char>(c);
            for (int bit = 0; bit < 8; ++bit) rest = rest >> 1 ^ (rest & 1 ? 0xedb88320u : 0);
        }
        value = static_cast<int>(~rest);
        name.copy(beginning, sizeof beginning - 1);
    }
    constexpr NameHash(const char* name) : NameHash(std::string_view(name)) {}
    NameHash(const std::string& name) : NameHash(std::string_view(name)) {}

    constexpr bool operator==(const NameHash& other) const { return value == other.value; }
    std::string Text() const { return beginning[0] ? beginning : std::to_string(value); }

    int value = 0;
    char beginning[28] = {};  // of the name, for the log
};

// In content and calls a name or its number.
template <>
struct Kind<NameHash> {
    static std::string Name() { return "name"; }
    static std::string Text(NameHash value) { return value.Text(); }
    static void Read(NameHash& to, const Json& json, Content& content) {
        if (json.Is<std::string>()) to = json.Text();
        else TypeOf<int>().Read(&to.value, json, content);
    }
    static Json Write(NameHash value) { return value.value; }
    static bool Convert(NameHash& to, const Value& from) {
        if (const auto* name = from.As<std::string>()) return to = *name, true;
        return TypeOf<int>().Convert(&to.value, from);
    }
};

}
