/*
 * Checks how content files derive from one another and how the result is built. A file names its
 * base with "from", fills in values written with a dollar sign, and changes, adds or removes
 * parts. The fixture writes a base bundle and an own bundle that needs it and overrides one colour
 * of its palette. Some tests derive JSON and compare it with the whole written out; others load
 * scenes and pictures and look at corners, animator states and pixels.
 */
#include <gtest/gtest.h>

#include <fstream>

#include "TestFolders.h"
#include "engine/base/Log.h"
#include "engine/content/BundleOpening.h"
#include "engine/content/Derivation.h"
#include "engine/draw/Picture.h"
#include "engine/motion/animator/Animator.h"
#include "engine/object/World.h"
#include "engine/ui/layout/Rectangle.h"

using namespace Engine;

namespace {

struct DerivationTest : testing::Test {
    DerivationTest() {
        // Values of a palette can be used by name in other files. The own palette changes $trim to
        // red and inherits $wall, so "red" in a result shows that the own bundle won.
        Write("base/Palette.json", R"({"$trim": "gold", "$wall": "navy"})");
        Write("base/Knob.object.json",
              R"({"name": "Knob", "$text": "none", "Label": {"text": "$text", "color": "$trim"}})");
        Write("base/Box.object.json",
              R"({"name": "Box", "$title": "", "components": [{"type": "Image", "color": "$wall"}],
            "children": [{"from": "Knob", "name": "A", "$text": "${title}!"}, {"name": "B"}]})");
        Write("base/Flow.json", R"({"states": [{"name": "Spin", "actions": [1, 2], "then": {"$": "a"}}]})");
        Write("own/Palette.json", R"({"from": "base:Palette", "$trim": "red"})");
        // Its child derives from the file itself, which without a check would never end.
        Write("own/Loop.object.json", R"({"children": [{"from": "Loop"}]})");
        Write("own/needs.txt", "base");
    }

    void Write(const std::string& file, std::string_view text) const {
        std::filesystem::create_directories((folders.root / "content" / file).parent_path());
        std::ofstream(folders.root / "content" / file) << text;
    }
    Json Derive(std::string_view text, Json (*derive)(Json, Content&) = DeriveObject) const {
        const auto bundle = OpenBundle("own");
        // The bundle's references let "from" find files in own and in base, so the bundle must
        // stay open until derive has returned.
        Content content("own/file", &bundle->GetReferences());
        return derive(Json::Parse(text), content);
    }

    TestFolders folders;
    World world;
};

TEST_F(DerivationTest, SaysOnlyWhatDiffers) {
    // The first case fills in a title. The second removes parts with null and puts a new child
    // before A; "$4.99" stays as it is, since it names no value. The third merges a shape into the
    // inherited Image and turns the plain B into a Knob that keeps its own name.
    const std::pair<const char*, const char*> cases[] = {
        {R"({"from": "Box", "$title": "Hi"})",
         R"({"name": "Box", "Image": {"color": "navy"},
             "children": [{"name": "A", "Label": {"text": "Hi!", "color": "red"}}, {"name": "B"}]})"},
        {R"({"from": "Box", "Image": null, "children": [{"name": "C", "before": "A"}],
             "change": {"A": {"$text": "$4.99", "Label": {"color": null}}, "B": null}})",
         R"({"name": "Box", "children": [{"name": "C"}, {"name": "A", "Label": {"text": "$4.99"}}]})"},
        {R"({"from": "Box", "Image": {"shape": "Sliced"}, "change": {"A": null, "B": {"from": "Knob"}}})",
         R"({"name": "Box", "Image": {"color": "navy", "shape": "Sliced"},
             "children": [{"name": "B", "Label": {"text": "none", "color": "red"}}]})"},
    };
    // Both sides are written out again before they are compared, so the spacing and line breaks of
    // the cases don't matter.
    for (const auto& [written, whole] : cases) EXPECT_EQ(Derive(written).Write(), Json::Parse(whole).Write());

    EXPECT_EQ(
        Derive(R"({"from": "Flow", "change": {"Spin/actions/0": 7, "Spin": {"+actions": [3], "then": {"to": "b"}}}})",
               DeriveAsset),
        Json::Parse(R"({"states": [{"name": "Spin", "actions": [7, 2, 3], "then": {"to": "b"}}]})"));
}

TEST_F(DerivationTest, TellsWhereItIsWrong) {
    const std::pair<const char*, const char*> cases[] = {
        {R"({"name": "X", "from": "Nothing"})", R"(own/file: X: from: there is no "Nothing" to derive from)"},
        {R"({"name": "X", "from": "Loop"})", R"(own/file: X: from: "Loop" derives from itself)"},
        {R"({"name": "X", "from": "Box", "change": {"A/Gone": {}}})", "own/file: X: A/Gone: this change leads nowhere"},
        {R"({"name": "X", "from": "Box", "$titel": "Hi"})", R"(own/file: X: nothing takes the value "$titel")"},
        {R"({"name": "X", "from": "Box", "children": [{"before": "Z"}]})", R"(X: there is no "Z" to stand before)"},
    };
    for (const auto& [written, fault] : cases) {
        const CapturedLog log;
        // A fault does not stop the derivation: the rest of the object is still there, with one
        // line in the log.
        EXPECT_EQ(Derive(written)["name"].Text(), "X");
        EXPECT_EQ(log.lines.size(), 1u) << written;
        EXPECT_TRUE(log.Has(fault)) << written;
    }
}

