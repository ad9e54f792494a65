/*
 * Checks how context elements form a tree beside the scene tree, how they are searched by name,
 * and how the controls built on them pass on values and events. Trees come from JSON or are put
 * together step by step, and UpdateContext has to run before new elements can be found. The
 * control tests go through interfaces such as IContextClickable or IContextFloatProperty and
 * compare them with the engine's own button, slider or image. Listeners write into a string, so
 * one comparison shows both the number and the order of the calls.
 */
#include "core/SettingsAssets.h"
#include "core/settings/ApplicationSettings.h"
#include "engine/base/Log.h"
#include "engine/ui/UiTest.h"
#include "engine/ui/control/Button.h"
#include "engine/ui/control/InputField.h"
#include "ui/context/ContextCompositor.h"
#include "ui/context/ContextList.h"
#include "ui/context/ContextUtils.h"
#include "ui/context/controls/ContextImage.h"
#include "ui/context/controls/ContextSlider.h"
#include "ui/context/controls/ContextTexts.h"
#include "ui/context/controls/ContextToggle.h"

using namespace RedoDoror;
using enum ContextSearchingType;

namespace {

struct ContextTest : Test::UiTest {
    // A tree of elements: each a compositor, unless told otherwise.
    ContextElement& BuildTree(std::string_view json) {
        ContextElement& root = *Build(json).Get<ContextElement>();
        // True collects the children anew all the way down. With false an element whose own
        // children have not changed stops there, which a later test relies on.
        root.UpdateContext(true);
        return root;
    }
    // Where the search ends, as the path of the scene object below the root.
    static std::string Find(ContextElement& from, std::string_view name, ContextSearchingType type) {
        ContextElement* const found = ContextUtils::FindElement(&from, name, type);
        return found ? found->sceneObject->Path() : "";
    }

    ::Test::SettingsAssets assets;
    // Is made by assets, so it has to be declared after it: members are initialized in the order
    // of their declaration.
    ApplicationSettings& settings = assets.Add<ApplicationSettings>();
    CapturedLog log;
};

}

TEST_F(ContextTest, FindsElementsByEverySearchingType) {
    // Plain and Deep have no context element, so the tree passes over them and A counts as a
    // direct child of Root. The name B is there twice, once deep below A and once directly below
    // Root but later, so that the types of search give different answers.
    ContextElement& root = BuildTree(R"({"name": "Root", "components": [{"type": "RedoDoror.ContextCompositor"}],
        "children": [
          {"name": "Plain", "children": [{"name": "A", "components": [{"type": "RedoDoror.ContextCompositor"}],
            "children": [{"name": "Deep", "children":
              [{"name": "B", "components": [{"type": "RedoDoror.ContextCompositor"}]}]}]}]},
          {"name": "Rows", "components": [{"type": "RedoDoror.ContextList"}], "children": [
            {"name": "Row", "components": [{"type": "RedoDoror.ContextCompositor"}], "children":
              [{"name": "C", "components": [{"type": "RedoDoror.ContextCompositor"}]}]},
            {"name": "Row", "components": [{"type": "RedoDoror.ContextCompositor"}]}]},
          {"name": "B", "components": [{"type": "RedoDoror.ContextCompositor"}]},
          {"name": "Own", "components": [{"type": "RedoDoror.ContextCompositor", "isRoot": true}], "children":
            [{"name": "D", "components": [{"type": "RedoDoror.ContextCompositor"}]}]},
          {"name": "Hidden", "components": [{"type": "RedoDoror.ContextIgnoreGroup"}], "children":
            [{"name": "E", "components": [{"type": "RedoDoror.ContextCompositor"}]}]},
          {"name": "Leaf", "components": [{"type": "RedoDoror.ContextCompositor", "isLeaf": true}], "children":
            [{"name": "F", "components": [{"type": "RedoDoror.ContextCompositor"}]}]}]})");
    // The deep search goes down each branch before it turns to the next, so it meets the B below A
    // before the one below Root. Names must match in case. An element with isRoot, the content of
    // an ignore group and what lies below a leaf stay out, though the leaf itself is found. A full
    // name must list each element on the way, without empty parts, and a type beyond the known
    // ones finds nothing.
    const struct {
        std::string_view name;
        ContextSearchingType type;
        std::string found;
    } cases[] = {
        {"A", ChildrenSearch, "Root/Plain/A"},
        {"C", ChildrenSearch, ""},
        {"a", ChildrenSearch, ""},
        {"", ChildrenSearch, ""},
        {"B", ChildrenSearch, "Root/B"},
        {"B", ChildrenDeepSearch, "Root/Plain/A/Deep/B"},
        {"C", ChildrenDeepSearch, "Root/Rows/Row/C"},
        {"D", ChildrenDeepSearch, ""},
        {"Own", ChildrenDeepSearch, ""},
        {"E", ChildrenDeepSearch, ""},
        {"Leaf", ChildrenDeepSearch, "Root/Leaf"},
        {"F", ChildrenDeepSearch, ""},
        {"A/B", FullNameSearch, "Root/Plain/A/Deep/B"},
        {"Rows/Row/C", FullNameSearch, "Root/Rows/Row/C"},
        {"Rows/C", FullNameSearch, ""},
        {"/A", FullNameSearch, ""},
        {"A/", FullNameSearch, ""},
        {"", FullNameSearch, ""},
        {"whatever", SelfContext, "Root"},
        {"A", ContextSearchingType(4), ""},
    };
    for (const auto& [name, type, found] : cases) EXPECT_EQ(Find(root, name, type), found) << name << int(type);
    // A list is written as an array because its rows may share a name, other elements as an object
    // with their children by name. Own, Hidden and F are missing here just as in the search.
    EXPECT_EQ(root.ToString(), R"({"A":{"B":{}},"Rows":[{"Row":{"C":{}}},{"Row":{}}],"B":{},"Leaf":{}})");
    // Without a start there is nothing to give back, even for the type that ignores the name.
    EXPECT_EQ(ContextUtils::FindElement(nullptr, "A", SelfContext), nullptr);
    EXPECT_EQ(root.Find("C", true)->Root(), &root);
}

