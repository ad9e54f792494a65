/*
 * Plays presses, moves and keys into a screen of canvases and checks which objects hear of them
 * and in what order. The components append their object's name and the call to one shared text,
 * and Heard takes it out, so each expectation covers what happened since the last one. Press, Move
 * and the like run a frame each, so the input has been dealt with before the text is compared.
 */
#include "engine/ui/UiTest.h"
#include "engine/ui/canvas/Canvas.h"
#include "engine/ui/canvas/CanvasGroup.h"
#include "engine/ui/pointer/InputRouter.h"

namespace Test {

// It is global because the components are built from JSON and know nothing of the fixture. It
// therefore outlives a test, and PointerTest's constructor has to clear it.
std::string heard;

class Noting : public InputComponent {
    OBJECT(Noting)

    void Note(std::string_view what) {
        heard += (heard.empty() ? "" : ", ") + sceneObject->name + " " + std::string(what);
    }
};

// With once it destroys its own object from within the click. Note comes first, since it reads the
// object's name.
class Clicked : public Noting {
    OBJECT(Clicked)
    bool once = false;
    void OnClick(PointerEvent&) override {
        Note("click");
        if (once) Destroy(*sceneObject);
    }
};

// A press that is taken away ends in OnRelease as well, with cancelled set, and is noted as
// "cancel".
class Pressed : public Noting {
    OBJECT(Pressed)
    void OnPress(PointerEvent&) override { Note("press"); }
    void OnRelease(PointerEvent& event) override { Note(event.cancelled ? "cancel" : "release"); }
    void OnEnter(PointerEvent&) override { Note("enter"); }
    void OnExit(PointerEvent&) override { Note("exit"); }
};

class Dragged : public Noting {
    OBJECT(Dragged)
    void OnGrab(PointerEvent&) override { Note("grab"); }
    void OnDragBegin(PointerEvent&) override { Note("begin"); }
    void OnDrag(PointerEvent&) override { Note("drag"); }
    void OnDragEnd(PointerEvent&) override { Note("end"); }
};

class Dropped : public Noting {
    OBJECT(Dropped)
    void OnDrop(PointerEvent& event) override { Note("drop " + event.dragged->name); }
};

// Returning true from OnBack ends the search; false lets the next component be asked.
class Backed : public Noting {
    OBJECT(Backed)
    bool takes = true;
    bool OnBack() override {
        Note("back");
        return takes;
    }
};

class Submitted : public Noting {
    OBJECT(Submitted)
    void OnSelect() override {}
    void OnSubmit() override { Note("submit"); }
};

// The descriptions make the classes known to the JSON as "Test.Clicked" and so on; once and takes
// can be set there because they are listed in FIELDS.
DESCRIBE(Submitted, Noting)
DESCRIBE(Noting, InputComponent)
DESCRIBE(Clicked, Noting, FIELDS(once))
DESCRIBE(Pressed, Noting)
DESCRIBE(Dragged, Noting)
DESCRIBE(Dropped, Noting)
DESCRIBE(Backed, Noting, FIELDS(takes))

struct PointerTest : UiTest {
    PointerTest() { heard.clear(); }

    // What was heard since the last question.
    std::string Heard() { return std::exchange(heard, ""); }
};

}

using namespace Test;

