/*
 * Drives the controls as a player would: a test builds them from JSON, sends presses, moves, keys
 * and text, and checks their values and what their listeners were told. ControlTest puts the JSON
 * below a canvas and runs a frame, and At pins rectangles to the lower left, so that places in the
 * JSON and places of the pointer are the same numbers. Listeners write into locals of the test,
 * which shows how often and in what order they were called. Many steps build on the state that the
 * steps before them left, such as the selection or the scrolled distance.
 */
#include "engine/ui/UiTest.h"
#include "engine/ui/canvas/CanvasGroup.h"
#include "engine/ui/control/Button.h"
#include "engine/ui/control/Dropdown.h"
#include "engine/ui/control/InputField.h"
#include "engine/ui/control/ScrollView.h"
#include "engine/ui/control/Toggle.h"
#include "engine/ui/pointer/InputRouter.h"

using namespace Test;

namespace {

struct ControlTest : UiTest {
    // Below a canvas whose (0, 0) is the lower left of the screen.
    template <class T>
    T& BuildControl(const std::string& json) {
        SceneObject& canvas =
            Build(R"({"name": "Canvas", "components": [{"type": "Engine.Canvas"}], "children": [)" + json + "]}");
        // Lays the rectangles out, so that the first press already finds them in their places.
        Frame();
        // The first T below the canvas. The JSON has to contain one, since the result is
        // dereferenced.
        return *canvas.GetBelow<T>();
    }
};

// A component that puts a rectangle there.
std::string At(int x, int y, int width, int height) {
    // With anchors and pivot all at 0, the position is that of the lower left corner: At(50, 0,
    // 50, 50) reaches from 50 to 100 across.
    return R"({"type": "Engine.Rectangle", "anchorMin": [0, 0], "anchorMax": [0, 0], "pivot": [0, 0], "anchoredPosition": [)" +
           std::to_string(x) + ", " + std::to_string(y) + R"(], "sizeDelta": [)" + std::to_string(width) + ", " +
           std::to_string(height) + "]}";
}

}

TEST_F(ControlTest, AButtonShowsItsStateAndClicksOnlyWhileItMay) {
    Button& button = BuildControl<Button>(R"({"name": "Group", "components": [)" + At(0, 0, 400, 300) +
                                          R"(, {"type": "Engine.CanvasGroup"}], "children": [
        {"name": "Button", "components": [)" +
                                          At(0, 0, 100, 50) +
                                          R"(, {"type": "Engine.Image"}, {"type": "Engine.Button", "fadeSeconds": 0.1,
                                              "pressed": {"color": [0, 0, 0, 1]}}]}]})");
    CanvasGroup& group = *world.FindOne<CanvasGroup>();
    int clicks = 0;
    button.onClick.listeners.Add([&] { ++clicks; });
    // A reference, so the checks below see the colour as the fade moves it.
    const Color& tint = button.Get<Image>()->tint;

    Press({50, 25});
    EXPECT_EQ(button.GetState(), ControlState::Pressed);
    // Half of the fade of 0.1 seconds, so the tint is on its way to black. The 0.1 that follow
    // carry it past the end, where it has to stop exactly at the colour.
    Frame(0.05);
    EXPECT_GT(tint.r, 0);
    EXPECT_LT(tint.r, 1);
    Frame(0.1);
    EXPECT_EQ(tint, Color(0, 0, 0, 1));
    Move({200, 25});
    EXPECT_EQ(button.GetState(), ControlState::Selected) << "held, but not over it";
    Release({200, 25});
    EXPECT_EQ(clicks, 0);
    Click({50, 25});
    EXPECT_EQ(clicks, 1);
    // Enter goes to the selected control, which the button still is from the click before.
    PressKey(Key::Enter);
    EXPECT_EQ(clicks, 2);

    // Disabled by its group or by itself, the button takes no clicks, so the count stays at 2. Its
    // selection outlasts the group's ban and shows again once that is lifted.
    group.SetInteractable(false);
    EXPECT_EQ(button.GetState(), ControlState::Disabled);
    Click({50, 25});
    group.SetInteractable(true);
    EXPECT_EQ(button.GetState(), ControlState::Selected);
    button.SetInteractable(false);
    Click({50, 25});
    EXPECT_EQ(clicks, 2);
}