TEST_F(ContextTest, ATreeLearnsWhatHasComeAndGone) {
    // Set before anything is built, so the empty log and the warning checked further down are
    // judged with the same filter.
    settings.logFilter = LogFilter::System;
    SceneObject& panel = SceneObject::Create("Panel");
    auto& root = panel.Add<ContextCompositor>();
    SceneObject& rows = SceneObject::Create("Rows", &panel);
    auto& list = rows.Add<ContextList>();
    // Makes the row in the scene without telling the list, which has to discover it at an update.
    const auto addRow = [&] { return &SceneObject::Create("Row", &rows).Add<ContextCompositor>(); };
    ContextElement* const first = addRow();
    root.UpdateContext(false);
    EXPECT_EQ(list.ChildCount(), 1);

    ContextElement* const second = addRow();
    EXPECT_EQ(list.ChildCount(), 1);
    // The new row is a child of the list and not of the panel, so the update ends at the panel and
    // does not get to the list.
    root.UpdateContext(false);
    EXPECT_EQ(list.ChildCount(), 1) << "the panel itself has not changed";
    list.UpdateContext(false);
    EXPECT_EQ(list.GetChildren(), (std::vector{first, second})) << "those that it knew are there once";

    list.RemoveContextElement(first);
    // Even a full collection with no frame in between must not bring the removed row back.
    root.UpdateContext(true);
    EXPECT_EQ(list.GetChildren(), std::vector{second}) << "also in the frame of the removal";
    Destroy(*second->sceneObject);
    // Nothing updates the tree after this frame, and still neither the search nor the list may
    // hand out the destroyed row.
    Frame();
    EXPECT_EQ(root.Find("Row", true), nullptr);
    EXPECT_EQ(list.GetChildElement(0), nullptr);
    root.UpdateContext(true);
    EXPECT_EQ(root.ToString(), R"({"Rows":[]})");

    panel.SetActive(false);
    // The row is made below an inactive panel. The list must notice it once the panel is active
    // again, even with an update that is not forced.
    addRow();
    panel.SetActive(true);
    list.UpdateContext(false);
    EXPECT_EQ(list.ChildCount(), 1);
    EXPECT_TRUE(log.lines.empty());

    // Two children of one parent now have the same name. The search gives the newer one, and the
    // clash goes to the log, which was empty up to here.
    auto& other = SceneObject::Create("Rows", &panel).Add<ContextCompositor>();
    root.UpdateContext(false);
    EXPECT_EQ(root.Find("Rows", false), &other);
    EXPECT_TRUE(log.Has("[Context] Could not be added Rows element in Panel because already added"));
}

