/*
 * Runs graph tasks against UI elements and checks the result in the controls, the blackboard, the
 * log and the events that graph owners receive. Each test starts with Build, and its tasks then
 * reach the elements through a blackboard variable in "on" or by "elementName". Do and DoOn cover
 * tasks that finish in one run; where state between runs matters, a test keeps the task from Read
 * and calls Execute itself. Heard and Logged empty what they return, so each check covers what
 * came since the last one and the order of the checks matters.
 */
#include "ui/ElementTasks.h"

#include "core/text/StringTableUtils.h"
#include "engine/motion/animator/Animator.h"
#include "engine/ui/control/Button.h"
#include "engine/ui/control/Dropdown.h"
#include "engine/ui/control/InputField.h"
#include "engine/ui/control/Slider.h"
#include "engine/ui/graphic/Label.h"
#include "ui/context/ContextProperties.h"

using namespace RedoDoror;

namespace {

// Events gather in heard as "object:event(value) " in the order in which they arrive, so a single
// string shows who got what, how often and in which order.
struct ElementTasksTest : ElementTasks {
    // Notes the events that graphs of a scene object get.
    void Hear(SceneObject& object) {
        // The listener holds references to the fixture and to the object, so both must live for as
        // long as events can be raised.
        MessageRouter::On(object).Register(GraphOwner::ON_CUSTOM_EVENT, [this, &object](const EventData& event) {
            heard += fmt::format("{}:{}({}) ", object.name, event.name, event.value.Text());
        });
    }
    // Taking the text also clears it; otherwise a later check would see the events of earlier
    // clicks again.
    std::string Heard() { return std::exchange(heard, ""); }
    std::string heard;
};

}

