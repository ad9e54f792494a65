#pragma once

#include <deque>

#include "engine/motion/animator/MotionTrack.h"

namespace Engine {

class Component;
class SceneObject;

// Something that the clips of one animator change. Once no clip that plays changes it, it is again what it was before.
class AnimatedProperty {
public:
    explicit AnimatedProperty(MotionTarget target) : target(std::move(target)) {}

    const MotionTarget& GetTarget() const { return target; }
    // Finds it at or below the animator's scene object, unless it is known. The others may turn the same object.
    void Find(SceneObject& root, const std::deque<AnimatedProperty>& others);

    // A clip's share of it in a round. What is missing to a whole is filled up with what it was before. Another round
    // replaces what the one before it has mixed.
    void Mix(const MotionTrack& track, float time, float part, int inRound);
    // Takes what was mixed since the first of these rounds, or else what it was before. Returns its component when that
    // wants to hear of a change.
    Component* Apply(int firstRound);

private:
    bool IsFound() const { return target.component ? component != nullptr : object != nullptr; }
    void* Address() const;
    void Remember();
    bool SetNumber(float to);
    bool SetValue(const Value& to);
    Value GetValue() const;

    MotionTarget target;
    Ref<SceneObject> object;
    Ref<Component> component;
    std::shared_ptr<Vector3> angles;  // of the object, one for all that turn it

    bool changed = false;
    float numberBefore = 0;
    Value valueBefore;

    int round = 0;
    float share = 0, number = 0;
    const Value* value = nullptr;
};

}