TEST_F(ControlTest, OneToggleOfAGroupIsOn) {
    const auto toggle = [](const char* name, int x, const char* on) {
        // The group is named by a path, and ".." is the parent, so each toggle belongs to the
        // object that holds it.
        return R"({"name": ")" + std::string(name) + R"(", "components": [)" + At(x, 0, 50, 50) +
               R"(, {"type": "Engine.Image"}, {"type": "Engine.Toggle", "group": "..", "mark": "Mark", "on": )" + on +
               R"(}], "children": [{"name": "Mark", "components": [{"type": "Engine.Image"}]}]})";
    };
    // A and C both ask to be on, and the group keeps the first of them.
    ToggleGroup& group = BuildControl<ToggleGroup>(
        R"({"name": "Tabs", "components": [)" + At(0, 0, 200, 50) + R"(, {"type": "Engine.ToggleGroup"}],
                                 "children": [)" +
        toggle("A", 0, "true") + "," + toggle("B", 50, "false") + "," + toggle("C", 100, "true") + "]}");
    std::string told;
    // The listener copies tab, which is gone when it is called, but refers to told, which lives as
    // long as the test.
    for (const SceneObject* tab : {group.sceneObject->Find("A"), group.sceneObject->Find("B")})
        tab->Get<Toggle>()->onChanged.listeners.Add([&told, tab](bool on) { told += tab->name + (on ? "+" : "-"); });
    const auto isOn = [&](const char* name) {
        const SceneObject* tab = group.sceneObject->Find(name);
        // The mark has to agree with the toggle on each question, not just after a click.
        EXPECT_EQ(tab->Get<Toggle>()->IsOn(), tab->Find("Mark")->Get<Image>()->IsEnabled());
        return tab->Get<Toggle>()->IsOn();
    };
    EXPECT_TRUE(isOn("A"));
    EXPECT_FALSE(isOn("C")) << "one was on already";
    Click({75, 25});
    // The one that goes off is told before the one that comes on.
    EXPECT_EQ(told, "A-B+");
    EXPECT_FALSE(isOn("A"));
    // B is on already. The click neither turns it off nor tells anything, as the next check of
    // told shows.
    Click({75, 25});
    EXPECT_TRUE(isOn("B")) << "the last one stays";
    // Called from code, this may leave the group with none on, which a click can't do. B is still
    // told.
    group.TurnAllOff();
    EXPECT_EQ(told, "A-B+B-");
    EXPECT_EQ(group.GetOn(), nullptr);
}

TEST_F(ControlTest, ASliderFollowsThePointer) {
    // The value is the pointer's share of the track, mapped from min to max. At 150 the share is
    // 0.5, and 3 + 0.5 * 5 = 5.5 rounds to 6. Left and Bottom count from the other end: 120 gives
    // 1 - 0.2 = 0.8, and a height of 50 gives 1 - 10 / 40 = 0.75.
    const struct {
        const char* fields;
        Vector2 at;
        float expected;
    } cases[] = {
        {R"("max": 10)", {120, 60}, 2},
        {R"("max": 10)", {190, 60}, 9},
        {R"("min": 3, "max": 8, "wholeNumbers": true)", {150, 60}, 6},
        {R"("direction": "Left")", {120, 60}, 0.8f},
        {R"("direction": "Top")", {120, 60}, 0.5f},
        {R"("direction": "Bottom")", {120, 50}, 0.75f},
    };
    for (const auto& each : cases) {
        SCOPED_TRACE(each.fields);
        // The track reaches from 100 to 200, and from 40 to 80 upwards.
        Slider& slider = BuildControl<Slider>(
            R"({"name": "Slider", "components": [)" + At(100, 40, 100, 40) +
            R"(, {"type": "Engine.Image"}, {"type": "Engine.Slider", "handle": "Handle", "fill": "Fill", )" +
            each.fields + R"(}], "children": [
                {"name": "Fill", "components": [{"type": "Engine.Rectangle", "sizeDelta": [0, 0]}]},
                {"name": "Handle", "components": [{"type": "Engine.Rectangle", "sizeDelta": [10, 10]}]}]})");
        std::vector<float> told;
        slider.onChanged.listeners.Add([&](float value) { told.push_back(value); });
        Press(each.at);
        Release(each.at);
        EXPECT_FLOAT_EQ(slider.GetValue(), each.expected);
        // The release at the same place changes nothing, so it isn't told again.
        EXPECT_EQ(told.size(), 1u);
        // Held at its edge, the handle doesn't jump under the pointer.
        const Vector3 handle = slider.handle->sceneObject->WorldPosition();
        // Four off its middle in both directions still meets the handle. The distance is kept
        // while it is held, so the value stays and the listener hears nothing new.
        Press({handle.x + 4, handle.y + 4});
        Release({handle.x + 4, handle.y + 4});
        EXPECT_EQ(told.size(), 1u);
        Press({handle.x, handle.y});
        // Above and to the right of the track, this is beyond one end for each direction: the end
        // of max for Right and Top, that of min for Left and Bottom.
        Move({400, 300});
        Release({400, 300});
        const bool reversed = slider.direction == SlideTo::Left || slider.direction == SlideTo::Bottom;
        EXPECT_EQ(slider.GetValue(), reversed ? slider.min : slider.max) << "dragged far beyond the end";
        // The next case builds another canvas of this name at the same place, so this one has to
        // go first.
        Destroy(world.Find("Canvas"));
        Frame();
    }
}

