/*
 * Runs animators on small graphs written as JSON and checks what they do to an object, its
 * children and a Lamp component. The fixture registers three clips; Make builds the object and
 * gives it a graph, and the tests then pass time with World::Frame or Animator::Advance. Clips
 * write the lamp's fields, while events and state behaviours append words to its notes, so the
 * order of calls can be compared as one string. Time is traced by hand in the tests, so a change
 * to a clip's curves or events changes many expected values.
 */
#include "engine/motion/animator/Animator.h"

#include <gtest/gtest.h>

#include "engine/base/Log.h"
#include "engine/motion/TestAssets.h"
#include "engine/object/World.h"

using namespace Engine;

namespace Test {

// Stands for any component that a clip can change. Tracks reach its fields and events call its
// operations by name, as far as DESCRIBE lists them below; notes and changes are kept out of that
// list.
class Lamp : public Component {
    OBJECT(Lamp)

    float glow = 7;
    Color color;
    std::string picture = "off";
    std::string notes;
    int changes = 0;

    void OnFieldsWritten() override { ++changes; }
    void Ring() { notes += "ring "; }
    void Say(std::string text) { notes += text + ' '; }
    void Count(int number) { notes += std::to_string(number) + ' '; }
    // Hands over the notes and empties them, so each check sees only what came since the last one.
    std::string Notes() { return std::exchange(notes, ""); }
};

// Writes down when its state comes, plays and goes.
class Marker : public StateBehaviour {
    OBJECT(Marker)

    std::string mark;

    void OnEnter(Animator& animator, const PlayingState&) override { Note(animator, "+"); }
    void OnPlay(Animator& animator, const PlayingState& state) override {
        // Counts in lengths of the state, so it is noted on each play from the end on, and not
        // before.
        if (state.time >= 1) Note(animator, "=");
    }
    void OnLeave(Animator& animator, const PlayingState&) override { Note(animator, "-"); }

private:
    // Needs a Lamp on the same object as the animator.
    void Note(Animator& animator, const char* what) { animator.Get<Lamp>()->notes += what + mark + ' '; }
};

struct AnimatorTest : testing::Test {
    AnimatorTest() {
        // Covers each kind of target: a transform, a child found by its path, fields of a
        // component, and whether an object is active. Curves blend between their points, while
        // steps hold a value until the next one.
        assets.Add<MotionClip>("rise", R"({"tracks": [
            {"field": "at.y", "curve": [[0, 0], [1, 10]]},
            {"object": "Arm/Hand", "field": "turn", "curve": [[0, 0], [1, 90]]},
            {"component": "Test.Lamp", "field": "color.a", "curve": [[0, 0], [1, 1]]},
            {"component": "Test.Lamp", "field": "picture", "steps": [[0, "dim"], [0.5, "bright"]]},
            {"object": "Arm", "field": "active", "steps": [[0, true], [0.75, false]]}]})");
        // Runs from 0 to 20 in 2 seconds, so the glow is ten times the seconds played.
        assets.Add<MotionClip>("glow", R"({"tracks": [
            {"component": "Test.Lamp", "field": "glow", "curve": [[0, 0], [2, 20]]}]})");
        // The last event has no argument although Say takes one.
        assets.Add<MotionClip>("beat", R"({"length": 1, "loops": true, "events": [
            {"at": 0, "call": "Ring"}, {"at": 0.5, "call": "Count", "with": 5}, {"at": 0.75, "call": "Say"}]})");
    }
    // Builds the lamp with its Arm and Hand, whose names the clips refer to. The member lamp
    // points to the latest one made, so a second call redirects it.
    Animator& Make(std::string_view graph) {
        SceneObject& object = SceneObject::Create("Lamp");
        SceneObject::Create("Hand", &SceneObject::Create("Arm", &object));
        lamp = &object.Add<Lamp>();
        return object.Add<Animator>([&](Animator& a) { a.graph = &assets.Add<MotionGraph>("lamp", graph); });
    }

    World world;
    TestAssets assets;
    Lamp* lamp = nullptr;
};