TEST_F(ContextTest, ClicksReachEachActionOnce) {
    SceneObject& object = Build(R"({"name": "Buy", "components": [{"type": "Button", "onClick":
        [{"target": ".", "call": "SetActive", "with": false}]},
        {"type": "RedoDoror.ContextButton", "button": "."}]})");
    auto* const clickable = object.Get<IContextClickable>();
    std::string heard;
    // Listeners run in the order in which they were added, and the first also writes the name of
    // the element that it is given.
    clickable->AddListenerOnClick([&](ContextElement& element) { heard += element.ContextName() + "1 "; });
    clickable->AddListenerOnClick([&](ContextElement&) { heard += "2 "; });
    object.Get<Button>()->Click();
    EXPECT_EQ(heard, "Buy1 2 ");
    clickable->RemoveAllListener();
    // The click has hidden the object through the binding in its content, so it is shown again
    // first. When the next click hides it once more, the binding has outlived the removal of the
    // listeners.
    object.SetActive(true);
    clickable->DoClick();
    EXPECT_EQ(heard, "Buy1 2 ");
    EXPECT_FALSE(object.IsActive()) << "what content has bound stays";
}

TEST_F(ContextTest, APressableButtonTellsOfPressesAndClicks) {
    SceneObject& canvas = Build(R"({"name": "Canvas", "components": [{"type": "Canvas"}], "children": [
        {"name": "Hold", "components": [{"type": "Rectangle", "sizeDelta": [100, 100]}, {"type": "Image"},
        {"type": "RedoDoror.PressableButton"}, {"type": "RedoDoror.ContextImagePressableButton", "button": "."}],
        "children": [{"name": "Anchor", "children": [{"name": "Cover"}]}]}]})");
    SceneObject& object = *canvas.Find("Hold");
    std::string heard;
    object.Get<IContextPressable>()->AddListenerOnPress([&](ContextElement&) { heard += "heard "; });
    // This one writes nothing, so the second "heard" below can come from the press listener alone:
    // it is told when the press begins and again when it ends.
    object.Get<IContextClickable>()->AddListenerOnClick([](ContextElement&) {});
    Frame();
    EXPECT_FALSE(object.Find("Anchor/Cover")->IsActive());
    Press({200, 150});
    EXPECT_EQ(heard, "heard ");
    // The button shrinks over some frames. Fifty are enough to come within a thousandth of 0.8,
    // and the same number brings it back to 1.
    for (int i = 0; i < 50; ++i) Frame();
    EXPECT_NEAR(object.transform.scale.x, 0.8f, 1e-3f);
    Release({200, 150});
    EXPECT_EQ(heard, "heard heard ");
    for (int i = 0; i < 50; ++i) Frame();
    EXPECT_NEAR(object.transform.scale.x, 1, 1e-3f);
    // The cover shows while the button cannot be used. It appears with this call, without a frame.
    object.Get<Button>()->SetInteractable(false);
    EXPECT_TRUE(object.Find("Anchor/Cover")->IsActive());
}

TEST_F(ContextTest, TogglesInAGroupAreOneChoice) {
    SceneObject& object = SceneObject::Create("Tabs");
    auto& group = object.Add<ContextToggleGroup>([&](auto& added) { added.toggleGroup = &object.Add<ToggleGroup>(); });
    group.UpdateContext(true);
    // -1 stands for no choice, here because there are no tabs yet.
    EXPECT_EQ(group.GetIntProperty(), -1);
    std::vector<ContextToggle*> tabs;
    for (const char* name : {"One", "Two", "Three"}) {
        SceneObject& tab = SceneObject::Create(name, &object);
        tabs.push_back(&tab.Add<ContextToggle>([&](auto& added) { added.toggle = &tab.Add<Toggle>(); }));
    }
    // The tabs were made after the first update, so without this one the group would not know them
    // and index 1 would have no tab.
    group.UpdateContext(true);
    std::string heard;
    group.AddListenerOnClick([&](ContextElement& element) { heard += element.ContextName() + " "; });
    // Choosing Two writes the first "Two". As it detects being switched off, the click on Three
    // makes it write again before "Three". Three does not detect it, so the last change adds
    // nothing but "One".
    group.SetIntProperty(1);
    EXPECT_EQ(group.GetIntProperty(), 1);
    tabs[1]->detectUnSelect = true;
    tabs[2]->DoClick();
    EXPECT_EQ(group.GetIntProperty(), 2);
    tabs[0]->SetBooleanProperty(true);
    EXPECT_EQ(heard, "Two Two Three One ") << "only the second tells that it was switched off";
    // The chosen tab leaves the group, and the choice goes with it instead of passing to a
    // neighbor.
    group.RemoveContextElement(tabs[0]);
    EXPECT_EQ(group.GetIntProperty(), -1);
    // Three is now the one tab left, so it has moved from index 2 to index 0.
    Destroy(*tabs[1]->sceneObject);
    Frame();
    group.SetIntProperty(0);
    EXPECT_TRUE(tabs[2]->GetBooleanProperty()) << "those that are gone don't count";
    EXPECT_EQ(group.GetIntProperty(), 0);
}

