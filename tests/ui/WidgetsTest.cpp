/*
 * Drives interface components through simulated clicks, typing, scrolling and frames, then checks
 * their state or the drawn pixels. Show builds a canvas from JSON and runs one frame, See draws
 * the screen and reads one pixel, and Animate writes a field by name. The screen is 400 by 300
 * with its middle at (200, 150), where a rectangle without an anchored position stands; most
 * coordinates in the tests follow from that. Components refer to others by paths relative to their
 * own object.
 */
#include <fmt/format.h>

#include "core/images/CameraManager.h"
#include "core/variables/VariableAsset.h"
#include "engine/base/Log.h"
#include "engine/device/Device.h"
#include "engine/draw/DrawPass.h"
#include "engine/draw/Renderer.h"
#include "engine/motion/TestAssets.h"
#include "engine/ui/UiTest.h"
#include "engine/ui/canvas/Canvas.h"
#include "engine/ui/control/Button.h"
#include "engine/ui/control/InputField.h"
#include "engine/ui/control/Toggle.h"
#include "spare/ui/widgets/LayoutUtils.h"
#include "ui/context/ContextProperties.h"
#include "ui/scroll/DynamicScrollRect.h"

using namespace RedoDoror;

namespace {

struct WidgetsTest : ::Test::UiTest {
    // What stands on a canvas that fills the screen.
    SceneObject& Show(std::string_view objects) {
        // Asset names in the JSON, such as a material, are looked up in assets, so a test has to
        // add them before it calls Show.
        Content content("test", &assets);
        // Doubled braces come out of fmt as single ones. The objects go in as the list of
        // children, so there may be several, separated by commas.
        SceneObject& canvas = BuildSceneObject(
            Json::Parse(fmt::format(R"({{"name": "Canvas", "components": [{{"type": "Canvas"}}], "children": [{}]}})",
                                    objects)),
            nullptr, content);
        EXPECT_EQ(content.GetFaults(), 0);
        Frame();
        return canvas;
    }
    // What shows at a place of the screen.
    Color See(Vector2 place) {
        // Rows are stored from the top while place counts from the bottom: (200, 150) is row 149,
        // index 149 * 400 + 200 = 59800. The place must lie inside the frame.
        pass.DrawFrame(frame);
        return ToColor(frame.GetPixels()[static_cast<size_t>(299 - place.y) * 400 + static_cast<size_t>(place.x)]);
    }

    // Writes a field of a component as a clip does.
    template <class T>
    static void Animate(const SceneObject& object, std::string_view type, std::string_view field, T value) {
        // Writes through the address of the field, so T has to be its exact type and the class
        // must have a field of that name. OnFieldsWritten then lets the component act on the
        // value. An object without such a component is left as it is.
        for (const auto& component : object.GetComponents()) {
            if (component->GetClass().name != type) continue;
            *static_cast<T*>(component->GetClass().FindField(field)->at(component.get())) = value;
            component->OnFieldsWritten();
        }
    }

    ::Test::TestAssets assets;
    // See counts on this size: 400 is the length of a row and 299 the last row.
    Texture frame{400, 300};
    DrawPass pass;
};

}

TEST_F(WidgetsTest, TypedTextIsTrimmedAndHasNoEmoji) {
    SceneObject& canvas = Show(R"({"name": "Field", "components": [{"type": "Rectangle", "sizeDelta": [200, 40]},
        {"type": "Image"}, {"type": "InputField"}, {"type": "RedoDoror.InputFieldTrimAddOn"},
        {"type": "RedoDoror.OnValidateInputField", "inputField": "."}]})");
    auto& field = *canvas.Find("Field")->Get<InputField>();
    Click({200, 150});
    Type("  Zo\u00eb \U0001f600");
    // The emoji is dropped as it is typed, but blanks stay until a click elsewhere ends the
    // editing. Trimming at each key would take away the blank between two words.
    EXPECT_EQ(field.GetText(), "  Zo\u00eb ");
    Click({10, 10});
    EXPECT_EQ(field.GetText(), "Zo\u00eb");
    field.SetText(" \t ");
    Click({200, 150});
    Click({10, 10});
    EXPECT_EQ(field.GetText(), "");
}