// Makes the members known by name. A field missing here can't be moved by a clip.
DESCRIBE(Lamp, Component, FIELDS(glow, color, picture), OPERATIONS(Ring, Say, Count))
DESCRIBE(Marker, StateBehaviour, FIELDS(mark))

}

using namespace Test;

TEST(NameHash, IsTheCrc32OfTheName) {
    // The well-known check value of CRC-32 for these nine digits, as a signed number. The
    // assertion also proves that names can be hashed while compiling.
    static_assert(NameHash("123456789").value == static_cast<int>(0xcbf43926));
    EXPECT_EQ(NameHash("").value, 0);
}

TEST_F(AnimatorTest, AClipMovesWhatItNamesAndThenRests) {
    Animator& animator = Make(R"({"layers": [{"states": [{"name": "Rise", "clip": "rise"}]}]})");
    SceneObject& object = *animator.sceneObject;
    world.Frame(0.3);
    EXPECT_EQ(object.transform.position.y, 0) << "shown from its start, however long the first frame";
    EXPECT_EQ(lamp->picture, "dim");
    // Now at 0.5 of a second: half of each curve, and exactly on the step that turns the picture
    // bright.
    world.Frame(0.25);
    world.Frame(0.25);
    EXPECT_NEAR(object.transform.position.y, 5, 1e-3);
    EXPECT_NEAR(object.Find("Arm/Hand")->transform.rotation.Angles().z, 45, 1e-2);
    EXPECT_NEAR(lamp->color.a, 0.5f, 1e-3);
    EXPECT_EQ(lamp->picture, "bright");
    // One for each frame so far, though two or more fields of the lamp were written in each.
    EXPECT_EQ(lamp->changes, 3) << "told once for each change, not once for each field";
    // At 0.8 the step at 0.75 has been passed, which switches the arm off.
    world.Frame(0.3);
    EXPECT_FALSE(object.Find("Arm")->IsActive());
    world.Frame(0.3);
    EXPECT_EQ(object.transform.position.y, 10);
    // Time is given in lengths of the state, so 1 is its end.
    EXPECT_GE(animator.GetState().time, 1);
    object.transform.position.y = 3;
    world.Frame(0.3);
    EXPECT_EQ(object.transform.position.y, 3) << "a clip that has ended writes no more";
}

TEST_F(AnimatorTest, ConditionsOpenTheWayOut) {
    const struct {
        const char* when;
        void (*set)(Animator&);
        bool opens;
    } CASES[] = {
        {"Win", [](Animator&) {}, false},
        {"Win", [](Animator& a) { a.SetTrigger("Win"); }, true},
        {"Win", [](Animator& a) { a.SetTrigger("Win"), a.ResetTrigger("Win"); }, false},
        {"Is Lit", [](Animator& a) { a.SetBool(NameHash("Is Lit").value, true); }, true},
        {"!Is Lit", [](Animator& a) { a.SetBool("Is Lit", true); }, false},
        {"Level == 2", [](Animator& a) { a.SetInt("Level", 2); }, true},
        {"Level != 2", [](Animator& a) { a.SetInt("Level", 2); }, false},
        {"Level > 2", [](Animator& a) { a.SetInt("Level", 2); }, false},
        {"Level >= 2", [](Animator& a) { a.SetInt("Level", 2); }, true},
        {"Fill < 0.5", [](Animator& a) { a.SetFloat("Fill", 0.25f); }, true},
        {"Fill <= 0.5", [](Animator& a) { a.SetFloat("Fill", 0.75f); }, false},
        {"Fill > -1", [](Animator&) {}, true},
    };
    // Each case has an object of its own. The parameters start at 1 for Level and 0.75 for Fill,
    // and Is Lit, which names no kind, is a bool.
    for (const auto& [when, set, opens] : CASES) {
        Animator& animator = Make(R"({"parameters": [{"name": "Win", "kind": "Trigger"}, {"name": "Is Lit"},
            {"name": "Level", "kind": "Int", "value": 1}, {"name": "Fill", "kind": "Float", "value": 0.75}],
            "layers": [{"name": "Base", "states": [{"name": "Idle", "exits": [{"to": "On", "when": [")" +
                                  std::string(when) + R"("]}]}, {"name": "On"}]}]})");
        set(animator);
        world.Frame(0.1);
        EXPECT_EQ(animator.GetState().Is("On"), opens) << when;
        EXPECT_EQ(animator.GetState().Is("Base.On"), opens) << when;
        // Holds for the case that takes the trigger and for those that never set it.
        EXPECT_FALSE(animator.GetBool("Win")) << "used up";
        Destroy(*animator.sceneObject);
    }
}