// Places are from the lower left of the screen.
TEST_F(PointerTest, ReachesTheObjectOnTop) {
    // Low covers 0 to 200 both ways. The window covers 100 to 200, so of Clipped, which reaches
    // from 0 to 300 across, only that part can be hit. Turned is 100 x 20 around (300, 200); the
    // quarter turn makes it reach from 290 to 310 across and from 150 to 250 up, so (300, 240)
    // hits it and (340, 200) doesn't.
    Build(R"({"name": "Canvas", "components": [{"type": "Engine.Canvas"}], "children": [
        {"name": "Low", "components": [{"type": "Engine.Rectangle", "anchorMin": [0, 0], "anchorMax": [0, 0],
                                        "anchoredPosition": [100, 100], "sizeDelta": [200, 200]},
                                       {"type": "Engine.Image"}, {"type": "Test.Clicked"}],
         "children": [
            {"name": "Label", "components": [{"type": "Engine.Rectangle", "anchoredPosition": [-70, 70], "sizeDelta": [60, 60]},
                                             {"type": "Engine.Image"}]},
            {"name": "Window", "components": [{"type": "Engine.Rectangle", "anchoredPosition": [50, 50]}, {"type": "Engine.Mask"}],
             "children": [{"name": "Clipped", "components": [{"type": "Engine.Rectangle", "sizeDelta": [300, 100]},
                                                             {"type": "Engine.Image"}, {"type": "Test.Clicked"}]}]},
            {"name": "Ghosts", "components": [{"type": "Engine.Rectangle", "anchoredPosition": [50, -50]},
                                              {"type": "Engine.CanvasGroup", "blocksPointer": false}],
             "children": [{"name": "Ghost", "components": [{"type": "Engine.Image"}, {"type": "Test.Clicked"}]}]}]},
        {"name": "Turned", "components": [{"type": "Engine.Rectangle", "anchorMin": [0, 0], "anchorMax": [0, 0],
                                           "anchoredPosition": [300, 200], "sizeDelta": [100, 20]},
                                          {"type": "Engine.Image"}, {"type": "Test.Clicked"}], "turn": 90},
        {"name": "Far", "components": [{"type": "Engine.Rectangle", "anchorMin": [0, 0], "anchorMax": [0, 0],
                                        "anchoredPosition": [300, 50]}, {"type": "Engine.Image"}, {"type": "Test.Clicked"}]}]})");
    Build(R"({"name": "Popups", "components": [{"type": "Engine.Canvas", "sortingOrder": 1}], "children": [
        {"name": "Popup", "components": [{"type": "Engine.Rectangle", "anchorMin": [0, 0], "anchorMax": [0, 0],
                                          "anchoredPosition": [300, 30], "sizeDelta": [40, 20]},
                                         {"type": "Engine.Image"}, {"type": "Test.Clicked"}]}]})");
    const struct {
        Vector2 place;
        const char *expected, *why;
    } cases[] = {
        {{90, 90}, "Low click", "nothing over it there"},
        {{30, 170}, "Low click", "a label hears no clicks, the object above it does"},
        {{60, 130}, "Low click", "what hangs out of the window isn't there"},
        {{190, 150}, "Clipped click", "inside the window"},
        {{150, 20}, "Low click", "through a group that doesn't block pointers"},
        {{300, 240}, "Turned click", "an end of the turned bar"},
        {{340, 200}, "", "where the bar would be if it weren't turned"},
        {{300, 80}, "Far click", "beside the popup"},
        {{300, 30}, "Popup click", "a canvas with a higher order"},
    };
    Frame();
    for (const auto& each : cases) {
        Click(each.place);
        EXPECT_EQ(Heard(), each.expected) << each.why;
    }
    // A part of the lower canvas with an order of its own is over the popup.
    world.Find("Canvas/Far")->Add<Canvas>([](Canvas& canvas) {
        canvas.ownOrder = true;
        canvas.sortingOrder = 2;
    });
    Click({300, 30});
    EXPECT_EQ(Heard(), "") << "a double click was meant for the popup";
    // Ten seconds pass, after which a click at the same place counts as a new one.
    for (int i = 0; i < 10; ++i) Frame(1);
    Click({300, 30});
    EXPECT_EQ(Heard(), "Far click");
    EXPECT_TRUE(InputRouter::IsOverObject());
}

