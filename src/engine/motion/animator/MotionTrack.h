#pragma once

#include "engine/motion/curve/Curve.h"
#include "engine/object/Ref.h"

namespace Engine {

// What a clip can change: a field of a component, a number in one, or the place of a scene object.
struct MotionTarget {
    enum class What { Position, Turn, Scale, Active, Enabled, Number, Value };

    std::string object;  // its path below the animator, empty for the animator's own
    const Class* component = nullptr;
    What what = What::Position;
    const Field* field = nullptr;  // of the component
    int part = 0;                  // of the numbers that are there

    bool IsNumber() const { return what <= What::Scale || what == What::Number; }
    bool operator==(const MotionTarget&) const = default;
};

// One thing that changes over the time of a clip: a number along a curve, anything else in steps.
//
//     {"object": "Panel/Icon", "field": "at.y", "curve": [[0, 0], [0.5, 20], [1, 0]]}
//     {"object": "Panel/Icon", "component": "Picture", "field": "color.a", "curve": [[0, 0], [1, 1]]}
//     {"component": "Picture", "field": "texture", "steps": [[0, "coin1"], [0.1, "coin2"]]}
//
// A scene object has at, turn (in degrees), scale and active; every component has enabled.
struct MotionTrack {
    struct Step {
        float time;
        Value value;
    };

    const Value& StepAt(float time) const;
    float GetEnd() const { return steps.empty() ? curve.GetEnd() : steps.back().time; }

    MotionTarget target;
    Curve curve;
    std::vector<Step> steps;
};

template <>
struct Kind<MotionTrack> {
    static std::string Name() { return "MotionTrack"; }
    static void Read(MotionTrack& to, const Json& json, Content& content);
};

}
