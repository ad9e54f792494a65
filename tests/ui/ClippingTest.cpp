/*
 * Builds small scenes of sprites beneath clipping windows, draws them and compares the color at
 * chosen places with what should be left after cutting and tinting. The fixture offers two ways to
 * clip: nodes with masks for sprites that have their own material, and panels whose window and
 * material apply to the images below them. See runs a frame before it reads, so that changes made
 * between two looks reach the picture. Later tests use the same square for random sprites,
 * animated values, ramps and distortion, and one checks a text too long for its rectangle.
 */
#include "BuildScene.h"
#include "engine/draw/DrawTest.h"
#include "engine/ui/Ui.h"
#include "engine/ui/graphic/Label.h"
#include "spare/ui/RandomSprite.h"
#include "ui/clipping/ClippingElement.h"
#include "ui/clipping/SpriteImage.h"

using namespace RedoDoror;
using Test::BLACK, Test::RED, Test::GREEN;

namespace {

// No channels are given, so this is the default Color. Tints multiply, so a sprite of this color
// shows the tint of its node or panel unchanged.
constexpr Color WHITE;

struct ClippingTest : Test::DrawTest {
    ClippingTest() { Ui::Join(world); }

    // Hides the See of the base class to put a frame before each look. The call below must name
    // DrawTest, or it would call itself without end.
    Color See(Vector2 place) {
        world.Frame(0.02);
        return DrawTest::See(place);
    }
    // A node with a window of that size around a place.
    ClippingNode& AddNode(SceneObject* parent, Vector2 at, Vector2 size) {
        // The window is a child of the node's object, so it goes along when the node gets another
        // parent, yet can be moved by itself. Rectangle, mask and node are made in this order
        // because each points to the one before.
        SceneObject& object = SceneObject::Create("Node", parent);
        SceneObject& window = SceneObject::Create("Window", &object);
        window.transform.position = at;
        auto& rectangle = window.Add<Rectangle>();
        rectangle.SetSize(size);
        auto& mask = window.Add<ClippingMask>([&](ClippingMask& added) { added.rectTransform = &rectangle; });
        return object.Add<ClippingNode>([&](ClippingNode& node) { node.mask = &mask; });
    }
    // A square of 2 units that heeds the nodes above it.
    ClippingSprite& AddClipped(SceneObject& parent) {
        // The square lies around the origin and reaches from -1 to 1 on both axes, so places at
        // 0.5 and -0.5 fall into its four quarters.
        SpriteRenderer& sprite = Add({0, 0}, WHITE, &parent);
        return sprite.sceneObject->Add<ClippingSprite>([&](ClippingSprite& clipped) {
            clipped.spriteRenderer = &sprite;
            clipped.material = &material;
        });
    }
    // A square of 2 units in a panel.
    template <class T = SpriteImage>
    SpriteRenderer& AddImage(SceneObject& parent) {
        // The image is told of no panel. It has to find the one above it, also after its object
        // has moved to another parent.
        SpriteRenderer& sprite = Add({0, 0}, WHITE, &parent);
        sprite.sceneObject->Add<T>();
        return sprite;
    }
    template <class T = SpritePanel>
    T& AddPanel(SceneObject* parent, const std::function<void(T&)>& prepare = {}) {
        return SceneObject::Create("Panel", parent).Add<T>([&](T& panel) {
            panel.SetMaterial(&material);
            // Runs after the shared material is set, so a caller can still replace it. Calling an
            // empty std::function would throw, hence the check.
            if (prepare) prepare(panel);
        });
    }

    // Panels and clipped sprites made by the helpers point to this one material, so a keyword or
    // texture set on it concerns them all. Each test has its own fixture and starts with a new
    // one.
    Material material;
};

}

