#pragma once

#include "engine/describe/Describe.h"

namespace Engine {

// Colours along a way from 0 to 1, in content a list of keys [place, red, green, blue, opacity]. Without keys it is
// white.
class Gradient {
public:
    struct Key {
        float place = 0;
        Color color;
        bool operator==(const Key&) const = default;
    };

    Gradient() = default;
    // In the order of their places.
    Gradient(std::initializer_list<Key> keys) : keys(keys) {}

    Color operator()(float place) const;
    bool operator==(const Gradient&) const = default;

    std::vector<Key> keys;
};

template <>
struct Kind<Gradient> {
    static std::string Name() { return "Gradient"; }
    static std::string Text(const Gradient& value) { return Write(value).Write(); }
    static void Read(Gradient& to, const Json& json, Content& content);
    static Json Write(const Gradient& value);
};

}
