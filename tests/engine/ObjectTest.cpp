/*
 * Tests the life of scene objects and components: the order of their hooks, failures, references,
 * scenes, parents, building from JSON, copying and callbacks. Witness components append each hook
 * they get to one shared text, which the tests read and empty between steps, so a check covers
 * what happened since the last reading. Creating and enabling happen at once, whereas destruction
 * waits for the end of the frame, which is why many checks come in pairs around a call of Frame.
 */
#include <gtest/gtest.h>

#include "engine/base/Log.h"
#include "engine/content/SceneFile.h"
#include "engine/object/SceneEvent.h"
#include "engine/object/World.h"

using namespace Engine;

namespace Test {

// Writes down which of its hooks ran.
class Witness : public Component {
    OBJECT(Witness)

    std::string label = "w";
    List<Ref<Witness>> friends;
    Ref<SceneObject> target;
    SceneEvent<int> onTold;
    bool fails = false;
    bool leaves = false;

    void OnCreate() override { Note("create"); }
    void OnEnable() override { Note("enable"); }
    void OnFirstFrame() override { Note("first"); }
    void OnFixedStep() override { Note("fixed"); }
    void OnUpdate() override {
        Note("update");
        // Disabling comes before the throw, so a witness with both flags is already disabled when
        // its failure is caught.
        if (leaves) SetEnabled(false);
        if (fails) throw std::runtime_error("broken");
    }
    void OnLateUpdate() override { Note("late"); }
    void OnDisable() override { Note("disable"); }
    void OnDestroy() override { Note("destroy"); }
    void Tell(int number) { Note("told " + std::to_string(number)); }

    // Hands over the text and leaves it empty. A test that doesn't care about the notes so far
    // calls this just to drop them.
    static std::string Notes() { return std::exchange(notes, ""); }

private:
    void Note(const std::string& what) { notes += label + " " + what + ", "; }
    // Shared by all witnesses, so the order between different objects shows too; the label tells
    // them apart.
    inline static std::string notes;
};
struct ObjectTest : testing::Test {
    ~ObjectTest() override { Witness::Notes(); }
    World world;
};

// leaves is not among the fields, so a scene file can't set it; only code does.
DESCRIBE(Witness, Component, FIELDS(label, friends, target, onTold, fails), OPERATIONS(Tell))

}

using namespace Test;

TEST_F(ObjectTest, CallsHooksInTheOrderOfTheFrame) {
    SceneObject& object = SceneObject::Create("A");
    object.Add<Witness>();
    EXPECT_EQ(Witness::Notes(), "w create, w enable, ");
    // A fixed step is due every 0.02 seconds, so this frame holds exactly one. The later frames of
    // 0.001 are too short for another.
    world.Frame(0.02);
    EXPECT_EQ(Witness::Notes(), "w first, w fixed, w update, w late, ");
    object.SetActive(false);
    object.SetActive(true);
    world.Frame(0.001);
    // Switching off and on again repeats neither create nor first: both happen once in a
    // component's life.
    EXPECT_EQ(Witness::Notes(), "w disable, w enable, w update, w late, ");
    Destroy(object);
    // The object can't be found from the moment of Destroy, but its hooks for leaving run only in
    // the next frame, and without an update before them.
    EXPECT_EQ(world.Find("A"), nullptr);
    EXPECT_EQ(Witness::Notes(), "");
    world.Frame(0.001);
    EXPECT_EQ(Witness::Notes(), "w disable, w destroy, ") << "it takes no part in the rest of its frame";

    SceneObject& hidden = SceneObject::Create("Hidden");
    // The component is added to an inactive object, so its create is still pending when the object
    // is destroyed. Activating it afterwards must not make up for that.
    hidden.SetActive(false);
    hidden.Add<Witness>();
    Destroy(hidden);
    hidden.SetActive(true);
    world.Frame(0.001);
    EXPECT_EQ(Witness::Notes(), "") << "what is about to go doesn't begin";
}

