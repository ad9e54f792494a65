#pragma once

#include "engine/motion/animator/AnimatedProperty.h"
#include "engine/motion/animator/MotionClip.h"

namespace Engine {

class Component;

// How clips that play together, on one or more layers, place a scene object and all below it.
class MotionPose {
public:
    // Finds what the clip changes. Returns the number by which to mix it in.
    int Bind(MotionClip& clip, SceneObject& root);

    // A pose begins with its first layer. What a later layer changes counts in place of the earlier ones'.
    void Begin() { first = round + 1; }
    void BeginLayer() { ++round; }
    void Mix(int binding, double time, float part);
    // Puts all in its place, for as long as the owner is active.
    void Apply(const Component& owner);
    // Puts back what was there before any clip.
    void Restore();

private:
    struct Binding {
        Ref<MotionClip> clip;
        std::vector<int> properties;  // of each track
    };
    int Find(const MotionTarget& target);

    std::vector<Binding> bindings;
    std::deque<AnimatedProperty> properties;
    std::vector<Component*> animated;
    int first = 0, round = 0;
};

}