TEST_F(ClippingTest, NodesCutAndTintWhatHeedsThem) {
    using enum ClippingNodeCategory;
    // The outer window spans x from -1 to 0 and y from -2 to 2, the inner one x from -2 to 2 and y
    // from 0 to 1. They share the quarter with x below 0 and y above 0.
    ClippingNode& outer = AddNode(nullptr, {-0.5f, 0}, {1, 4});
    ClippingNode& inner = AddNode(outer.sceneObject, {0, 0.5f}, {4, 1});
    ClippingSprite& clipped = AddClipped(*inner.sceneObject);
    // Looks left and right at y 0.5, then left and right at y -0.5, and writes # where anything
    // but black is seen. So "#.#." means that the left half is visible.
    const auto quarters = [&] {
        std::string seen;
        for (const Vector2 at : {Vector2{-0.5f, 0.5f}, {0.5f, 0.5f}, {-0.5f, -0.5f}, {0.5f, -0.5f}})
            seen += See(at) == BLACK ? '.' : '#';
        return seen;
    };
    EXPECT_EQ(quarters(), "#...") << "within both windows";
    inner.mask->SetEnabled(false);
    EXPECT_EQ(quarters(), "#.#.");
    inner.mask->SetEnabled(true);
    inner.mask->sceneObject->transform.position.y = -0.5f;
    EXPECT_EQ(quarters(), "..#.") << "windows move at any time";
    // The sprite still heeds the first category, so the outer window no longer counts and the
    // inner one leaves the whole lower half.
    outer.category = Category2;
    EXPECT_EQ(quarters(), "..##");
    // Now it is the other way round: the outer node is heeded and the inner one is not. The field
    // is written directly, so OnFieldsWritten has to tell the component.
    clipped.clippingInteraction = Category2;
    clipped.OnFieldsWritten();
    EXPECT_EQ(quarters(), "#.#.");
    // The sprite moves along with the inner node and leaves the outer one, the last that it
    // heeded, so nothing cuts it.
    inner.sceneObject->SetParent(nullptr);
    EXPECT_EQ(quarters(), "####");
    inner.sceneObject->SetParent(outer.sceneObject);

    outer.color = RED;
    EXPECT_EQ(See({-0.5f, 0}), RED);
    outer.SetEnabled(false);
    EXPECT_EQ(See({-0.5f, 0}), WHITE);
    // No frame runs between this and the check, so the renderer must have its material back
    // without waiting for one.
    inner.SetEnabled(false);
    EXPECT_EQ(clipped.spriteRenderer->material, &material) << "its own again";
}

TEST_F(ClippingTest, ATextureCutsBesideOtherWindows) {
    Texture halves{2, 1};
    // The left pixel is white and lets the sprite through, the right one is left as it was created
    // and cuts. Stretched over the window of 2 by 2, they part at x 0.
    halves.EditPixels()[0] = ToPixel(WHITE);
    ClippingNode& outer = AddNode(nullptr, {0, 0}, {2, 2});
    outer.mask->clippingType = ClippingType::Texture;
    outer.mask->clipTexture = &halves;
    AddClipped(*AddNode(outer.sceneObject, {0, 0.5f}, {4, 1}).sceneObject);
    EXPECT_EQ(See({-0.8f, 0.5f}), WHITE);
    EXPECT_EQ(See({0.8f, 0.5f}), BLACK);
    EXPECT_EQ(See({-0.8f, -0.5f}), BLACK);
}

TEST_F(ClippingTest, PanelsCutByTheirOwnWindowAndThoseAbove) {
    // The window lies at the negated x and y of the range, with z and w as its full size: {0.5, 0,
    // 1, 4} spans x from -1 to 0, and {0, -0.5, 4, 1} spans y from 0 to 1.
    const auto window = [](Vector4 range) {
        return [=](SpritePanel& panel) {
            panel.clipping = Clipping::SoftClip;
            panel.clipRange = range;
        };
    };
    SpritePanel& outer = AddPanel<SpritePanel>(nullptr, window({0.5f, 0, 1, 4}));
    SpritePanel& inner = AddPanel<SpritePanel>(outer.sceneObject, window({0, -0.5f, 4, 1}));
    SpriteRenderer& sprite = AddImage(*inner.sceneObject);
    EXPECT_EQ(See({-0.5f, 0.5f}), WHITE);
    EXPECT_EQ(See({0.5f, 0.5f}), BLACK);
    EXPECT_EQ(See({-0.5f, -0.5f}), BLACK);

    inner.clipRange.w = 0;
    EXPECT_EQ(See({-0.5f, 0.5f}), BLACK) << "a closed window";
    inner.clipRange.w = 1;
    Material other;
    inner.SetMaterial(&other);
    inner.color = RED;
    EXPECT_EQ(See({-0.5f, 0.5f}), RED) << "with another material";
    // The group's color multiplies with the panel's: red times black is black.
    inner.sceneObject->Add<SpriteGroup>().color = BLACK;
    EXPECT_EQ(See({-0.5f, 0.5f}), BLACK);
    // In the outer panel only the cut at x 0 is left, so the lower left shows, without the red and
    // the black of the inner panel.
    sprite.sceneObject->SetParent(outer.sceneObject);
    EXPECT_EQ(See({-0.5f, -0.5f}), WHITE) << "in the other panel now";
}