TEST_F(ElementTasksTest, ClicksReachTheGraphsThatAreMeant) {
    Build(R"([{"name": "Buy", "components": [{"type": "Button"}, {"type": "RedoDoror.ContextButton", "button": "."}],
        "children": [{"name": "Text", "components": [{"type": "Rectangle"}, {"type": "Label"},
            {"type": "RedoDoror.ContextText", "text": "."}]}]},
        {"name": "Plain", "components": [{"type": "RedoDoror.ContextCompositor"}]}])");
    // Other stands outside the panel and has a graph owner of its own, so it shows whether an
    // event goes to Main, to another owner or to both.
    SceneObject& other = SceneObject::Create("Other");
    other.Add<GraphOwner>();
    main.SetValue("Other", Ref(&other));
    Hear(panel);
    Hear(other);
    // The table gets its blackboard in the callback of Add, before UpdateString below stores a
    // text for it.
    SceneObject::Create("Strings").Add<StringTable>(
        [&](StringTable& table) { table.globalBlackboard = &SceneObject::Create("Texts").Add<BlackboardHolder>(); });
    // The placeholder tells the two text tasks apart: without an argument {0} stays as it is, with
    // arg1 it is filled.
    StringTableUtils::UpdateString(StringTableType::Global, {{"PLAIN", "Buy {0}"}});
    Button& button = *panel.Find("Buy")->Get<Button>();
    // No frame runs between the click and the reading, so the events have to arrive during Click
    // itself.
    const auto click = [&] {
        button.Click();
        return Heard();
    };
    // The clicked element travels as the value of the event, so its text is part of each expected
    // entry. The lambda sent writes entries in the same format as Hear.
    const std::string element = Value(Ref(button.Get<ContextElement>())).Text();
    const auto sent = [&](const char* to, const char* name) { return fmt::format("{}:{}({}) ", to, name, element); };

    // The event name is read when the task runs: changing the variable to "B" afterwards leaves
    // the click sending "A".
    main.SetValue("event", std::string("A"));
    EXPECT_EQ(DoOn("Buy", "SetContextClickable", R"("eventName": {"$": "event"})"), Status::Success);
    main.SetValue("event", std::string("B"));
    EXPECT_EQ(click(), sent("Main", "A"));
    // ignoreReset keeps the listener that is there, so one click now sends "A" and then "B".
    DoOn("Buy", "SetContextClickable", R"("eventName": {"$": "event"}, "ignoreReset": true)");
    EXPECT_EQ(click(), sent("Main", "A") + sent("Main", "B"));
    // Without ignoreReset the listeners for "A" and "B" are dropped first. The global event
    // reaches Other as well as Main.
    DoOn("Buy", "SetContextClickable", R"("eventName": "C", "sendGlobal": true)");
    EXPECT_EQ(click(), sent("Main", "C") + sent("Other", "C"));

    // Both variants send to the owner given by ownerTransform, so Other hears the click and Main
    // doesn't.
    for (const char* type : {"SetContextClickableFromOwner", "SetContextClickableFromOwnerMeta"}) {
        const auto late = Read<ActionTask>(
            type, R"("on": {"$": "Buy"}, "eventName": {"$": "event"}, "ownerTransform": {"$": "Other"})");
        late->Execute(&owner, &main);
        // The name is read at the click here: in the first pass the variable still holds "B" when
        // the task runs, yet the click sends "D".
        main.SetValue("event", std::string("D"));
        EXPECT_EQ(click(), sent("Other", "D")) << type;
        // Running the same task again replaces its listener, so the click still gives one event
        // and not two.
        late->Execute(&owner, &main);
        EXPECT_EQ(click(), sent("Other", "D")) << "once";
        // Do keeps no task for the test, so the listener must hold what it needs by itself when
        // the click comes.
        Do(type, R"("on": {"$": "Buy"}, "eventName": "F", "ownerTransform": {"$": "Other"})");
        EXPECT_EQ(click(), sent("Other", "F")) << "when the task is gone";
    }
    Do("SimpleSetContextClickable", R"("elementName": "Buy", "eventName": "E", "key": "PLAIN")");
    EXPECT_EQ(click(), sent("Main", "E"));
    const auto* const text = panel.Find("Buy/Text")->Get<IContextText>();
    EXPECT_EQ(text->GetText(), "Buy {0}");
    // The argument is the path of a variable, not a text: "event" still holds "D" from the loop,
    // so "Buy {0}" becomes "Buy D".
    Do("SimpleSetContextClickable1", R"("elementName": "Buy", "eventName": "F", "key": "PLAIN", "arg1": "/event")");
    EXPECT_EQ(click() + text->GetText(), sent("Main", "F") + "Buy D");

    // Plain has no button. This task accepts that without a warning, whereas the simple variants
    // below fail and log it.
    EXPECT_EQ(DoOn("Plain", "SetContextClickable", R"("eventName": "G")"), Status::Success);
    EXPECT_EQ(Logged(), "");
    EXPECT_EQ(Do("SimpleSetContextClickable", R"("elementName": "Plain")"), Status::Failure);
    EXPECT_EQ(Do("SimpleSetContextClickable1", R"("elementName": "Gone")"), Status::Failure);
    // A missing argument variable makes the task fail before it touches the listeners, which is
    // why the next click still sends "F" and not "H".
    EXPECT_EQ(Do("SimpleSetContextClickable1", R"("elementName": "Buy", "eventName": "H", "arg1": "lost")"),
              Status::Failure);
    EXPECT_EQ(click(), sent("Main", "F"));
    EXPECT_EQ(Logged(),
              "[Context] Plain is not exist or not IContextClickable(Main}\n"
              "[Context] Gone is not exist or not IContextClickable\n"
              "[Blackboard](Main) Null variable founded in lost\n");
}

TEST_F(ElementTasksTest, AClickFiresATriggerElsewhere) {
    // The graph has one state and no transition that could use up the trigger, so it can still be
    // read after the click.
    assets.Add<MotionGraph>("lamp", R"({"parameters": [{"name": "Flash", "kind": "Trigger"}],
        "layers": [{"states": [{"name": "Idle"}]}]})");
    Build(R"([{"name": "Buy", "components": [{"type": "Button"}, {"type": "RedoDoror.ContextButton", "button": "."}]},
        {"name": "Lamp", "components": [{"type": "RedoDoror.ContextCompositor"},
            {"type": "Animator", "graph": "lamp"}]}])");
    const auto task = Read<ActionTask>("SetContextClickableToAnimatorSetTrigger",
                                       R"("elementName": "Buy", "targetElementName": "Lamp", "parameter": "Flash")");
    EXPECT_EQ(task->Execute(&owner, &main), Status::Success);
    EXPECT_EQ(task->info(), "(Reset) Buy.onClick += Lamp.SetTrigger(Flash)");
    const auto& lamp = *panel.Find("Lamp")->Get<Animator>();
    // Execute only attaches the listener; the trigger stays unset until the button is clicked.
    EXPECT_FALSE(lamp.GetBool("Flash"));
    panel.Find("Buy")->Get<Button>()->Click();
    EXPECT_TRUE(lamp.GetBool("Flash"));
    // The listener on Buy outlives its target. Once the frame has removed the lamp, a click must
    // do nothing and log nothing; the reference lamp is not usable from here on.
    Destroy(*lamp.sceneObject);
    boards.world.Frame(0.1);
    panel.Find("Buy")->Get<Button>()->Click();
    EXPECT_EQ(Logged(), "");
}

