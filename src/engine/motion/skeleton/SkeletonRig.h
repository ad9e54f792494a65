#pragma once

#include "engine/draw/Picture.h"
#include "engine/motion/animator/MotionClip.h"

namespace Engine {

// A place that others hang on. In content every bone comes after its parent.
struct SkeletonBone {
    RECORD(SkeletonBone)

    std::string name;
    std::string parent;
    Vector2 at;  // seen from the parent
    float turn = 0;
    Vector2 scale{1, 1};

    int parentPlace = -1;
};

// A picture as it hangs on a bone.
struct SkeletonPicture {
    RECORD(SkeletonPicture)

    Ref<Picture> picture;
    Vector2 at;
    float turn = 0;
    Vector2 scale{1, 1};
};

// What is drawn at a bone. Later slots are drawn over earlier ones.
struct SkeletonSlot {
    RECORD(SkeletonSlot)

    std::string name;
    std::string bone;
    SkeletonPicture shows;
    Color color;

    int bonePlace = 0;
};

// Other pictures for some of the slots.
struct SkeletonSkin {
    RECORD(SkeletonSkin)

    std::string name;
    Dictionary<std::string, SkeletonPicture> slots;
};

// How a bone moves from where the rig has it: x, y and turn are added, the scales are multiplied.
struct SkeletonMove {
    RECORD(SkeletonMove)

    std::string bone;
    Curve x, y, turn, scaleX, scaleY;

    int bonePlace = 0;
};

// How a slot changes its looks. Steps show other pictures, null none.
struct SkeletonChange {
    struct Step {
        RECORD(Step)
        float at = 0;
        Ref<Picture> picture;
    };
    RECORD(SkeletonChange)

    std::string slot;
    Curve opacity;
    std::vector<Step> pictures;

    int slotPlace = 0;
};

struct SkeletonAnimation {
    RECORD(SkeletonAnimation)

    std::string name;
    float length = 0;  // in seconds
    std::vector<SkeletonMove> moves;
    std::vector<SkeletonChange> changes;
    std::vector<MotionEvent> events;  // in the order of time
};

// A figure of pictures on bones, with its animations and skins:
//
//     {"bones": [{"name": "body"}, {"name": "arm", "parent": "body", "at": [20, 10]}],
//      "slots": [{"name": "hand", "bone": "arm", "shows": {"picture": "hand"}}],
//      "skins": [{"name": "gold", "slots": {"hand": {"picture": "goldHand"}}}],
//      "animations": [{"name": "wave", "length": 1, "moves": [{"bone": "arm", "turn": [[0, 0], [0.5, 40], [1, 0]]}]}]}
class SkeletonRig : public Asset {
    OBJECT(SkeletonRig)

    std::vector<SkeletonBone> bones;
    std::vector<SkeletonSlot> slots;
    std::vector<SkeletonSkin> skins;
    std::vector<SkeletonAnimation> animations;

    void Load(std::string_view data, Content& content) override;

    // Null where there is none.
    const SkeletonAnimation* FindAnimation(std::string_view name) const;
    const SkeletonSkin* FindSkin(std::string_view name) const;
};

}