TEST_F(ClippingTest, AReplaceablePanelGivesItsImagesBack) {
    SpritePanel& above = AddPanel(nullptr);
    above.color = GREEN;
    // The image sits below the green panel but is also listed by the red one, which is not above
    // it. The list wins while the red panel is enabled.
    SpriteRenderer& sprite = AddImage<ReplaceableSpriteImage>(*above.sceneObject);
    auto& panel = AddPanel<ReplaceableSpritePanel>(nullptr, [&](ReplaceableSpritePanel& added) {
        added.color = RED;
        added.spriteImages = {sprite.Get<ReplaceableSpriteImage>()};
    });
    EXPECT_EQ(See({0, 0}), RED);
    panel.SetEnabled(false);
    EXPECT_EQ(See({0, 0}), GREEN);
    panel.SetEnabled(true);
    EXPECT_EQ(See({0, 0}), RED);
}

TEST_F(ClippingTest, ARandomRowHasNoSpriteTwiceInSuccession) {
    // All three show the same texture and differ by address alone, which is what the comparisons
    // below look at.
    Picture a{square}, b{square}, c{square};
    SpriteRenderer& sprite = Add({0, 0}, WHITE);
    auto& random = sprite.sceneObject->Add<RandomSprite>([&](RandomSprite& added) {
        added.target = &sprite;
        for (Picture* const picture : {&a, &b, &c}) {
            added.spriteWeights.emplace_back();
            added.spriteWeights.back().sprite = picture;
            // With weights of 5, 1 and 1, free draws would repeat a sprite in 27 of 49 neighboring
            // pairs, so a row of 101 without a repeat cannot be luck.
            added.spriteWeights.back().weight = picture == &a ? 5 : 1;
        }
        added.randomCount = 101;
    });
    const Picture* last = nullptr;
    for (int i = 0; i <= 100; ++i) {
        // The 101 sprites have 100 steps between them, so i / 100 points at number i. The small
        // addition keeps rounding from falling to the one before, and takes the last position to
        // 1.001, just beyond the end.
        random.SetNormalizedPosition(static_cast<float>(i) / 100 + 0.001f);
        ASSERT_NE(sprite.sprite, last) << i;
        last = sprite.sprite;
    }
    const Picture* const end = last;
    // 0.999 times 100 steps is 99.9, which is still number 99. As a neighbor of the last sprite it
    // must differ from it.
    random.SetNormalizedPosition(0.999f);
    EXPECT_NE(sprite.sprite, end) << "only 1 reaches the last one";
}

TEST_F(ClippingTest, AnimatedColorsAndPropertiesReachSpritesAndPanels) {
    SceneObject& object = Build(R"({"name": "Panel", "components": [
        {"type": "RedoDoror.SpriteMaterialFloatProperty", "propertyName": "_EffectAmount", "propertyValue": 0.5},
        {"type": "RedoDoror.SpriteMaterialHSLColorProperty", "hue": -500, "saturation": 150},
        {"type": "RedoDoror.SpritePanel"}, {"type": "RedoDoror.ClipRange"},
        {"type": "RedoDoror.SpriteHSLColor", "hue": 360, "lightness": -20},
        {"type": "Engine.SpriteRenderer"}]})");
    auto& panel = *object.Get<SpritePanel>();
    // Hue, saturation and lightness travel as red, green and blue with 0.5 for none. A lightness
    // of -20 gives 0.5 - 20 / 200 = 0.4, and a saturation of 150 would give 1.25 on that scale but
    // is held at 1. The hue of -500 is held at a limit too.
    EXPECT_EQ(panel.color, Color(0.25f, 1, 0.5f));
    EXPECT_EQ(object.Get<SpriteRenderer>()->color, Color(0.75f, 0.5f, 0.4f));
    Send(object, "UpdateClipRange", Json::Parse("[1, 2, 3, 4]"));
    EXPECT_EQ(panel.clipRange, Vector4(1, 2, 3, 4));
    // The material comes after the property was read from content, so the panel must still pass
    // the 0.5 on to its dynamic material.
    panel.SetMaterial(&material);
    EXPECT_EQ(panel.GetDynamicMaterial()->GetFloat(MaterialValues::IdOf("_EffectAmount")), 0.5f);
}