TEST_F(AnimatorTest, GoesOnAtTheEndAndTurnsOneStateIntoTheOther) {
    Animator& animator = Make(R"({"layers": [{"states": [
        {"name": "Rise", "clip": "rise", "exits": [{"to": "Glow", "blend": 0.5}]},
        {"name": "Glow", "clip": "glow", "speed": 2}]}]})");
    SceneObject& object = *animator.sceneObject;
    // The value before the first frame is the one that the object goes back to when no clip writes
    // it.
    object.transform.position.y = -10;
    world.Frame(0.1);
    EXPECT_EQ(animator.GetState().length, 1);
    // After 1.2 seconds the clip of one second is over. An exit without conditions is taken at the
    // end, and while the blend lasts the old state remains the current one.
    world.Frame(0.3), world.Frame(0.3), world.Frame(0.3), world.Frame(0.3);
    EXPECT_TRUE(animator.GetState().Is("Rise"));
    EXPECT_TRUE(animator.GetNextState().Is("Glow"));
    world.Frame(0.1);
    // The frame before only shows Glow from its start, so the blend stands at 0.25 of its 0.5
    // seconds. The height is between 10 and -10, and the glow between 7 and 5.
    world.Frame(0.25);
    EXPECT_NEAR(object.transform.position.y, 0, 1e-3) << "half way from its end to where it was before";
    EXPECT_NEAR(lamp->glow, 3.5f + 2.5f, 1e-3) << "half of what it was and half of a quarter of the clip";
    world.Frame(0.25);
    EXPECT_TRUE(animator.GetState().Is("Glow"));
    EXPECT_EQ(animator.GetNextState().name, NameHash());
    // The clip takes 2 seconds, but at a speed of 2 the state takes one.
    EXPECT_EQ(animator.GetState().length, 1);
    // Glow names none of what Rise had moved, so all of it is back at its old values.
    EXPECT_EQ(object.transform.position.y, -10);
    EXPECT_EQ(lamp->picture, "off");
    EXPECT_TRUE(object.Find("Arm")->IsActive());
}

TEST_F(AnimatorTest, CallsEventsOnceForEachTurn) {
    Animator& animator = Make(R"({"layers": [{"states": [{"name": "Beat", "clip": "beat"}]}]})");
    world.Frame(0.1);
    EXPECT_EQ(lamp->Notes(), "ring ") << "at its start";
    // From 0 to 0.6, which passes only the event at 0.5.
    world.Frame(0.3), world.Frame(0.3);
    EXPECT_EQ(lamp->Notes(), "5 ");
    // From 0.6 to 1.2: passes 0.75, where Say gets an empty text and notes a lone blank, and then
    // the start of the next turn.
    world.Frame(0.3), world.Frame(0.3);
    EXPECT_EQ(lamp->Notes(), " ring ") << "an argument that the event lacks has its default";
    animator.speed = 0;
    world.Frame(0.3);
    EXPECT_EQ(lamp->Notes(), "");
    animator.speed = 1;
    animator.Advance(2);
    // From 1.2 to 3.2 in a single step: no event is lost or merged, and both turns come in order.
    EXPECT_EQ(lamp->Notes(), "5  ring 5  ring ");
}