TEST_F(ContextTest, ASliderStaysInItsRange) {
    SceneObject& object = SceneObject::Create("Slider");
    auto& element = object.Add<ContextSlider>([&](auto& added) { added.slider = &object.Add<Slider>(); });
    Frame();
    element.SetSliderRangeParameter(true, 0.2f, 0.8f);
    for (const auto& [wanted, kept] : {std::pair(0.9f, 0.8f), {0.1f, 0.2f}, {0.5f, 0.5f}}) {
        // The value is set on the engine's slider and not through the element, so the range must
        // also hold for changes that come from there.
        element.slider->SetValue(wanted);
        EXPECT_FLOAT_EQ(element.GetFloatProperty(), kept);
    }
}

TEST_F(ContextTest, ARichInputFieldHidesItsSpacesWithoutWidth) {
    SceneObject& object = Build(R"({"name": "Name", "components": [{"type": "InputField"},
        {"type": "RedoDoror.ContextRichInputField", "tmpInputField": "."}]})");
    auto* const text = object.Get<IContextText>();
    text->SetText("\u200Ba\u200Bb\u200B\u200B");
    EXPECT_EQ(text->GetText(), "a\u200Bb");
    std::string heard;
    object.Get<IContextListenable<std::string>>()->AddListener([&](std::string value) { heard = value; });
    // Stands for typing. Listeners must get the text without the hidden space too, not just those
    // who ask for it with GetText.
    Call(*object.Get<ContextElement>(), "OnValueChanged", std::vector<Value>{"\u200Bhi"});
    EXPECT_EQ(heard, "hi");
}

TEST_F(ContextTest, AnImageFillsLikeASpringAndTellsOfItsPicture) {
    SceneObject& object = Build(R"({"name": "Bar", "components": [{"type": "Image", "fillAmount": 0},
        {"type": "RedoDoror.ContextImageSlider", "image": ".", "frequency": 5, "damping": 1}]})");
    auto* const fill = object.Get<IContextFloatProperty>();
    fill->SetFloatProperty(0.75f);
    // The property gives the wanted value at once, while the fill of the image starts at 0 and
    // follows it over the frames.
    EXPECT_EQ(fill->GetFloatProperty(), 0.75f);
    Frame();
    EXPECT_LT(object.Get<Image>()->fillAmount, 0.5f);
    for (int i = 0; i < 100; ++i) Frame();
    EXPECT_NEAR(object.Get<Image>()->fillAmount, 0.75f, 1e-3f);

    auto& element = object.Add<ContextImage>();
    int changes = 0;
    // Adds 1 only if the listener is given this very element, so a call with another one would not
    // count.
    element.AddListenerOnChangedSprite([&](ContextElement& changed) { changes += &changed == &element; });
    element.SetSprite(nullptr);
    EXPECT_EQ(changes, 0) << "there is no image yet";
    element.image = object.Get<Image>();
    // The same call as before now counts, since there is an image to change, even though the
    // sprite is null again.
    element.SetSprite(nullptr);
    EXPECT_EQ(changes, 1);
    EXPECT_TRUE(element.CheckHash(""));
    // CheckHash compares with the hash set last, so the value from before no longer matches.
    element.SetHash("url");
    EXPECT_TRUE(element.CheckHash("url") && !element.CheckHash(""));
}

TEST_F(ContextTest, AWheelReadsWithinOneTurn) {
    SceneObject& object = Build(R"({"name": "Wheel", "components":
        [{"type": "RedoDoror.ContextWheel", "wheel": "."}]})");
    auto* const angle = object.Get<IContextFloatProperty>();
    // Whole turns are dropped, 450 - 360 = 90, and negative angles are brought above zero, -30 +
    // 360 = 330.
    for (const auto& [set, read] : {std::pair(450.0f, 90.0f), {-30.0f, 330.0f}}) {
        angle->SetFloatProperty(set);
        EXPECT_NEAR(angle->GetFloatProperty(), read, 1e-3f);
    }
}