TEST_F(PointerTest, TellsPressDragAndDropApart) {
    Build(R"({"name": "Canvas", "components": [{"type": "Engine.Canvas"}], "children": [
        {"name": "List", "components": [{"type": "Engine.Rectangle", "anchorMin": [0, 0], "anchorMax": [0, 1],
                                         "pivot": [0, 0.5], "sizeDelta": [200, 0]},
                                        {"type": "Engine.Image"}, {"type": "Test.Dragged"}],
         "children": [{"name": "Item", "components": [{"type": "Engine.Image"}, {"type": "Test.Pressed"}, {"type": "Test.Clicked"}]}]},
        {"name": "Target", "components": [{"type": "Engine.Rectangle", "anchorMin": [1, 0], "anchorMax": [1, 1],
                                           "pivot": [1, 0.5]}, {"type": "Engine.Image"}, {"type": "Test.Dropped"}]}]})");
    // Item covers 50 to 150 across and 100 to 200 up, and lies on List. The press goes to Item,
    // while List, which can be dragged, hears the grab before it.
    Press({100, 150});
    EXPECT_EQ(Heard(), "Item enter, List grab, Item press");
    Move({103, 150});
    EXPECT_EQ(Heard(), "") << "a finger never holds still";
    Release({103, 150});
    EXPECT_EQ(Heard(), "Item release, Item click");
    Press({100, 150});
    // Moving by 40 instead of 3 makes it a drag: Item gets its release early and no click, and
    // List takes over. At y 190 the pointer is still over Item, so the exit only comes with the
    // next move.
    Move({100, 190});
    EXPECT_EQ(Heard(), "List grab, Item press, Item release, List begin, List drag");
    Move({350, 150});
    EXPECT_EQ(Heard(), "Item exit, List drag");
    // Target learns of the drop first; the end of List's drag comes afterwards.
    Release({350, 150});
    EXPECT_EQ(Heard(), "Target drop List, List end");
    Press({100, 150});
    Release({20, 150});
    EXPECT_EQ(Heard(), "Item enter, List grab, Item press, Item exit, Item release") << "let go elsewhere";
    Press({100, 150});
    Heard();
    // The cancel ends the press. The release after it finds nothing pressed, so it brings neither
    // a release nor a click, just an enter.
    Input::CancelPointers();
    Frame();
    Release({100, 150});
    EXPECT_EQ(Heard(), "Item cancel, Item exit, Item enter") << "the window has gone";
    Press({100, 150});
    Heard();
    Destroy(world.Find("Canvas/List"));
    Frame();
    Release({100, 150});
    EXPECT_EQ(Heard(), "") << "gone in the meantime";
}

TEST_F(PointerTest, KeysAreNotMeantForWhatIsCovered) {
    Build(R"({"name": "Canvas", "components": [{"type": "Engine.Canvas"}], "children": [
        {"name": "Low", "components": [{"type": "Engine.Image"}, {"type": "Test.Submitted"}],
         "children": [{"name": "Label", "components": [{"type": "Engine.Image"}]}]},
        {"name": "Screen", "active": false, "components": [{"type": "Engine.Rectangle", "sizeDelta": [300, 200]}, {"type": "Engine.Image"}]}]})");
    // The click selects Low, and keys go to what is selected. The selection survives being
    // covered, so Enter works again once Screen is hidden, without another click.
    Click({200, 150});
    PressKey(Key::Space);
    EXPECT_EQ(Heard(), "Low submit") << "its own label covers nothing";
    world.Find("Canvas/Screen")->SetActive(true);
    PressKey(Key::Enter);
    EXPECT_EQ(Heard(), "");
    world.Find("Canvas/Screen")->SetActive(false);
    PressKey(Key::Enter);
    EXPECT_EQ(Heard(), "Low submit");
}

TEST_F(PointerTest, WhatIsDestroyedHearsNoSecondClickInTheSameFrame) {
    Build(R"({"name": "Canvas", "components": [{"type": "Engine.Canvas"}], "children": [
        {"name": "Behind", "components": [{"type": "Engine.Image"}, {"type": "Test.Clicked"}]},
        {"name": "Popup", "components": [{"type": "Engine.Image"}, {"type": "Test.Clicked", "once": true},
                                         {"type": "Engine.Canvas", "ownOrder": true}]}]})");
    // Both clicks are queued before a single frame handles them. Click can't be used for this, as
    // it runs a frame after each event.
    for (int i = 0; i < 2; ++i)
        for (const auto kind : {InputEvent::Kind::PointerDown, InputEvent::Kind::PointerUp})
            Input::Push({.kind = kind, .place = {200, 150}});
    Frame();
    EXPECT_EQ(Heard(), "Popup click") << "and what lies behind isn't meant";
}

