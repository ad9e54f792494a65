/*
 * Plays a small rig with two bones and checks what it draws and which operations its events call.
 * The fixture loads the rig and its pictures from JSON, and a painter that only takes notes stands
 * in for the screen. Time moves on through world frames, and after them the drawn shapes and the
 * listener's notes are compared. A second rig with faults is checked through the log.
 */
#include "engine/motion/skeleton/Skeleton.h"

#include <gtest/gtest.h>

#include "engine/base/Log.h"
#include "engine/motion/TestAssets.h"
#include "engine/object/World.h"

using namespace Engine;

namespace Test {

class SkeletonListener : public Component {
    OBJECT(SkeletonListener)
    std::string notes;
    void Hit(int damage) { notes += "hit" + std::to_string(damage) + ' '; }
    void Done() { notes += "done "; }
};
// The rig's events call these by name, so both operations have to be listed here.
DESCRIBE(SkeletonListener, Component, OPERATIONS(Hit, Done))

// Takes down where each texture is drawn: the middle of its corners and how wide it is.
struct Sketch : Painter {
    struct Shape {
        const Texture* texture;
        Vector2 middle;
        float width;
        Color color;
    };
    Vector2 GetSize() const override { return {1000, 1000}; }
    void Draw(const Texture* texture, std::span<const Corner> corners, std::span<const int>, Blend) override {
        // Four corners make one picture. Adding 3 to the index rather than taking it from the size
        // keeps an empty list from wrapping around. The middle lies between opposite corners, and
        // the width between the first two.
        for (size_t i = 0; i + 3 < corners.size(); i += 4)
            shapes.push_back({texture, (corners[i].at + corners[i + 2].at) * 0.5f,
                              Length(corners[i + 1].at - corners[i].at), corners[i].color});
    }
    void PushClip(const Rect&) override {}
    void PopClip() override {}
    void BeginMask() override {}
    void UseMask(bool) override {}
    void EndMask() override {}
    void SetFilter(const Filter&) override {}

    std::vector<Shape> shapes;
};

struct SkeletonTest : testing::Test {
    SkeletonTest() {
        for (const char* name : {"body", "hand", "goldHand", "fist"}) {
            // The tests pick textures by this order: 0 is the body, 1 the hand, 2 the gold hand, 3
            // the fist. The pictures hold plain pointers, which stay good as the list grows
            // because each texture is allocated on its own.
            textures.push_back(std::make_unique<Texture>(20, 10));
            assets.Add<Picture>(name, "{}").texture = textures.back().get();
        }
        // In rest the arm is at 100 + 30 = 130 and the hand, 10 further, at 140. The turn and the
        // stretch end at 1, while the opacity falls until 2.
        rig = &assets.Add<SkeletonRig>("figure", R"({
            "bones": [{"name": "root", "at": [100, 0]}, {"name": "arm", "parent": "root", "at": [30, 0]}],
            "slots": [{"name": "body", "bone": "root", "shows": {"picture": "body"}},
                      {"name": "hand", "bone": "arm", "shows": {"picture": "hand", "at": [10, 0]}}],
            "skins": [{"name": "gold", "slots": {"hand": {"picture": "goldHand"}}}],
            "animations": [{"name": "hit", "length": 2,
                "moves": [{"bone": "arm", "turn": [[0, 0], [1, 90]], "scaleX": [[0, 1], [1, 2]]}],
                "changes": [{"slot": "hand", "opacity": [[0, 1], [2, 0]], "pictures": [{"at": 1.5, "picture": "fist"}]}],
                "events": [{"at": 0, "call": "Hit", "with": 3}, {"at": 2, "call": "Done"}]}]})");
    }
    std::vector<Sketch::Shape> Draw(Skeleton& skeleton) {
        Sketch sketch;
        skeleton.Draw({sketch, nullptr, Matrix()});
        return sketch.shapes;
    }

    World world;
    TestAssets assets;
    std::vector<std::unique_ptr<Texture>> textures;
    SkeletonRig* rig;
};

}

using namespace Test;

TEST_F(SkeletonTest, PlaysItsAnimationsAndWearsItsSkins) {
    SceneObject& object = SceneObject::Create("Boss");
    SkeletonListener& listener = object.Add<SkeletonListener>();
    Skeleton& skeleton = object.Add<Skeleton>([&](Skeleton& s) {
        s.rig = rig;
        // One unit of the rig is one unit drawn, so the positions below can be read straight from
        // the rig.
        s.unitSize = 1;
    });
    auto shapes = Draw(skeleton);
    ASSERT_EQ(shapes.size(), 2u);
    EXPECT_EQ(shapes[0].texture, textures[0].get());
    EXPECT_EQ(shapes[0].middle, Vector2(100, 0));
    EXPECT_EQ(shapes[1].middle, Vector2(140, 0));

    EXPECT_EQ(skeleton.GetDuration("hit"), 2);
    skeleton.SetAnimation("hit", false);
    world.Frame(0.25), world.Frame(0.25), world.Frame(0.25), world.Frame(0.25);
    EXPECT_EQ(listener.notes, "hit3 ");
    // The skin replaces the slot's whole entry with its place, so the hand moves from 10 along the
    // arm back to the bone at 130. At time 1 the arm is stretched to twice its length, so the 20
    // wide texture measures 40, and the opacity is halfway down.
    skeleton.SetSkin("gold");
    shapes = Draw(skeleton);
    EXPECT_EQ(shapes[1].texture, textures[2].get());
    EXPECT_NEAR(shapes[1].middle.x, 130, 1e-3);
    EXPECT_NEAR(shapes[1].middle.y, 0, 1e-3) << "the gold hand hangs on the bone itself";
    EXPECT_NEAR(shapes[1].width, 40, 1e-3);
    EXPECT_NEAR(shapes[1].color.a, 0.5f, 1e-3);
    // Past the picture change at 1.5, which wins over the skin's gold hand.
    skeleton.time = 1.75f;
    EXPECT_EQ(Draw(skeleton)[1].texture, textures[3].get());
    // Goes to 2.35, past the length of 2, so the event at the very end is called, and just once.
    world.Frame(0.3), world.Frame(0.3);
    EXPECT_TRUE(skeleton.HasEnded());
    EXPECT_EQ(listener.notes, "hit3 done ");

    listener.notes.clear();
    skeleton.SetAnimation("hit", true);
    // Nine quarters make 2.25, which wraps to 0.25. The event at the end comes before the one at
    // the start of the next round.
    for (int i = 0; i < 9; ++i) world.Frame(0.25);
    EXPECT_EQ(listener.notes, "hit3 done hit3 ");
    EXPECT_NEAR(skeleton.time, 0.25f, 1e-3);
}

TEST_F(SkeletonTest, ReportsWhatItsRigGetsWrong) {
    // It has to listen before the rig is added, as the faults are reported while it loads.
    CapturedLog log;
    // Holds three faults at once: a parent listed after its child, a slot on an unknown bone and a
    // move of an unknown bone. Each is logged, so loading goes on after the first.
    assets.Add<SkeletonRig>("bad", R"({"bones": [{"name": "a", "parent": "b"}, {"name": "b"}],
        "slots": [{"name": "s", "bone": "c"}], "animations": [{"name": "go", "moves": [{"bone": "d"}]}]})");
    EXPECT_TRUE(log.Has("bad: a: its parent \"b\" doesn't come before it"));
    EXPECT_TRUE(log.Has("bad: there is no \"c\""));
    EXPECT_TRUE(log.Has("bad: go: there is no \"d\""));
}
