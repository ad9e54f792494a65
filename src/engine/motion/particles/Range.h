#pragma once

#include "engine/base/Random.h"
#include "engine/describe/Describe.h"

namespace Engine {

// From where to where a value is drawn by chance; in content one number or two: 3 or [2, 5].
struct Range {
    constexpr Range(float value = 0) : min(value), max(value) {}
    constexpr Range(float min, float max) : min(min), max(max) {}

    float Pick() const { return min == max ? min : Random::Range(min, max); }
    bool operator==(const Range&) const = default;

    float min, max;
};

template <>
struct Kind<Range> {
    static std::string Name() { return "Range"; }
    static void Read(Range& to, const Json& json, Content& content) {
        float numbers[2] = {static_cast<float>(json.Number()), static_cast<float>(json.Number())};
        if (!json.IsNumber()) Detail::ReadNumbers(numbers, json, content);
        to = {numbers[0], numbers[1]};
    }
    static Json Write(const Range& value) { return Json::List{value.min, value.max}; }
};

}