TEST_F(DerivationTest, ShortFormsPlaceAndMove) {
    Write("own/own.scene.json", R"([{"name": "Box", "size": [400, 200], "children": [
        {"name": "Bar", "anchor": "TopEdge", "inset": [10, 5, 30, 0], "size": [0, 40],
         "Animator": {"graph": {"parameters": {"Level": 0}, "states": {
             "Idle": 0, "Fly": {"length": 0.5, "then": "Idle"}, "High": {"when": "Level > 2"}}}}}]}])");
    const auto bundle = OpenBundle("own");
    ASSERT_TRUE(bundle->BuildScene("own"));
    SceneObject& bar = *world.Find("Box")->Find("Bar");
    const auto corners = bar.Get<Rectangle>()->GetWorldCorners();
    // Box spans -200 to 200 and -100 to 100, and the inset goes left, top, right, bottom. So Bar
    // runs from -200 + 10 = -190 to 200 - 30 = 170, and from its top at 100 - 5 = 95 down 40 to
    // 55.
    EXPECT_EQ(corners[0], Vector3(-190, 55));
    EXPECT_EQ(corners[2], Vector3(170, 95));

    Animator& animator = *bar.Get<Animator>();
    // Frames add up from one call to the next, 0.1 s each.
    const auto isAfter = [&](int frames, const char* state) {
        while (frames-- > 0) world.Frame(0.1);
        return animator.GetState().Is(state);
    };
    // "Fly" is not among the declared parameters; the trigger comes with the state of that name.
    animator.SetTrigger("Fly");
    EXPECT_TRUE(isAfter(3, "Fly"));
    // Eight frames make 0.8 s, past Fly's length of 0.5, so it has moved on to Idle.
    EXPECT_TRUE(isAfter(5, "Idle"));
    animator.SetInt("Level", 3);
    EXPECT_TRUE(isAfter(2, "High"));
    const CapturedLog log;
    // The misspelt name is reported in the log rather than passed over in silence.
    animator.SetBool("Levle", true);
    EXPECT_TRUE(log.Has("[Fault: unknown animator parameter]") && log.Has("Levle"));
}

TEST_F(DerivationTest, DrawingsTakeTheColoursOfTheirBundle) {
    Write("base/Tile.svg", R"(<svg xmlns="http://www.w3.org/2000/svg" width="8" height="4" data-border="1 2 3 0">
        <rect width="8" height="4" fill="blue"/></svg>)");
    Write("own/Tinted.json", R"({"type": "Engine.Picture", "drawing": "Tile", "replace": {"blue": "$trim"}})");
    Write("own/Broken.svg", "<svg");
    const auto bundle = OpenBundle("own");
    const Picture* const picture = bundle->Load<Picture>("Tinted");
    ASSERT_TRUE(picture && picture->texture);
    EXPECT_EQ(picture->GetSize(), Vector2(8, 4));
    EXPECT_EQ(picture->border, Vector4(1, 2, 3, 0));
    // The drawing in base is blue. The own file replaces that with $trim, which is red in the own
    // palette, and the drawing's size and border are kept.
    EXPECT_EQ(picture->texture->GetPixels()[0], ToPixel({1, 0, 0, 1}));
    const CapturedLog log;
    EXPECT_FALSE(bundle->Load<Picture>("Broken"));
    EXPECT_TRUE(log.Has("own/Broken.svg"));
}

TEST_F(DerivationTest, APictureIsPaintedOnceWithAnEmojiInIt) {
    Write("own/Medal.svg", R"(<svg xmlns="http://www.w3.org/2000/svg" width="8" height="8">
        <rect width="8" height="8" fill="blue"/><image href="emoji.png" width="8" height="8"/></svg>)");
    Write("own/Blue.json", R"({"type": "Engine.Picture", "drawing": "Medal", "emoji": "🟥"})");
    Write("own/Same.json", R"({"type": "Engine.Picture", "drawing": "Medal", "emoji": "🟥", "pixelsPerUnit": 5})");
    Write("own/Red.svg", R"(<svg xmlns="http://www.w3.org/2000/svg" width="8" height="8">
        <rect width="8" height="8" fill="red"/></svg>)");
    Write("own/Drawn.json", R"({"type": "Engine.Picture", "drawing": "Medal", "emoji": "Red"})");
    Write("own/Other.json", R"({"type": "Engine.Picture", "drawing": "Medal", "emoji": "No"})");
    const auto bundle = OpenBundle("own");
    const Picture& picture = *bundle->Load<Picture>("Blue");
    // Row 8, column 8 in rows of 16 pixels: the 8 by 8 drawing is painted at twice its size, and
    // this is its middle.
    const Color middle = ToColor(picture.texture->GetPixels()[8 * 16 + 8]);
    // Compared loosely, since the exact shade depends on how the emoji is drawn; it is enough that
    // it covers the blue.
    EXPECT_GT(middle.r, middle.b);
    const Texture* const painted = picture.texture;
    // Both files ask for the same drawing with the same emoji. They differ in pixelsPerUnit, which
    // does not affect the pixels, so one texture serves both.
    EXPECT_EQ(bundle->Load<Picture>("Same")->texture, painted);
    const Picture& drawn = *bundle->Load<Picture>("Drawn");
    EXPECT_EQ(ToColor(drawn.texture->GetPixels()[8 * 16 + 8]), Color(1, 0, 0, 1)) << "a drawing serves as an emoji";
    bundle->Close(true);
    // Closing with true destroys the bundle's pictures, but the painted texture is kept outside
    // the bundle and found again.
    EXPECT_EQ(OpenBundle("own")->Load<Picture>("Blue")->texture, painted) << "even after all have let go of it";
    const CapturedLog log;
    OpenBundle("own")->Load<Picture>("Other");
    EXPECT_TRUE(log.Has("own/Other.json: there is no emoji \"No\""));
}

}