TEST_F(ControlTest, AScrollViewMovesItsContentWithinItsEdges) {
    // The content is 600 high in a view of 200, so it can move by 400. It hangs from the upper
    // edge with its pivot at its top, so the y of its anchored position is the distance scrolled.
    // The view's own position runs the other way, from 1 at the top to 0 at the bottom.
    ScrollView& view = BuildControl<ScrollView>(
        R"({"name": "View", "components": [)" + At(0, 0, 200, 200) + R"(, {"type": "Engine.Image"},
            {"type": "Engine.ScrollView", "content": "Content", "verticalBar": "Bar"}], "children": [
            {"name": "Content", "components": [{"type": "Engine.Rectangle", "anchorMin": [0, 1], "anchorMax": [1, 1],
                                                "pivot": [0.5, 1], "sizeDelta": [0, 600]}], "children": [
                {"name": "Row", "components": [
                    {"type": "Engine.Rectangle", "anchorMin": [0, 0], "anchorMax": [1, 1], "sizeDelta": [0, 0]},
                    {"type": "Engine.Image"}, {"type": "Engine.Button"}]}]},
            {"name": "Bar", "components": [)" +
        At(180, 0, 20, 200) +
        R"(, {"type": "Engine.Image"}, {"type": "Engine.Scrollbar", "direction": "Top", "handle": "Handle"}],
             "children": [{"name": "Handle", "components": [{"type": "Engine.Rectangle", "sizeDelta": [0, 0]}]}]}]})");
    Scrollbar& bar = *view.verticalBar;
    const auto top = [&] { return std::round(view.content->GetAnchoredPosition().y); };
    EXPECT_FLOAT_EQ(view.GetPosition().y, 1);
    EXPECT_FLOAT_EQ(bar.GetSize(), 1.0f / 3);
    // Two steps of the wheel move it by 80, which leaves the bar at 1 - 80 / 400 = 0.8. The five
    // steps back would lead to -120 and stop at 0.
    Do(InputEvent::Kind::Scroll, {100, 100}, {0, -2});
    EXPECT_EQ(top(), 80);
    EXPECT_FLOAT_EQ(bar.GetValue(), 0.8f);
    Do(InputEvent::Kind::Scroll, {100, 100}, {0, 5});
    EXPECT_EQ(top(), 0) << "not beyond the edge";

    // A drag is followed exactly, and the throw at its end goes on for a while.
    Press({100, 50});
    // The first move only starts the drag. The content follows from there, so going on to 120
    // moves it by 120 - 60 = 60.
    Move({100, 60});
    Move({100, 120});
    EXPECT_EQ(top(), 60);
    Release({100, 120});
    // Long enough for the throw to die down. One more frame then has to leave the content where it
    // is.
    for (int i = 0; i < 200; ++i) Frame();
    const float thrown = top();
    EXPECT_GT(thrown, 100);
    Frame();
    EXPECT_EQ(top(), thrown) << "at rest";

    // Caught in flight, it stays with the finger and keeps no speed. That clicks nothing.
    int clicks = 0;
    // The button fills the whole content, so each press below lands on it as well, and a drag must
    // not count as its click.
    view.sceneObject->GetBelow<Button>()->onClick.listeners.Add([&] { ++clicks; });
    view.SetPosition({0, 1});
    Press({100, 50});
    Move({100, 60});
    Move({100, 120});
    Release({100, 120});
    Frame();
    Press({100, 50});
    const float caught = top();
    // Starts a drag without moving the content. Holding still for ten frames then uses up the
    // speed, so the release throws nothing.
    Move({100, 60});
    for (int i = 0; i < 10; ++i) Frame();
    Release({100, 60});
    for (int i = 0; i < 10; ++i) Frame();
    EXPECT_EQ(top(), caught);
    EXPECT_EQ(clicks, 0);
    Click({100, 60});
    EXPECT_EQ(clicks, 1);

    // The last of two fingers has it, and whatever is lost throws nothing.
    const auto touch = [&](int finger, InputEvent::Kind kind, float y) {
        Input::Push({.kind = kind, .pointer = finger, .place = {100, y}});
        Frame();
    };
    view.SetPosition({0, 1});
    // Each finger starts its drag at 60 and goes to 100, which adds 40. The second takes over
    // while the first is still down, and together they make 80.
    for (const int finger : {0, 1}) {
        touch(finger, InputEvent::Kind::PointerDown, 50);
        touch(finger, InputEvent::Kind::PointerMove, 60);
        touch(finger, InputEvent::Kind::PointerMove, 100);
    }
    EXPECT_EQ(top(), 80);
    // The first finger no longer holds the content, so neither its move nor its release does
    // anything. The second still does, and its 20 more make 100.
    touch(0, InputEvent::Kind::PointerMove, 10);
    touch(0, InputEvent::Kind::PointerUp, 10);
    EXPECT_EQ(top(), 80);
    touch(1, InputEvent::Kind::PointerMove, 120);
    EXPECT_EQ(top(), 100);
    // The drag is broken off, not released: even after the quick move just before, the content
    // stays at 100.
    Input::CancelPointers();
    for (int i = 0; i < 10; ++i) Frame();
    EXPECT_EQ(top(), 100);

    // Beyond the edge it gives way less and less, and comes back.
    view.SetPosition({0, 1});
    Press({100, 150});
    Move({100, 140});
    // Pulls 100 down from the upper edge, where there is nothing more to show. The content gives
    // way by some 30 to 60 of that and returns to 0 after the release.
    Move({100, 40});
    EXPECT_LT(top(), -30);
    EXPECT_GT(top(), -60);
    Release({100, 40});
    for (int i = 0; i < 100; ++i) Frame();
    EXPECT_EQ(top(), 0);

    // Half of the 400 that the content can move. The bar moves the view, just as the view moved
    // the bar above.
    bar.SetValue(0.5f);
    EXPECT_EQ(top(), 200);
    // At a height of 300 there are 100 left to move, so a distance of 200 is too far and the
    // content settles at 100.
    view.content->SetSize({200, 300});
    for (int i = 0; i < 100; ++i) Frame();
    EXPECT_EQ(top(), 100) << "the shorter content ends at the bottom";
}

