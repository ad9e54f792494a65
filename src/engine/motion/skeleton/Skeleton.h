#pragma once

#include "engine/draw/Renderer.h"
#include "engine/motion/skeleton/SkeletonRig.h"

namespace Engine {

// Shows a figure and plays its animations. An animator can lead it: its clips set the animation and the time, with a
// speed of 0.
class Skeleton : public Renderer {
    OBJECT(Skeleton)

    Ref<SkeletonRig> rig;
    std::string animation;
    std::string skin;  // all slots show it at once; none leaves the rig's own pictures
    bool loops = true;
    float speed = 1;
    float time = 0;          // in the animation, in seconds
    float unitSize = 0.01f;  // of the rig in the world
    Color color;

    // From its start.
    void SetAnimation(std::string name, bool loop);
    void SetSkin(std::string name) { skin = std::move(name); }
    // In seconds; 0 where there is none of that name.
    float GetDuration(const std::string& name) const;
    bool HasEnded() const { return !loops && time >= GetDuration(animation); }

    void OnLateUpdate() override;
    void Draw(const View& view) override;

private:
    void CallEvents(const SkeletonAnimation& playing, float from, float to);

    std::vector<Matrix> places;  // of the bones, kept for its room
};

}