TEST_F(ElementTasksTest, NewValuesReachGraphs) {
    // The controls report changes through their onChanged calls to the context component on the
    // same object, and that component passes them on as events.
    Build(R"([{"name": "Name", "components": [{"type": "InputField", "onChanged":
            [{"target": ".", "call": "RedoDoror.ContextRichInputField.OnValueChanged"}]},
            {"type": "RedoDoror.ContextRichInputField", "tmpInputField": "."}]},
        {"name": "Bet", "components": [{"type": "Dropdown", "onChanged":
            [{"target": ".", "call": "RedoDoror.ContextRichDropdown.OnValueChanged"}]},
            {"type": "RedoDoror.ContextRichDropdown", "dropdown": "."}]}])");
    Hear(panel);
    // The end is exclusive, so the options are 1, 2 and 3. Choosing index 2 below selects "3", but
    // the event carries the index.
    EXPECT_EQ(DoOn("Bet", "SetContextDropdownIntOptions", R"("begin": 1, "end": 4)"), Status::Success);
    EXPECT_EQ(Do("SimpleSetContextListenable<string>", R"("elementName": "Name", "eventName": "Typed")"),
              Status::Success);
    EXPECT_EQ(Do("SimpleSetContextListenable<int>", R"("elementName": "Bet", "eventName": "Chosen")"), Status::Success);
    // The zero-width space in front is dropped on the way, so the graph gets "Ann".
    panel.Find("Name")->Get<InputField>()->SetText("\u200BAnn");
    panel.Find("Bet")->Get<Dropdown>()->SetValue(2);
    EXPECT_EQ(Heard(), "Main:Typed(Ann) Main:Chosen(2) ");
    // The type in the task's name has to fit the element: Name reports strings, so asking it for
    // an int fails.
    EXPECT_EQ(Do("SimpleSetContextListenable<int>", R"("elementName": "Name")"), Status::Failure);
    EXPECT_EQ(Logged(), "[Context] Name is not exist or not IContextListenable\n");
}

TEST_F(ElementTasksTest, ElementsAreFoundAndRemoved) {
    Build(R"([{"name": "Rows", "components": [{"type": "RedoDoror.ContextList"}], "children": [
        {"name": "A", "components": [{"type": "RedoDoror.ContextCompositor"}]},
        {"name": "B", "components": [{"type": "RedoDoror.ContextCompositor"}]},
        {"name": "C", "components": [{"type": "RedoDoror.ContextCompositor"}]},
        {"name": "D", "components": [{"type": "RedoDoror.ContextCompositor"}]}]}])");
    const auto& rows = *panel.Find("Rows")->Get<ContextElement>();
    // Reads back what a task saved in "out" and turns an empty reference into "none".
    const auto found = [&] {
        const Ref<ContextElement> element = main.GetValue<Ref<ContextElement>>("out");
        return element ? element->ContextName() : "none";
    };
    Do("GetContextElement", R"("elementName": "B", "searchingType": "ChildrenDeepSearch", "saveAs": {"$": "out"})");
    EXPECT_EQ(found(), "B");
    Do("GetContextElement", R"("searchingType": "SelfContext", "saveAs": {"$": "out"})");
    EXPECT_EQ(found(), "Main");
    // Finding nothing counts as success and overwrites "out" with an empty reference, so a graph
    // has to check the variable and not the status.
    EXPECT_EQ(Do("GetContextElement", R"("elementName": "Gone", "saveAs": {"$": "out"})"), Status::Success);
    EXPECT_EQ(found(), "none");
    // With fromLast the index counts back from the end, starting at 0: in A, B, C, D index 1 is C.
    DoOn("Rows", "GetContextElementAt", R"("index": 1, "fromLast": true, "saveAs": {"$": "out"})");
    EXPECT_EQ(found(), "C");
    // Four children allow the indexes 0 to 3. The first value past the end and a negative one fail
    // for reading and for removing, and the list stays whole.
    for (const char* index : {"4", "-1"}) {
        const std::string fields = fmt::format(R"("index": {})", index);
        EXPECT_EQ(DoOn("Rows", "GetContextElementAt", fields), Status::Failure);
        EXPECT_EQ(DoOn("Rows", "RemoveAtContextElement", fields), Status::Failure);
    }
    // This takes D off the end, and the next line takes A off the front, which leaves B and C.
    EXPECT_EQ(DoOn("Rows", "RemoveAtContextElement", R"("index": 0, "fromLast": true)"), Status::Success);
    EXPECT_EQ(DoOn("Rows", "RemoveAtContextElement", R"("index": 0)"), Status::Success);
    EXPECT_EQ(rows.ToString(), R"([{"B":{}},{"C":{}}])");
    // The list counts no children at once, but their scene objects are checked after a frame
    // because removal is finished there.
    EXPECT_EQ(DoOn("Rows", "RemoveChildrenAtContextElement"), Status::Success);
    EXPECT_EQ(rows.ChildCount(), 0);
    boards.world.Frame(0.1);
    EXPECT_TRUE(rows.sceneObject->GetChildren().empty());
    // This object is put below the list without a task, and UpdateContext then has to pick it up
    // as a child.
    SceneObject::Create("E", rows.sceneObject).Add<ContextCompositor>();
    DoOn("Rows", "UpdateContext");
    EXPECT_EQ(rows.ChildCount(), 1);
}

