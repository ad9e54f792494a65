/*
 * Turns the clips that play into one set of changed properties. Bind gives a clip a number and its
 * tracks shared places among the properties, Mix blends a clip's values into those places, and
 * Apply writes them out. A pose runs Begin, then BeginLayer and Mix for each layer, then Apply.
 */
#include "engine/motion/animator/MotionPose.h"

#include "engine/object/Guard.h"
#include "engine/object/SceneObject.h"

namespace Engine {

int MotionPose::Bind(MotionClip& clip, SceneObject& root) {
    auto binding = std::find_if(bindings.begin(), bindings.end(), [&](const Binding& b) { return b.clip == &clip; });
    if (binding == bindings.end()) {
        // The iterator is the end here, so the clip is appended and the numbers given out earlier
        // stay valid.
        binding = bindings.insert(binding, {&clip, {}});
        for (const MotionTrack& track : clip.tracks) binding->properties.push_back(Find(track.target));
    }
    for (const int property : binding->properties) properties[property].Find(root, properties);
    return static_cast<int>(binding - bindings.begin());
}

int MotionPose::Find(const MotionTarget& target) {
    const auto found = std::find_if(properties.begin(), properties.end(),
                                    [&](const AnimatedProperty& each) { return each.GetTarget() == target; });
    const auto place = static_cast<int>(found - properties.begin());
    if (found == properties.end()) properties.emplace_back(target);
    return place;
}

void MotionPose::Mix(int binding, double time, float part) {
    const auto& [clip, changes] = bindings[binding];
    if (!clip) return;
    double within = std::clamp(time, 0.0, 1.0);
    // A looping clip at time 2.25 plays at 0.25, any other stays at its end, 1.
    if (clip->loops) within = time - std::floor(time);
    for (size_t i = 0; i < changes.size(); ++i)
        properties[changes[i]].Mix(clip->tracks[i], static_cast<float>(within * clip->length), part, round);
}

void MotionPose::Apply(const Component& owner) {
    animated.clear();
    // What is switched on or off runs code of its own, which may end the owner's activity.
    for (size_t i = 0; i < properties.size() && owner.IsActive(); ++i)
        if (Component* changed = properties[i].Apply(first))
            if (std::find(animated.begin(), animated.end(), changed) == animated.end()) animated.push_back(changed);
    // After all the writing, so that a component with several changed fields is told once.
    for (size_t i = 0; i < animated.size(); ++i) Guarded(*animated[i], [&] { animated[i]->OnFieldsWritten(); });
}

void MotionPose::Restore() {
    // No layer follows, so first lies above round and nothing mixed earlier belongs to this pose.
    Begin();
    for (size_t i = 0; i < properties.size(); ++i) properties[i].Apply(first);
}

}