TEST_F(ObjectTest, AFailureIsLoggedWithItsPathAndTheFrameGoesOn) {
    CapturedLog log;
    SceneObject& root = SceneObject::Create("Root");
    SceneObject::Create("Bad", &root).Add<Witness>([](Witness& w) { w.fails = true; });
    SceneObject::Create("Good").Add<Witness>([](Witness& w) { w.label = "good"; });
    Witness::Notes();
    world.Frame(0.001);
    // Every first comes before any update, and every update before any late. Bad throws in its
    // update and still gets its late, as does the object after it.
    EXPECT_EQ(Witness::Notes(), "w first, good first, w update, good update, w late, good late, ");
    ASSERT_EQ(log.lines.size(), 1u);
    EXPECT_TRUE(log.lines[0].text.starts_with("Root/Bad:")) << log.lines[0].text;
    EXPECT_TRUE(log.Has("broken"));

    // Each of these three fails at a different place in the same frame: a component that has just
    // disabled itself, a system of the layout stage, and a call put off to the late update. All
    // three texts in the log mean that none of them cut the frame short.
    SceneObject::Create("Leaving").Add<Witness>([](Witness& w) { w.fails = w.leaves = true; });
    world.AddSystem(Stage::Layout, [] { throw std::runtime_error("no layout"); });
    world.CallAtLateUpdate([] { throw std::runtime_error("too late"); });
    world.Frame(0.001);
    for (const char* text : {"Leaving:", "no layout", "too late"}) EXPECT_TRUE(log.Has(text)) << text;
}

TEST_F(ObjectTest, ReferencesNoticeThatTheirObjectIsGone) {
    SceneObject& object = SceneObject::Create("A");
    const Ref<Witness> witness(&object.Add<Witness>());
    EXPECT_TRUE(witness);
    // Destroys the component alone; its object stays and merely stops handing it out.
    Destroy(*witness);
    EXPECT_EQ(object.Get<Witness>(), nullptr);
    EXPECT_TRUE(witness) << "works until the end of the frame";
    world.Frame(0.001);
    EXPECT_FALSE(witness);
    // Using a reference to something gone throws instead of reaching into freed memory.
    EXPECT_THROW(witness->Tell(1), MissingObject);
    EXPECT_TRUE(world.FindAll<Witness>().empty());

    // An empty reference empties one of any other kind.
    Ref<SceneObject> other = &object;
    // The value holds a reference to a Witness, which is no SceneObject. It converts only because
    // it is empty, and it empties the target; a number is refused.
    EXPECT_TRUE(TypeOf<Ref<SceneObject>>().Convert(&other, Value(witness)));
    EXPECT_FALSE(other);
    EXPECT_FALSE(TypeOf<Ref<SceneObject>>().Convert(&other, Value(5)));
}

TEST_F(ObjectTest, AClosedSceneTakesAllThatIsInIt) {
    world.CloseScene(world.GetScene());
    // Closing waits for the end of the frame, so this object still lands in the closing scene,
    // lives through one frame and goes with it.
    SceneObject::Create("Late").Add<Witness>();
    world.AddScene("next");
    world.Frame(0.001);
    EXPECT_TRUE(Witness::Notes().ends_with("w late, w disable, w destroy, "));
    world.Frame(0.001);
    EXPECT_EQ(Witness::Notes(), "");
}

TEST_F(ObjectTest, MovesBetweenParentsWithoutMovingInTheWorld) {
    SceneObject& a = SceneObject::Create("A");
    SceneObject& b = SceneObject::Create("B");
    a.transform = {{10, 20, 0}, Quaternion::Angles({0, 0, 90}), {2, 2, 2}};
    b.transform = {{-5, 0, 0}, Quaternion::Angles({0, 0, 30}), {0.5f, 0.5f, 1}};
    SceneObject& child = SceneObject::Create("C", &a);
    child.transform.position = {1, 0, 0};
    const Vector3 before = child.WorldPosition();
    // The child's (1, 0) is doubled to (2, 0) by the scale of A, turned by 90 degrees to (0, 2)
    // and moved by (10, 20), which gives (10, 22).
    EXPECT_NEAR(before.x, 10, 1e-4);
    EXPECT_NEAR(before.y, 22, 1e-4);
    child.SetParent(&b);
    EXPECT_NEAR(child.WorldPosition().x, before.x, 1e-3);
    EXPECT_NEAR(child.WorldPosition().y, before.y, 1e-3);
    // Size is kept as well as place: under B, which halves, the child's own scale has to become 4
    // for the axis to stay 2 long.
    EXPECT_NEAR(Length(child.WorldMatrix().x), 2, 1e-3);
    // The child is now below B, so this would close a circle of parents.
    EXPECT_THROW(b.SetParent(&child), std::logic_error);
}