TEST_F(PointerTest, APressEndsOnceItsObjectIsTakenFromThePlayer) {
    Build(R"({"name": "Canvas", "components": [{"type": "Engine.Canvas"}, {"type": "Engine.CanvasGroup"}], "children": [
        {"name": "Row", "components": [{"type": "Engine.Image"}, {"type": "Test.Pressed"}, {"type": "Test.Clicked"}]}]})");
    SceneObject& canvas = *world.Find("Canvas");
    const auto cover = [&] { canvas.Get<CanvasGroup>()->SetInteractable(false); };
    const auto renew = [&] { InputRouter::Renew(canvas); };
    // Renew comes last: the group is interactable in that round, so the silence of the click after
    // the loop is due to Renew and not to the group.
    for (const std::function<void()>& take : {std::function<void()>(cover), std::function<void()>(renew)}) {
        // The pause keeps the second round's press from being taken as a follow-up of the first,
        // and cover's effect has to be undone before pressing again.
        for (int i = 0; i < 10; ++i) Frame(1);
        canvas.Get<CanvasGroup>()->SetInteractable(true);
        Press({200, 150});
        Heard();
        take();
        Frame();
        EXPECT_EQ(Heard(), "Row cancel");
        Release({200, 150});
        EXPECT_EQ(Heard(), "") << "no click";
    }
    Click({200, 150});
    EXPECT_EQ(Heard(), "") << "meant for what the row stood for before";
    for (int i = 0; i < 10; ++i) Frame(1);
    Click({200, 150});
    EXPECT_EQ(Heard(), "Row press, Row release, Row click");
}

TEST_F(PointerTest, AsksThoseOnTopFirstForTheBackKey) {
    // Second comes later in the canvas and so lies on top: it is asked first, declines, and First
    // takes the key. Game is on a lower canvas and isn't asked any more.
    Build(R"({"name": "Popups", "components": [{"type": "Engine.Canvas", "sortingOrder": 1}], "children": [
        {"name": "First", "components": [{"type": "Test.Backed"}]},
        {"name": "Second", "components": [{"type": "Test.Backed", "takes": false}, {"type": "Engine.CanvasGroup"}]}]})");
    Build(R"({"name": "Game", "components": [{"type": "Engine.Canvas"}, {"type": "Test.Backed"}]})");
    PressKey(Key::Back);
    // A repeated key down is what holding the key sends; it neither counts as going down nor asks
    // anyone again.
    Input::Push({.kind = InputEvent::Kind::KeyDown, .key = Key::Back, .repeated = true});
    EXPECT_FALSE(Input::WentDown(Key::Back));
    Frame();
    EXPECT_EQ(Heard(), "Second back, First back") << "once while it is held";
    EXPECT_FALSE(InputRouter::IsBackPressed());
    // Second is left alone and declines, so IsBackPressed reports the key as taken by nobody, for
    // a single frame.
    Destroy(world.Find("Popups/First"));
    Destroy(world.Find("Game"));
    Frame();
    PressKey(Key::Back);
    EXPECT_EQ(Heard(), "Second back");
    EXPECT_TRUE(InputRouter::IsBackPressed());
    Frame();
    EXPECT_FALSE(InputRouter::IsBackPressed());
}

TEST_F(PointerTest, WorldObjectsJoinIn) {
    // Stands for an object outside the canvases that claims to be hit wherever the pointer is.
    // Nothing in the test registers it, as being a HitSource is enough to be asked. The count
    // shows that a frame without input doesn't ask.
    struct Body : HitSource {
        explicit Body(SceneObject& object) : object(object) {}
        void FindHits(Vector2, std::vector<Hit>& hits) override {
            ++asked;
            hits.push_back({&object});
        }
        SceneObject& object;
        int asked = 0;
    } body(SceneObject::Create("Body"));
    body.object.Add<Clicked>();
    Frame();
    EXPECT_EQ(body.asked, 0) << "nothing happened yet";
    Click({10, 10});
    EXPECT_EQ(Heard(), "Body click");
    Build(R"({"name": "Canvas", "components": [{"type": "Engine.Canvas"}, {"type": "Engine.Image"}]})");
    Click({10, 10});
    EXPECT_EQ(Heard(), "") << "behind the canvas";
}