TEST_F(WidgetsTest, LinksOpenWhereTheyAreClicked) {
    struct Browser : Device {
        // Appends rather than assigns, so that an address opened twice would show in the
        // comparison.
        bool OpenUrl(const std::string& url) override { return opened += url, true; }
        std::string opened;
    } browser;
    Device::Use(&browser);
    Show(R"({"name": "Text", "components": [{"type": "Rectangle", "sizeDelta": [400, 40]}, {"type": "Label",
        "pointerTarget": false, "text": "<link=https://example.com/rules>All the rules</link> of this game"},
        {"type": "RedoDoror.AddOnHyperLinkRichText"}]})");
    // Over the plain words at the right end, outside the link; the second click hits the link's
    // own words at the left.
    Click({390, 155});
    EXPECT_EQ(browser.opened, "");
    Click({20, 155});
    EXPECT_EQ(browser.opened, "https://example.com/rules");
    // The browser is a local of this test, so the device has to be released before it goes out of
    // scope.
    Device::Use(nullptr);
}

TEST_F(WidgetsTest, LettersFillTheWidth) {
    SceneObject& canvas = Show(R"({"name": "Text", "components": [{"type": "Rectangle", "sizeDelta": [200, 80]},
        {"type": "Label", "text": "Jackpot", "style": {"size": 30, "wrapping": false}},
        {"type": "RedoDoror.TextAutoSizer", "minSize": 12, "maxSize": 500}]})");
    Label& label = *canvas.Find("Text")->Get<Label>();
    const auto width = [&] { return label.GetLengths(Axis::Horizontal).preferred; };
    EXPECT_GT(label.GetStyle().size, 30);
    EXPECT_NEAR(width(), 200, 10);
    // The new text is fitted as soon as it is set, with no frame in between.
    label.SetText("Grand Jackpot");
    EXPECT_NEAR(width(), 200, 14);
    // The two limits: a long text stops at the minSize of 12, while a single digit stops at 300,
    // short of the maxSize of 500.
    label.SetText("All that this machine has ever paid to anyone");
    EXPECT_EQ(label.GetStyle().size, 12);
    label.SetText("7");
    EXPECT_EQ(label.GetStyle().size, 300);
}

TEST_F(WidgetsTest, ALongTextSlidesToAndFro) {
    SceneObject& canvas = Show(R"({"name": "Frame", "components": [{"type": "Rectangle", "sizeDelta": [100, 40]}],
        "children": [{"name": "Text", "components": [{"type": "Label", "text": "short",
            "style": {"wrapping": false}}]}]}, {"name": "Slider", "components": [{"type": "RedoDoror.TextSlider",
        "parentRect": "../Frame", "text": "../Frame/Text", "interval": 2, "waitDelay": 0.1}]})");
    Label& label = *canvas.Find("Frame/Text")->Get<Label>();
    const auto place = [&] { return label.GetRectangle().GetAnchoredPosition().x; };
    for (int i = 0; i < 5; ++i) Frame();
    EXPECT_EQ(place(), 0);

    label.SetText("a text that is too long");
    // What sticks out is split between both ends: a text 160 wide in the frame of 100 sticks out
    // by 30 on each side, so it has to move between -30 and 30 to show all of itself.
    const float range = (label.GetLengths(Axis::Horizontal).preferred - 100) / 2;
    float least = 0, most = 0;
    int resting = 0;
    for (int i = 0; i < 400; ++i) {
        const float before = place();
        Frame();
        // Counts the frames in which the text did not move, which is how the pause of waitDelay
        // shows.
        resting += place() == before;
        least = std::min(least, place());
        most = std::max(most, place());
    }
    EXPECT_NEAR(most, range, 2);
    EXPECT_NEAR(least, -range, 2);
    EXPECT_GT(resting, 10);
    // A text that fits goes back to the middle as soon as it is set, without waiting for a frame.
    label.SetText("short");
    EXPECT_EQ(place(), 0) << "none of it stays out of sight";
}