TEST_F(ClippingTest, ARampColorsGreysAndBlendsFromRowToRow) {
    Texture ramp{2, 2};
    // The first pair of pixels runs from black to green, the second from black to red. An offset
    // of 0.25 reads the red pair, so v counts from the last row.
    std::ranges::copy(std::array{ToPixel(BLACK), ToPixel(GREEN), ToPixel(BLACK), ToPixel(RED)},
                      ramp.EditPixels().begin());
    material.SetTexture(MaterialValues::IdOf("_RampTex"), &ramp);
    // A grey of 0.5 falls midway between the black and the colored pixel of a row, so half of the
    // row's color is seen. That is why the expected values are halved below.
    square.EditPixels()[0] = ToPixel({0.5f, 0.5f, 0.5f});
    for (const auto& [blendFactor, expected] : {std::pair{0.0, RED}, {0.5, Color{0.5f, 0.5f, 0}}, {1.0, GREEN}}) {
        SceneObject& object =
            Build(fmt::format(R"({{"name": "Panel", "components": [{{"type": "RedoDoror.SpritePanel"}},
            {{"type": "RedoDoror.SpriteRampBlender", "vOffsets": [0.25, 0.75], "to": 1, "blendFactor": {}}}]}})",
                              blendFactor));
        object.Get<SpritePanel>()->SetMaterial(&material);
        AddImage(object);
        const Color seen = See({0, 0});
        EXPECT_NEAR(seen.r, expected.r / 2, 0.01f) << blendFactor;
        EXPECT_NEAR(seen.g, expected.g / 2, 0.01f) << blendFactor;
        // The next panel stands at the same place, so this one must not be drawn any more.
        object.SetActive(false);
    }
}

TEST_F(ClippingTest, ADistortingPanelSwaysWhatItShows) {
    material.keywords = {"_ENABLE_DISTORTION"};
    SpritePanel& panel = AddPanel<SpritePanel>(nullptr, [](SpritePanel& added) {
        added.clipping = Clipping::Distortion;
        added.clipRange = {0, 0, 4, 4};
        added.clipArgs = {2, 0, 5, 0};  // a wave of twice the half height, which reaches a quarter to each side
    });
    AddImage(*panel.sceneObject);
    // The square ends at 1 when it is at rest. Near its top it is pushed to the right, so 1.3 is
    // covered and -0.8 is bare, and near its bottom it is the other way round.
    EXPECT_EQ(See({1.3f, 0.9f}), WHITE);
    EXPECT_EQ(See({-0.8f, 0.9f}), BLACK);
    EXPECT_EQ(See({-1.3f, -0.9f}), WHITE);
    EXPECT_EQ(See({0.8f, -0.9f}), BLACK);
    panel.clipArgs = {};
    EXPECT_EQ(See({-0.8f, 0.9f}), WHITE);
    // Half as wide again, the square reaches to 1.5 and so covers 1.3 without any wave.
    panel.scale = {1.5f, 1, 1, 1};
    EXPECT_EQ(See({1.3f, 0.9f}), WHITE) << "swollen";
}

TEST_F(ClippingTest, ATextEndsWhereItsRectangleDoes) {
    const SceneObject& object = Build(R"({"name": "Text", "components": [
        {"type": "Engine.Rectangle", "sizeDelta": [150, 30]},
        {"type": "RedoDoror.EllipsisText", "text": "Wonderful long names", "style": {"size": 30}}]})");
    auto& label = *object.Get<Label>();
    // The 20 characters of size 30 have just 7.5 units each in a width of 150. The cut concerns
    // the lines alone, and GetText still gives the whole text.
    EXPECT_TRUE(label.GetLines().IsTruncated());
    EXPECT_EQ(label.GetText(), "Wonderful long names");
    label.SetText("Short");
    EXPECT_FALSE(label.GetLines().IsTruncated());
}
