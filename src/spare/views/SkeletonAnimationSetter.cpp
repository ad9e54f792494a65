#include "core/Namespaces.h"
#include "engine/motion/skeleton/Skeleton.h"
#include "engine/object/SceneObject.h"

namespace Korvane {

// Starts an animation of the figure beside it, a while after each time that it is enabled.
class SkeletonAnimationSetter : public Component {
    OBJECT(SkeletonAnimationSetter)

    std::string targetState;
    float delay = 0;
    bool loop = false;

    void OnEnable() override {
        StopRoutines();
        StartLater();
    }

    // Plays another one until then.
    void Reset(std::string target, bool loops) {
        Ref(Get<Skeleton>())->SetAnimation(std::move(target), loops);
        if (IsActive()) OnEnable();
    }

private:
    Routine StartLater() {
        co_await Seconds(delay);
        Ref(Get<Skeleton>())->SetAnimation(targetState, loop);
    }
};
DESCRIBE(SkeletonAnimationSetter, Component, FIELDS(targetState, delay, loop), OPERATIONS(Reset))

}