TEST_F(WidgetsTest, OnlyLongJobsAreTold) {
    SceneObject& object = Build(R"({"name": "Job", "components": [{"type": "RedoDoror.DelayDetector", "delay": 2,
        "onValueChanged": [{"target": "Sign", "call": "SetActive"}]}], "children": [{"name": "Sign",
        "active": false}]})");
    // Quarters of a second add up exactly in binary, so rounding cannot shift the moment at which
    // the delay is reached.
    const auto wait = [&](int seconds) {
        for (int i = 0; i < 4 * seconds; ++i) Frame(0.25);
        return object.Find("Sign")->IsActive();
    };
    Send(object, "BeginJob");
    EXPECT_FALSE(wait(1));
    // Without a new start the two waits of one second would add up to the delay of 2 and turn on
    // the sign.
    Send(object, "BeginJob");
    EXPECT_FALSE(wait(1)) << "it counts anew";
    EXPECT_TRUE(wait(2));
    Send(object, "EndJob");
    EXPECT_FALSE(object.Find("Sign")->IsActive());
    // Waits longer than the delay, to show that EndJob left no count running.
    EXPECT_FALSE(wait(3));
}

TEST_F(WidgetsTest, ACanvasFindsItsCamera) {
    auto& camera = SceneObject::Create("Camera").Add<Camera>();
    // The manager and its camera come before the popup, because the link is expected to be in
    // place right after Build.
    SceneObject::Create("Cameras").Add<CameraManager>([&](auto& added) { added.popupCamera = &camera; });
    const SceneObject& object = Build(R"({"name": "Popup", "components": [{"type": "Canvas", "space": "Camera"},
        {"type": "RedoDoror.LinkCameraToCanvas", "cameraType": "PopupCamera"}]})");
    EXPECT_EQ(object.Get<Canvas>()->camera, &camera);
}

TEST_F(WidgetsTest, AGridHasRoomForSoManyCells) {
    const SceneObject& object = Build(R"({"name": "Grid", "components": [{"type": "Rectangle"},
        {"type": "GridLayout", "padding": {"left": 15, "right": 5, "top": 1}, "spacing": [10, 2],
         "cellSize": [100, 7]}]})");
    auto& room = *object.Get<Rectangle>();
    auto& grid = *object.Get<GridLayout>();
    // Padding leaves 350 - 15 - 5 = 330 across: three columns take 3 * 100 + 2 * 10 = 320, a
    // fourth would need 430. Of the height 27 is left, and three rows take 3 * 7 + 2 * 2 = 25.
    room.SetSize({350, 28});
    EXPECT_EQ(LayoutUtils::CalcGridLayoutGroupMaxColumn(room, grid), 3);
    EXPECT_EQ(LayoutUtils::CalcGridLayoutGroupMaxRow(room, grid), 3);
    // Here 30 is left, too little for a single cell, yet the count does not fall below 1.
    room.SetSize({50, 28});
    EXPECT_EQ(LayoutUtils::CalcGridLayoutGroupMaxColumn(room, grid), 1);
    // Cells and gaps without size leave nothing to divide by, and the answer is the largest int.
    grid.cellSize = grid.spacing = {};
    EXPECT_EQ(LayoutUtils::CalcGridLayoutGroupMaxColumn(room, grid), 2147483647);
}

TEST_F(WidgetsTest, RectanglesFollowOthers) {
    SceneObject& canvas = Show(R"({"name": "Model", "at": [20, 30], "components": [{"type": "Rectangle",
        "anchoredPosition": [20, 30], "sizeDelta": [70, 50]}]}, {"name": "Copy", "components": [
            {"type": "RedoDoror.MirrorableRectTransform", "targetRect": "../Model"}]},
        {"name": "Row", "components": [{"type": "LineLayout"}], "children": [{"name": "Cell", "components": [
            {"type": "RedoDoror.OverridenLayoutElement", "target": "../../Model", "_preferredHeight": 60}]}]})");
    EXPECT_EQ(canvas.Find("Copy")->Get<Rectangle>()->GetSize(), Vector2(70, 50));
    EXPECT_EQ(canvas.Find("Copy")->WorldPosition(), canvas.Find("Model")->WorldPosition());
    // The width of 70 comes from the model, while _preferredHeight puts 60 in place of its height
    // of 50.
    EXPECT_EQ(canvas.Find("Row/Cell")->Get<Rectangle>()->GetSize(), Vector2(70, 60));
}