TEST_F(ControlTest, ADropdownChoosesFromItsList) {
    // The list hangs from the lower edge of the dropdown at 200, with rows of 30. The third
    // reaches from 140 down to 110, which is where the click at 125 goes. It is described with a
    // single Item, which has to serve all three options.
    Dropdown& dropdown = BuildControl<Dropdown>(R"({"name": "Dropdown", "components": [)" + At(0, 200, 100, 30) +
                                                R"(, {"type": "Engine.Image"},
            {"type": "Engine.Dropdown", "label": "Label", "list": "List", "options": ["one", "two", "three"], "value": 1}],
        "children": [{"name": "Label", "components": [{"type": "Engine.Label"}]},
            {"name": "List", "active": false, "components": [
                {"type": "Engine.Rectangle", "anchorMin": [0, 0], "anchorMax": [1, 0], "pivot": [0.5, 1], "sizeDelta": [0, 90]},
                {"type": "Engine.Image"}, {"type": "Engine.LineLayout", "direction": "Vertical", "fillsWidth": true}],
             "children": [{"name": "Item", "components": [{"type": "Engine.Image"}, {"type": "Engine.Toggle", "mark": "Mark"},
                                                          {"type": "Engine.LayoutSize", "preferred": [-1, 30]}],
                "children": [{"name": "Mark", "components": [{"type": "Engine.Image", "pointerTarget": false}]},
                             {"name": "Text", "components": [{"type": "Engine.Label", "pointerTarget": false}]}]}]}]})");
    int told = -1;
    dropdown.onChanged.listeners.Add([&](int value) { told = value; });
    EXPECT_EQ(dropdown.label->GetText(), "two");
    Click({50, 215});
    EXPECT_TRUE(dropdown.IsOpen());
    Click({50, 125});  // the third item
    EXPECT_FALSE(dropdown.IsOpen());
    EXPECT_EQ(told, 2);
    EXPECT_EQ(dropdown.label->GetText(), "three");
    Click({50, 215});
    // Neither this click nor the Back key below chooses anything: told is still 2 at the end.
    Click({300, 20});
    EXPECT_FALSE(dropdown.IsOpen()) << "a click elsewhere closes it";
    Click({50, 215});
    PressKey(Key::Back);
    EXPECT_FALSE(dropdown.IsOpen());
    // The value 2 doesn't exist in the shorter list and falls back to 0. The listener isn't told,
    // as nobody chose it.
    dropdown.SetOptions({"only"});
    EXPECT_EQ(dropdown.GetValue(), 0);
    EXPECT_EQ(told, 2);
}