TEST_F(AnimatorTest, TellsTheBehavioursOfStates) {
    Animator& animator = Make(R"({"parameters": [{"name": "Win", "kind": "Trigger"}], "layers": [{"states": [
        {"name": "Idle", "behaviours": [{"type": "Test.Marker", "mark": "idle"}]},
        {"name": "Win", "clip": "glow", "exits": [{"to": "Idle"}],
         "behaviours": [{"type": "Test.Marker", "mark": "win"}]}],
        "fromAny": [{"to": "Win", "when": ["Win"]}]}]})");
    // The first state is entered by the first frame, not when the object is made.
    EXPECT_EQ(lamp->Notes(), "");
    world.Frame(0.1);
    // A state without a clip counts as ended at once, so it notes its end in its first frame.
    EXPECT_EQ(lamp->Notes(), "+idle =idle ");
    animator.SetTrigger("Win");
    world.Frame(0.1);
    // The old state still plays in this frame before it is left, and the new one is entered after
    // that.
    EXPECT_EQ(lamp->Notes(), "=idle -idle +win ");
    animator.Advance(1);
    animator.SetTrigger("Win");
    // An exit from any state may also lead to the state that is playing.
    world.Frame(0.1);
    EXPECT_EQ(lamp->Notes(), "-win +win ") << "a trigger starts the state anew";
    animator.Advance(2);
    // The clip's 2 seconds are over, so Win notes its end before it goes to Idle. Idle will play
    // only with the next step.
    EXPECT_EQ(lamp->Notes(), "=win -win +idle ");
}

TEST_F(AnimatorTest, ALoopIsLeftAtItsPointInSomeTurn) {
    Animator& animator = Make(R"({"parameters": [{"name": "Win", "kind": "Trigger"}], "layers": [{"states": [
        {"name": "Beat", "clip": "beat", "exits": [{"to": "On", "when": ["Win"], "after": 0.5}]}, {"name": "On"}]}]})");
    animator.Advance(0.7f);
    animator.SetTrigger("Win");
    // The trigger came after the point at 0.5 had passed. At 1.4 the second turn hasn't reached it
    // yet, so the trigger waits.
    animator.Advance(0.7f);
    EXPECT_TRUE(animator.GetState().Is("Beat"));
    // From 1.4 to 1.6, which passes 1.5, the same point in the second turn.
    animator.Advance(0.2f);
    EXPECT_TRUE(animator.GetState().Is("On"));
}

TEST_F(AnimatorTest, StartsAnewOrGoesOnAfterAPause) {
    for (const bool keeps : {false, true}) {
        Animator& animator = Make(R"({"parameters": [{"name": "Level", "kind": "Int", "value": 1}], "layers": [
            {"states": [{"name": "Idle"}, {"name": "Rise", "clip": "rise"}]}]})");
        animator.keepsState = keeps;
        SceneObject& object = *animator.sceneObject;
        animator.SetInt("Level", 3);
        animator.PlayFrom("Rise", 0.5);
        EXPECT_TRUE(animator.GetState().Is("Rise")) << "at once";
        world.Frame(0.1);
        // Shown at the point it was started from; the 0.1 of this first frame isn't added.
        EXPECT_EQ(object.transform.position.y, 5);
        object.SetActive(false);
        // Without keepsState, switching the object off puts the parameters back to their defaults
        // and the fields to what they were before the clip.
        EXPECT_EQ(animator.GetInt("Level"), keeps ? 3 : 1);
        EXPECT_EQ(object.transform.position.y, keeps ? 5 : 0);
        EXPECT_EQ(lamp->picture, keeps ? "bright" : "off");
        animator.SetInt("Level", 4);
        object.SetActive(true);
        world.Frame(0.1);
        EXPECT_EQ(animator.GetInt("Level"), 4) << "set while inactive";
        EXPECT_EQ(animator.GetState().Is("Rise"), keeps);
        animator.Play("Rise");
        // If the state was kept, Play finds it running and leaves its time alone. Otherwise Idle
        // is playing, and Rise starts at 0.
        EXPECT_EQ(animator.GetState().time > 0.5, keeps) << "a state that plays goes on";
        // Goes back to the first state and the defaults, whatever keepsState says.
        animator.Reset();
        EXPECT_TRUE(animator.GetState().Is("Idle"));
        EXPECT_EQ(animator.GetInt("Level"), 1);
    }
}