TEST_F(ElementTasksTest, ElementsAreShownAndHidden) {
    Build(R"([{"name": "Box", "components": [{"type": "RedoDoror.ContextCompositor"}], "children": [
        {"name": "Lid", "components": [{"type": "RedoDoror.ContextCompositor"}]}]}])");
    SceneObject &box = *panel.Find("Box"), &lid = *box.Find("Lid");
    Do("SimpleSetContextActive1", R"("elementName": "Box", "setTo": false)");
    EXPECT_FALSE(box.IsActive());
    // Without setTo the task flips the state on each run. The full name is a path that starts
    // below the panel.
    const auto toggle =
        Read<ActionTask>("SimpleSetContextActive", R"("elementName": "Box/Lid", "searchingType": "FullNameSearch")");
    // Box is hidden, so Lid can't be seen either way. The task flips Lid's own flag from true to
    // false; going by visibility, it would have switched it on instead.
    toggle->Execute(&owner, &main);
    EXPECT_FALSE(lid.IsActive()) << "what is above it doesn't count";
    toggle->Execute(&owner, &main);
    EXPECT_TRUE(lid.IsActive());

    main.SetValue("box", Ref<ContextElement>(box.Get<ContextElement>()));
    // With lateUpdate the change is made during the next frame: Execute returns Running until then
    // and Success on the run after it.
    const auto late =
        Read<ActionTask>("SetContextActive1", R"("element": {"$": "box"}, "setTo": true, "lateUpdate": true)");
    late->Execute(&owner, &main);
    // Stopping before the frame cancels the pending change, so Box stays hidden.
    late->Stop();
    boards.world.Frame(0.1);
    EXPECT_FALSE(box.IsActive()) << "its graph has left it";
    EXPECT_EQ(late->Execute(&owner, &main), Status::Running);
    EXPECT_FALSE(box.IsActive());
    boards.world.Frame(0.1);
    EXPECT_TRUE(box.IsActive());
    EXPECT_EQ(late->Execute(&owner, &main), Status::Success);
    EXPECT_EQ(Do("SetContextActive1", R"("element": {"$": "gone"})"), Status::Failure);
    EXPECT_EQ(Do("SimpleSetContextActive", R"("elementName": "Gone")"), Status::Failure);
    EXPECT_EQ(Logged(), "[Context] $gone is not exist\n[Context] Gone is not exist\n");
}