TEST_F(WidgetsTest, AVariableTurnsOnAToggle) {
    auto& number = assets.Add<VariableInt>("tab", R"({"overridenValue": 0})");
    const auto& picture = assets.Add<Picture>("on", "{}");
    SceneObject& canvas = Show(R"({"name": "Tabs", "components": [{"type": "ToggleGroup", "mayBeOff": true},
        {"type": "RedoDoror.ToggleList", "toggleValue": "tab", "toggleGroup": ".", "toggles": ["A", "B"],
         "interactionMode": "Immediately"}], "children": [
            {"name": "A", "components": [{"type": "Image"}, {"type": "Toggle", "group": ".."}]},
            {"name": "B", "components": [{"type": "Image"}, {"type": "Toggle", "group": ".."},
             {"type": "RedoDoror.ToggleExtensions", "toggle": ".", "image": ".", "spriteOn": "on"}]}]})");
    const auto isOn = [&](const char* name) { return canvas.Find("Tabs")->Find(name)->Get<Toggle>()->IsOn(); };
    // Toggles count from one: 1 is A and 2 is B. With 3 or 0 none matches and both go off, which
    // mayBeOff allows. Ending on 0 leaves A off for the check after the loop.
    for (const int value : {2, 1, 3, 2, 0}) {
        number.SetValue(value);
        EXPECT_EQ(isOn("A"), value == 1) << value;
        EXPECT_EQ(isOn("B"), value == 2) << value;
        EXPECT_EQ(canvas.Find("Tabs/B")->Get<Image>()->GetPicture(), value == 2 ? &picture : nullptr);
    }
    // An inactive list does not follow the variable, so A stays off although 1 would turn it on.
    canvas.Find("Tabs")->SetActive(false);
    number.SetValue(1);
    EXPECT_FALSE(isOn("A"));
}

TEST_F(WidgetsTest, OneTextGoesToAllLabels) {
    SceneObject& canvas = Show(R"({"name": "Coin", "components": [{"type": "RedoDoror.SetContextRichTextList",
        "richTextUIList": ["A", "B"]}], "children": [{"name": "A", "components": [{"type": "Label"}]},
        {"name": "B", "components": [{"type": "Label"}]}]})");
    // Asked for by its interface, so the caller need not know how many labels stand behind it.
    auto* const text = canvas.Find("Coin")->Get<IContextText>();
    text->SetText("500");
    EXPECT_EQ(canvas.Find("Coin/B")->Get<Label>()->GetText(), "500");
    EXPECT_EQ(text->GetText(), "500");
}

TEST_F(WidgetsTest, MaterialsTakeTheEffectsThatClipsAnimate) {
    Texture texture(1, 1);
    texture.EditPixels()[0] = ToPixel({1, 0, 0, 1});
    Picture picture(texture);
    assets.Add<Material>("grey", R"({"values": {"_EffectAmount": 1}})");
    // Plain has the controller but no image, and has to come through building and drawing all the
    // same.
    SceneObject& canvas = Show(R"({"name": "Box", "components": [{"type": "Rectangle", "sizeDelta": [100, 100]},
        {"type": "Image", "material": "grey"}, {"type": "RedoDoror.GrayScaleController"}]},
        {"name": "Plain", "components": [{"type": "RedoDoror.GrayScaleController"}]})");
    canvas.Find("Box")->Get<Image>()->SetPicture(&picture);
    // The picture is pure red, so equal red and green mean that the effect is at work before
    // anything was animated.
    const Color grey = See({200, 150});
    EXPECT_EQ(grey.r, grey.g) << "it begins with what the material has";
    Animate(*canvas.Find("Box"), "RedoDoror.GrayScaleController", "grayScale", 0.0f);
    EXPECT_EQ(See({200, 150}), (Color{1, 0, 0, 1}));
}