TEST_F(AnimatorTest, ALaterLayerWinsAndAParameterCanStandForTime) {
    Animator& animator = Make(R"({"parameters": [{"name": "Fill", "kind": "Float"}], "layers": [
        {"name": "Base", "states": [{"name": "Glow", "clip": "glow"}]},
        {"name": "Top", "states": [{"name": "None"}, {"name": "Fill", "clip": "glow", "timeBy": "Fill"}]}]})");
    world.Frame(0.1), world.Frame(0.3);
    // Top is in a state without a clip, so Base shows through: 0.3 seconds times ten.
    EXPECT_NEAR(lamp->glow, 3, 1e-3);
    animator.Play("Fill");
    // The state was found by its name alone, in the second layer.
    EXPECT_TRUE(animator.GetState(1).Is("Top.Fill"));
    animator.SetFloat("Fill", 0.75f);
    world.Frame(0.1);
    // Fill is the time as a part of the whole: 0.75 of the way to 20.
    EXPECT_EQ(lamp->glow, 15);
    animator.SetFloat("Fill", 0.25f);
    world.Frame(0.1);
    EXPECT_EQ(lamp->glow, 5);
    animator.PlayFrom("None", 0, 1);
    world.Frame(0.1);
    // Base went on beneath the other layer: three more frames of 0.1 make 0.6 seconds.
    EXPECT_NEAR(lamp->glow, 6, 1e-3);
}

TEST_F(AnimatorTest, ReportsWhatItsContentGetsWrong) {
    // Has to exist before the assets are added, since their mistakes are logged on adding; no
    // animator is made here.
    CapturedLog log;
    assets.Add<MotionClip>("bad", R"({"tracks": [{"field": "at.q", "curve": [[0, 0]]},
        {"component": "Test.Lamp", "field": "size", "curve": [[0, 0]]},
        {"component": "Test.Lamp", "field": "picture", "steps": [[0, 1]]},
        {"component": "Test.Lamp", "field": "glow"}]})");
    // One graph with several mistakes: each must be reported on its own, so the first may not end
    // the reading.
    assets.Add<MotionGraph>("worse", R"({"layers": [{"name": "Base", "states": [{"name": "Idle", "clip": "none",
        "speedBy": "Rate", "exits": [{"to": "Nowhere"}, {"to": "Idle", "when": ["Missing", "Level > x"]}],
        "behaviours": [{"type": "Test.Lamp"}]}]}]})");
    for (const char* line : {
             R"(bad: tracks[0]: there is no field "at.q" that a clip can change)",
             R"(bad: tracks[1]: there is no field "size" that a clip can change)",
             R"(bad: tracks[2]: steps[0]: expected a text)",
             R"(bad: tracks[3]: "glow" doesn't change)",
             R"(there is no Engine.MotionClip "none")",
             R"(worse: Base: Idle: there is no state "Nowhere" to go to)",
             R"(worse: Base: Idle: there is no parameter "Missing")",
             R"(worse: Base: Idle: there is no parameter "Rate")",
             R"(expected a number after "Level")",
             R"(there is no Engine.StateBehaviour "Test.Lamp")",
         })
        EXPECT_TRUE(log.Has(line)) << line;
}
