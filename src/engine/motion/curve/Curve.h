#pragma once

#include "engine/describe/Describe.h"

namespace Engine {

// A point of a curve, and how steeply the curve comes in and goes out there.
struct CurveKey {
    RECORD(CurveKey)
    // From or to a slope this steep the curve is a step.
    static constexpr float STEP = 1e9f;

    float time = 0;
    float value = 0;
    float in = 0;
    float out = 0;

    bool operator==(const CurveKey&) const = default;
};

// What a curve does before its first and after its last key.
enum class CurveEnd { Hold, Repeat, PingPong };
ENUM_NAMES(CurveEnd, Hold, Repeat, PingPong)

// A value over time, from key to key (cubic Hermite). Without keys it is 0 everywhere.
//
// In content a list of keys [time, value, in, out]. Without slopes a key is joined to its neighbours by straight lines;
// a single slope counts for both sides. {"keys": [...], "before": "Repeat", "after": "PingPong"} names the ends too.
class Curve {
public:
    Curve() = default;
    // In the order of time.
    Curve(std::initializer_list<CurveKey> keys) : keys(keys) {}

    static Curve Constant(float value) { return {{0, value}, {1, value}}; }
    static Curve Line(float startTime, float start, float endTime, float end);
    // Starts and arrives gently.
    static Curve Ease(float startTime, float start, float endTime, float end) {
        return {{startTime, start}, {endTime, end}};
    }

    float operator()(float time) const;
    // The time of the last key.
    float GetEnd() const { return keys.empty() ? 0 : keys.back().time; }
    // The area under it from its first key to that time, or to its last key: how far a speed has led.
    float GetArea(float until) const;

    bool operator==(const Curve&) const = default;

    std::vector<CurveKey> keys;
    CurveEnd before = CurveEnd::Hold;
    CurveEnd after = CurveEnd::Hold;
};

template <>
struct Kind<Curve> {
    static std::string Name() { return "Curve"; }
    static std::string Text(const Curve& value) { return Write(value).Write(); }
    static void Read(Curve& to, const Json& json, Content& content);
    static Json Write(const Curve& value);
};

}