TEST_F(WidgetsTest, WhatIsDrawnInTheWorldDissolvesByItself) {
    const int level = MaterialValues::IdOf("_Level");
    auto& material = assets.Add<Material>("shared", R"({"values": {"_Level": 0.5}})");
    Content content("test", &assets);
    SceneObject& object = BuildSceneObject(Json::Parse(R"({"name": "Figure", "components": [
        {"type": "SpriteRenderer", "material": "shared"}, {"type": "RedoDoror.DissolveControllerSkeletal"}]})"),
                                           nullptr, content);
    // These values belong to the renderer. Animating them must leave the shared material at 0.5,
    // or everything else drawn with it would dissolve too.
    const MaterialValues& values = object.Get<Renderer>()->values;
    EXPECT_EQ(values.GetFloat(level), 0.5f);
    Animate(object, "RedoDoror.DissolveControllerSkeletal", "alphaCut", 1.0f);
    EXPECT_EQ(values.GetFloat(level), 1);
    EXPECT_EQ(material.GetFloat(level), 0.5f);
}

TEST_F(WidgetsTest, ATextureRepeatsToKeepItsAspect) {
    // Red on the left, blue on the right.
    Texture texture(20, 20);
    for (int i = 0; i < 400; ++i)
        texture.EditPixels()[i] = ToPixel(i % 20 < 10 ? Color{1, 0, 0, 1} : Color{0, 0, 1, 1});
    Picture picture(texture);
    Texture white(1, 1);
    white.EditPixels()[0] = ToPixel({});
    auto& material = assets.Add<Material>("own", "{}");
    SceneObject& canvas = Show(R"({"name": "Box", "components": [{"type": "Rectangle", "sizeDelta": [200, 100]},
        {"type": "Image", "material": "own"},
        {"type": "RedoDoror.ImageTextureFitter", "textureAlignment": "FitToVertical"}]})");
    canvas.Find("Box")->Get<Image>()->SetPicture(&picture);
    // The picture was set after the frame that Show runs, so the fitter gets another one to take
    // in its size.
    Frame();
    constexpr Color RED{1, 0, 0, 1}, BLUE{0, 0, 1, 1};
    // The box reaches from x = 100 to 300 and is 100 high. Fitted to that height, the square
    // texture is 100 wide and repeats twice, which gives stripes of 50; these places are their
    // middles.
    const std::pair<float, Color> STRIPES[] = {{125, RED}, {175, BLUE}, {225, RED}, {275, BLUE}};
    for (const auto& [x, color] : STRIPES) EXPECT_EQ(See({x, 150}), color) << x;

    // White tinted green is mixed half and half with the red of the picture, so red and green both
    // come to 0.5.
    material.SetTexture(MaterialValues::IdOf("_BlendTex"), &white);
    material.SetColor(MaterialValues::IdOf("_BlendColor"), {0, 1, 0, 1});
    material.SetFloat(MaterialValues::IdOf("_BlendWeight"), 0.5f);
    const Color mixed = See({125, 150});
    EXPECT_NEAR(mixed.r, 0.5f, 0.01f);
    EXPECT_NEAR(mixed.g, 0.5f, 0.01f);

    // As for a box of nearly no width: more repetitions than can be counted still come to an end.
    material.SetVector(MaterialValues::IdOf("_MainTex_ST"), {1, 1e9f, 0, 0});
    See({125, 150});
}

