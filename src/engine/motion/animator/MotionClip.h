#pragma once

#include "engine/content/Asset.h"
#include "engine/motion/animator/MotionTrack.h"

namespace Engine {

// An operation that a clip calls on the components of the animator's scene object.
struct MotionEvent {
    RECORD(MotionEvent)

    float at = 0;
    std::string call;
    Json with;  // its argument
};

// How scene objects and their components change over a stretch of time.
class MotionClip : public Asset {
    OBJECT(MotionClip)

    float length = 0;  // in seconds; 0: up to the last key, step or event
    bool loops = false;
    std::vector<MotionTrack> tracks;
    std::vector<MotionEvent> events;

    void Load(std::string_view data, Content& content) override;
};

}