TEST_F(ElementTasksTest, ControlsAreFilled) {
    Build(R"([{"name": "Bet", "components": [{"type": "Dropdown"},
            {"type": "RedoDoror.ContextRichDropdown", "dropdown": "."}]},
        {"name": "Name", "components": [{"type": "InputField", "characterLimit": 7},
            {"type": "RedoDoror.ContextInputField", "inputField": "."}]},
        {"name": "Bar", "components": [{"type": "Slider"}, {"type": "RedoDoror.ContextSlider", "slider": "."}]}])");
    main.SetValue("numbers", List<int64_t>{5, 10});
    // The cases run in this order on one dropdown, and each replaces the options of the one
    // before. A range whose begin lies above its end gives an empty list. The last case leaves out
    // the format and relies on "{0} x" staying on the element from the case before it, so these
    // two must stay together.
    const struct {
        const char *task, *fields;
        std::vector<std::string> options;
    } cases[] = {
        {"SetContextDropdownIntOptions", R"("begin": 1, "end": 4)", {"1", "2", "3"}},
        {"SetContextDropdownIntOptions", R"("begin": 4, "end": 1)", {}},
        {"SetContextDropdownStringOptions", R"("options": ["a", "b"])", {"a", "b"}},
        {"SetContextDropdownObjectOptions", R"("options": {"$": "numbers"})", {"5", "10"}},
        {"SetContextDropdownCustomFormatOptions", R"("options": {"$": "numbers"}, "format": "{0} x")", {"5 x", "10 x"}},
        {"SetContextDropdownCustomFormatOptions", R"("options": {"$": "numbers"})", {"5 x", "10 x"}},
    };
    for (const auto& [task, fields, options] : cases) {
        EXPECT_EQ(DoOn("Bet", task, fields), Status::Success);
        EXPECT_EQ(panel.Find("Bet")->Get<Dropdown>()->GetOptions(), options) << task;
    }
    // Name has no dropdown, yet the task succeeds and logs no warning.
    EXPECT_EQ(DoOn("Name", "SetContextDropdownIntOptions", R"("end": 4)"), Status::Success);

    const InputField& field = *panel.Find("Name")->Get<InputField>();
    // Attributes that the call leaves out keep their values, so the limit of 7 from the
    // description survives the change of content type.
    DoOn("Name", "SetContextInputFieldAttribute", R"("contentType": "Password")");
    EXPECT_EQ(field.GetContentType(), ContentType::Password);
    EXPECT_EQ(field.characterLimit, 7);
    DoOn("Name", "SetContextInputFieldAttribute", R"("characterLimit": 3)");
    EXPECT_EQ(field.characterLimit, 3);
    // An element without an input field makes the task fail, but silently: the log is still empty
    // further down.
    EXPECT_EQ(DoOn("Bet", "SetContextInputFieldAttribute"), Status::Failure);

    Slider& slider = *panel.Find("Bar")->Get<Slider>();
    const auto fill = Read<ActionTask>("SetContextSlider", R"("on": {"$": "Bar"}, "max": 0.75, "velocity": 0.5)");
    // Each run moves the slider by the velocity and stops at max: 0 to 0.5, then 0.75 instead of
    // 1. Reaching max still returns Running; Success comes on the next run, which finds the slider
    // already there.
    for (const auto& [value, status] :
         {std::pair(0.5f, Status::Running), {0.75f, Status::Running}, {0.75f, Status::Success}}) {
        EXPECT_EQ(fill->Execute(&owner, &main), status);
        EXPECT_EQ(slider.GetValue(), value);
    }
    // An immediate change skips the steps, so the negative velocity doesn't matter. Without
    // isImmediate, the call below that gives no velocity is refused.
    DoOn("Bar", "SetContextSlider", R"("max": 0.25, "velocity": -1, "isImmediate": true)");
    EXPECT_EQ(slider.GetValue(), 0.25f);
    EXPECT_EQ(Logged(), "");
    EXPECT_EQ(DoOn("Bar", "SetContextSlider", R"("max": 1)"), Status::Failure);
    EXPECT_EQ(Logged(), "[Context] velocity should be positive value\n");

    boards.world.Frame(0.1);
    Do("SimpleSetContextSliderParameter",
       R"("elementName": "Bar", "isUseRange": true, "minRange": 0.5, "maxRange": 1)");
    // The range applies to values set later: 0.1 lies below the minimum and is raised to 0.5.
    slider.SetValue(0.1f);
    EXPECT_EQ(slider.GetValue(), 0.5f);
}

TEST_F(ElementTasksTest, ElementsGetTheirAddOns) {
    SceneObject& field = Build(R"([{"name": "Field", "components": [{"type": "Rectangle"}, {"type": "InputField"},
        {"type": "RedoDoror.ContextCompositor"}]}])");
    const size_t before = field.GetComponents().size();
    // The trim add-on is asked for twice, so three runs must add two components.
    for (const char* task : {"SetInputFieldTrimAddOn", "SetInputFieldTrimAddOn", "SetLinkTagRichText"})
        EXPECT_EQ(Do(task, R"("elementName": "Field")"), Status::Success);
    EXPECT_EQ(field.GetComponents().size(), before + 2) << "one of each";
    // A missing element is no failure for this task, and nothing is logged.
    EXPECT_EQ(Do("SetLinkTagRichText", R"("elementName": "Gone")"), Status::Success);
    EXPECT_EQ(Logged(), "");
}