TEST_F(ObjectTest, BuildsObjectsWithReferencesAndReportsFaults) {
    CapturedLog log;
    Content content("lobby.json");
    // Paths start at the object that holds them: "Child" goes down, "." is the object itself, ".."
    // goes up, and a leading slash starts at the top. Root's witness is created before the child's
    // and still refers to it.
    SceneObject& root = BuildSceneObject(Json::Parse(R"({
        "name": "Root", "at": [1, 2],
        "components": [
            {"type": "Engine.NoSuch"},
            {"type": "Test.Witness", "label": "r", "friends": ["Child", "."], "target": "/Root/Child",
             "onTold": [{"target": "Child", "call": "Tell", "with": 7}, {"target": "Child", "call": "Tell"}],
             "fails": 3, "colour": 1}],
        "children": [{"name": "Child", "components": [{"type": "Test.Witness", "label": "c", "target": "../Missing"}]}]
    })"),
                                         nullptr, content);
    EXPECT_EQ(Witness::Notes(), "r create, r enable, c create, c enable, ");
    EXPECT_EQ(root.WorldPosition(), Vector3(1, 2));
    Witness& witness = *root.Get<Witness>();
    ASSERT_EQ(witness.friends.size(), 2u);
    EXPECT_EQ(witness.friends[0]->label, "c");
    EXPECT_EQ(witness.target, root.Find("Child"));
    // The first entry brings its own argument, 7, which wins over the 5 given here; the second has
    // none and passes the 5 on.
    witness.onTold(5);
    EXPECT_EQ(Witness::Notes(), "c told 7, c told 5, ");
    // Four faults are in the text: an unknown component, a number for fails, an unknown field and
    // a missing target. None of them keeps the rest from being built.
    ASSERT_EQ(log.lines.size(), 4u);
    EXPECT_EQ(log.lines[0].text, "[Fault: content] lobby.json: Root: Engine.NoSuch: there is no such component");
    EXPECT_TRUE(log.Has("Witness: fails: expected true or false"));
    EXPECT_TRUE(log.Has("Witness: colour: there is no such field in"));
    EXPECT_TRUE(log.Has("Root: Child: Test.Witness: target: there is no scene object \"../Missing\""));

    // A copy refers to its own objects and shares no list.
    SceneObject& copy = Clone(root);
    EXPECT_EQ(copy.Get<Witness>()->target, copy.Find("Child"));
    EXPECT_EQ(copy.Get<Witness>()->friends[1], copy.Get<Witness>());
    copy.Get<Witness>()->friends.clear();
    EXPECT_EQ(witness.friends.size(), 2u);
    Witness::Notes();
}

TEST_F(ObjectTest, EqualsAnotherOfTheSameOperationAndStopsWithItsReceiver) {
    SceneObject& object = SceneObject::Create("A");
    Witness& witness = object.Add<Witness>();
    Callbacks<int> callbacks;
    callbacks.Add(Bind(&witness, &Witness::Tell));
    // Bind makes a new callback here, which Remove matches by receiver and method. It takes out
    // one of the two equal entries for each call, so the second round still tells once.
    callbacks.Add([&](int) { callbacks.Remove(Bind(&witness, &Witness::Tell)); });
    callbacks.Add(Bind(&witness, &Witness::Tell));
    Witness::Notes();
    callbacks(1);
    EXPECT_EQ(Witness::Notes(), "w told 1, w told 1, ") << "a change during a call counts from the next one";
    callbacks(2);
    EXPECT_EQ(Witness::Notes(), "w told 2, ");
    const auto last = Bind(&witness, &Witness::Tell);
    Destroy(object);
    world.Frame(0.001);
    Witness::Notes();
    // The bound callback has outlived its witness, and calling it does nothing.
    last(3);
    EXPECT_EQ(Witness::Notes(), "");
}