TEST_F(ControlTest, AnInputFieldTakesWhatItMay) {
    InputField& field = BuildControl<InputField>(R"({"name": "Field", "components": [)" + At(0, 0, 200, 40) +
                                                 R"(, {"type": "Engine.Image"},
            {"type": "Engine.InputField", "label": "Label", "placeholder": "Hint", "characterLimit": 8}],
        "children": [{"name": "Label", "components": [{"type": "Engine.Label", "pointerTarget": false}]},
                     {"name": "Hint", "components": [{"type": "Engine.Label", "pointerTarget": false}]}]})");
    std::string told;
    field.onEndEdit.listeners.Add([&](const std::string& text) { told = text; });
    Type("lost");
    EXPECT_EQ(field.GetText(), "") << "not selected yet";
    Click({100, 20});
    EXPECT_TRUE(Input::IsTextWanted());
    // The limit of 8 counts letters, not bytes: the accented letter is one, and the text ends
    // after "llo". The tag is kept as plain letters.
    Type("h\u00E9<b>llo there");
    EXPECT_EQ(field.GetText(), "h\u00E9<b>llo");
    EXPECT_FALSE(field.placeholder->IsEnabled());
    // From the end the cursor goes to just before "llo", and three more steps with the second
    // argument set mark "<b>", which the y replaces. Home, Right and Delete then take out the
    // accented letter.
    for (int i = 0; i < 3; ++i) PressKey(Key::Left);
    for (int i = 0; i < 3; ++i) PressKey(Key::Left, true);
    Type("y");
    PressKey(Key::Home);
    PressKey(Key::Right);
    PressKey(Key::Delete);
    EXPECT_EQ(field.GetText(), "hyllo");
    PressKey(Key::Enter);
    EXPECT_EQ(told, "hyllo");
    EXPECT_FALSE(Input::IsTextWanted());

    Click({100, 20});
    PressKey(Key::End);
    // The flag is made of two code points, so the text is exactly 8 long with it. One Backspace
    // has to remove both.
    Type(" 🇩🇪");
    PressKey(Key::Backspace);
    EXPECT_EQ(field.GetText(), "hyllo ") << "a flag goes as one";
    // Lets a second pass, so that the click before doesn't count towards the double click.
    Frame(1);
    Click({10, 20});
    Click({10, 20});
    // Typed over the marked word, it leaves the cursor behind it, so Delete takes the space that
    // was still at the end.
    Type("hyllo");
    PressKey(Key::Delete);
    EXPECT_EQ(field.GetText(), "hyllo") << "a double click has marked the word";
    Type("!");
    // Back gives up the edit and restores the text from before it, without the "!".
    PressKey(Key::Back);
    EXPECT_TRUE(field.WasCancelled());
    EXPECT_EQ(field.GetText(), "hyllo");

    Frame(1);
    Click({100, 20});
    PressKey(Key::End);
    // A draft is what an input method shows before the letter is settled. The label shows it, the
    // text doesn't have it, and the letter typed next takes its place.
    Input::Push({.kind = InputEvent::Kind::Draft, .text = "ni\u02C7"});
    Frame();
    EXPECT_EQ(field.label->GetText(), "hylloni\u02C7") << "seen while it is composed";
    EXPECT_EQ(field.GetText(), "hyllo");
    Type("\u4F60");
    EXPECT_EQ(field.label->GetText(), "hyllo\u4F60");
    // A repeated Enter comes from a key that was already down, so it doesn't end the edit. The
    // fresh press below does.
    Input::Push({.kind = InputEvent::Kind::KeyDown, .key = Key::Enter, .repeated = true});
    Frame();
    EXPECT_TRUE(field.IsEditing()) << "it was held from before";
    PressKey(Key::Enter);

    // A minus counts only in front and a point only once, so "-1-2.5a" becomes -125 as an integer
    // and "1.2.5," becomes 1.25 as a decimal. A name gets capitals after a space or an apostrophe
    // and no second space, and an address keeps its first @ alone.
    const struct {
        ContentType type;
        const char *typed, *expected;
    } cases[] = {
        {ContentType::Standard, "one\r\ntwo\tthree\n", "one two three"},
        {ContentType::IntegerNumber, "-1-2.5a", "-125"},
        {ContentType::DecimalNumber, "1.2.5,", "1.25"},
        {ContentType::Alphanumeric, "a b_9\u00E9", "ab9"},
        {ContentType::Name, "ann  o'neil", "Ann O'Neil"},
        {ContentType::EmailAddress, "a@b@c.d e", "a@bc.de"},
        {ContentType::Pin, "1a2", "12"},
    };
    // 0 means no limit, which the 13 letters of "one two three" need.
    field.characterLimit = 0;
    for (const auto& each : cases) {
        field.SetText("");
        field.SetContentType(each.type);
        Click({100, 20});
        Type(each.typed);
        EXPECT_EQ(field.GetText(), each.expected);
    }
    EXPECT_EQ(field.label->GetText(), "\u2022\u2022") << "a pin stays hidden";
    // A validator answers with the letter to take, and with 0 to refuse it. So the 6 is dropped,
    // the 7 becomes 8, and "12" grows to "128".
    field.validators.push_back([](std::string_view, size_t, char32_t letter) { return letter == '7' ? U'8' : U'\0'; });
    Type("67");
    EXPECT_EQ(field.GetText(), "128");

    // While something covers it, the keys are for others.
    CanvasGroup& group = field.sceneObject->GetParent()->Add<CanvasGroup>();
    // The field isn't deselected by this. It goes on once the group allows it, and the 7 typed
    // meanwhile is lost, not kept for later.
    group.SetInteractable(false);
    EXPECT_FALSE(Input::IsTextWanted());
    Type("7");
    group.SetInteractable(true);
    EXPECT_TRUE(Input::IsTextWanted());
    EXPECT_EQ(field.GetText(), "128");
    field.Deselect();
}

TEST_F(ControlTest, TabLeadsFromFieldToField) {
    SceneObject& first = *BuildControl<InputField>(R"({"name": "First", "components": [)" + At(0, 0, 200, 40) +
                                                   R"(, {"type": "Engine.Image"}, {"type": "Engine.InputField"}]})")
                              .sceneObject;
    // The copy lies at the same place and comes later in the hierarchy, so it is on top and a
    // press would reach it first.
    SceneObject& second = Clone(first, first.GetParent());
    InputRouter::Select(nullptr);  // it begins with the one that a press would reach
    // From none selected to the upper one, on to the other, and round again to the first chosen.
    for (SceneObject* const next : {&second, &first, &second}) {
        PressKey(Key::Tab);
        EXPECT_EQ(InputRouter::GetSelected(), next);
    }
    InputRouter::Select(nullptr);
}