TEST_F(WidgetsTest, AWindowInAnImageShowsAndLetsPointersThrough) {
    Texture hole(9, 9);
    // Paints all but a disc in the middle. For i = 24, x = 2 and y = -2 give 8, more than 4, so it
    // is painted; for i = 40 both are 0 and the pixel stays as Texture made it.
    for (int i = 0; i < 81; ++i)
        if (const int x = i % 9 - 4, y = i / 9 - 4; x * x + y * y > 4) hole.EditPixels()[i] = ToPixel({});
    // The middle of the target is (200 + 80, 150 + 50) = (280, 200). The cover is shifted by (-10,
    // 5), so its window is in the right place only if that shift is taken into account.
    SceneObject& canvas = Show(R"({"name": "Below", "components": [{"type": "Rectangle", "sizeDelta": [400, 300]},
            {"type": "Image", "color": [0, 1, 0, 1]}, {"type": "Button"}]},
        {"name": "Target", "components": [{"type": "Rectangle", "anchoredPosition": [80, 50], "sizeDelta": [60, 60]}]},
        {"name": "Cover", "components": [{"type": "Rectangle", "sizeDelta": [400, 300], "anchoredPosition": [-10, 5]},
            {"type": "RedoDoror.RayMaskableImage", "color": [0, 0, 0, 1], "rayMaskTarget": "../Target",
             "rayMask": true, "maskSize": 12}]})");
    int clicks = 0;
    canvas.Find("Below")->Get<Button>()->onClick.listeners.Add([&] { ++clicks; });
    Click({100, 100});
    EXPECT_EQ(clicks, 0);
    // The click passes through the window before maskTex is set: the way for pointers does not
    // depend on the texture.
    Click({280, 200});
    EXPECT_EQ(clicks, 1);

    Animate(*canvas.Find("Cover"), "RedoDoror.RayMaskableImage", "maskTex", Ref<Texture>(&hole));
    Frame();
    EXPECT_NEAR(See({280, 200}).g, 1, 0.01f);
    EXPECT_EQ(See({20, 100}), (Color{0, 0, 0, 1}));

    // The copy has to show its window after the original is destroyed, so it must not lean on
    // anything that goes with the original.
    Clone(*canvas.Find("Cover"), &canvas);
    Destroy(*canvas.Find("Cover"));
    Frame();
    EXPECT_GT(See({280, 200}).g, 0.9f) << "a copy has a window of its own";
    EXPECT_EQ(See({20, 100}), (Color{0, 0, 0, 1}));
}

TEST_F(WidgetsTest, AScrollbarAndAListKeepInStep) {
    const CapturedLog log;
    // List and bar call each other: a displacement of the list moves the bar, and a change of the
    // bar moves the list. The runs of 60 frames below give the two time to settle.
    SceneObject& canvas = Show(R"({"name": "List", "components": [{"type": "Rectangle", "sizeDelta": [200, 200]},
        {"type": "Image"}, {"type": "RedoDoror.DynamicScrollRect", "content": "Content", "movementType": "Clamped",
         "onDisplacementChanged": [{"target": "../Bar", "call": "OnDisplacementChanged"}]}], "children": [
            {"name": "Content", "components": [{"type": "Rectangle", "anchorMin": [0.5, 1], "anchorMax": [0.5, 1],
             "pivot": [0.5, 1], "sizeDelta": [200, 1200]}]}]},
        {"name": "Bar", "components": [{"type": "Scrollbar", "steps": 5,
             "onChanged": [{"target": ".", "call": "OnValueChanged"}]},
            {"type": "RedoDoror.DynamicScrollbar", "scrollbar": ".", "scrollRect": "../List"}]})");
    auto& list = *canvas.Find("List")->Get<DynamicScrollRect>();
    auto& bar = *canvas.Find("Bar")->Get<Scrollbar>();
    list.ApproximateMaximumDisplacement(0, 100, 0, 12);
    for (int i = 0; i < 60; ++i) Frame();
    EXPECT_EQ(bar.GetValue(), 0);
    Send(*bar.sceneObject, "NextPage");
    for (int i = 0; i < 60; ++i) Frame();
    EXPECT_NEAR(list.GetNormalizedDisplacement(), bar.GetValue(), 1e-3f);
    // Five steps give the values 0, 0.25, 0.5, 0.75 and 1, so the next page after 0 is exactly
    // 0.25.
    EXPECT_EQ(bar.GetValue(), 0.25f);
    Do(InputEvent::Kind::Scroll, {200, 150}, {0, -20});
    for (int i = 0; i < 60; ++i) Frame();
    EXPECT_GT(list.GetNormalizedDisplacement(), 0.3f);
    // Scrolling can leave the list between two steps of the bar. Half a step is 0.125, which the
    // tolerance just covers.
    EXPECT_NEAR(list.GetNormalizedDisplacement(), bar.GetValue(), 0.13f) << "the bar has steps";
}
