/*
 * Checks what a canvas draws by handing it painters that write shapes down instead of showing
 * them. Most hierarchies come from JSON; a frame is run so that layout and changes take hold, and
 * the recorded text is compared with the expected one. Positions in that text are pixels from the
 * upper left, while the canvas counts upwards, so the matrix given to a draw turns y over. Other
 * tests ask how large a canvas is, which camera draws what, and whether a canvas hides all that
 * lies behind it.
 */
#include "engine/draw/Camera.h"
#include "engine/motion/particles/Particles.h"
#include "engine/ui/UiTest.h"
#include "engine/ui/canvas/Canvas.h"
#include "engine/ui/canvas/CanvasGroup.h"
#include "engine/ui/graphic/Image.h"

using namespace Test;

namespace {

// Writes down what it is asked to draw: the pixels that each shape covers, from the upper left, and its opacity.
struct Recorder : Painter {
    Vector2 GetSize() const override { return {400, 300}; }
    void Draw(const Texture*, std::span<const Corner> corners, std::span<const int> triangles, Blend) override {
        // The box starts inside out, so the first corner sets both ends. Corners that no triangle
        // uses don't count.
        Vector2 low{1e9f, 1e9f}, high{-1e9f, -1e9f};
        for (const int corner : triangles) {
            const Vector2 at = corners[corner].at;
            low = {std::min(low.x, at.x), std::min(low.y, at.y)};
            high = {std::max(high.x, at.x), std::max(high.y, at.y)};
        }
        Note({low.x, low.y, high.x - low.x, high.y - low.y}, "");
        // The first corner speaks for the whole shape. Full opacity is left out, and half of it
        // adds "*0.5".
        if (corners[0].color.a < 1) text += "*" + Text(corners[0].color.a);
    }
    void PushClip(const Rect& pixels) override { Note(pixels, "clip "); }
    void PopClip() override { text += ", unclip"; }
    void BeginMask() override { text += ", mask"; }
    void UseMask(bool outside) override { text += outside ? ", outside" : ", inside"; }
    void EndMask() override { text += ", unmask"; }

    void Note(const Rect& rect, const char* what) {
        text += (text.empty() ? "" : ", ") + std::string(what) + Text(rect.x) + " " + Text(rect.y) + " " +
                Text(rect.width) + "x" + Text(rect.height);
    }
    static std::string Text(float number) {
        // Adding 0 turns a negative zero into a plain one: -0.001 rounds to -0 and would otherwise
        // be written with its sign.
        const float rounded = std::round(number * 100) / 100 + 0.0f;
        return TypeOf<float>().Text(&rounded);
    }
    std::string text;
};

struct CanvasTest : UiTest {
    std::string Draw(Canvas& canvas) {
        Frame();
        Recorder recorder;
        // x stays and y becomes 300 - y. A square of 30 in the middle of the screen has its upper
        // edge at 165, which is written down as 135.
        canvas.Draw({recorder, nullptr, Matrix{{1, 0, 0}, {0, -1, 0}, {0, 0, 1}, {0, 300, 0}}});
        return recorder.text;
    }
};

}

TEST_F(CanvasTest, DrawsTheHierarchyInItsOrder) {
    SceneObject& root = Build(R"({"name": "Canvas", "components": [{"type": "Engine.Canvas"}], "children": [
        {"name": "Back", "components": [{"type": "Engine.Image"}, {"type": "Engine.CanvasGroup", "alpha": 0.5}], "children": [
            {"name": "Window", "components": [{"type": "Engine.Rectangle", "sizeDelta": [60, 40]}, {"type": "Engine.Mask"}],
             "children": [{"name": "Inside", "components": [{"type": "Engine.Rectangle", "sizeDelta": [80, 80]}, {"type": "Engine.Image"}]}]}]},
        {"name": "Shape", "components": [{"type": "Engine.Rectangle", "sizeDelta": [10, 10]}, {"type": "Engine.Image"},
                                         {"type": "Engine.Mask", "shape": "Graphic", "showsGraphic": false, "outside": true}],
         "children": [{"name": "Cut", "components": [{"type": "Engine.Rectangle", "sizeDelta": [20, 20]}, {"type": "Engine.Image"}]}]},
        {"name": "Top", "components": [{"type": "Engine.Rectangle", "sizeDelta": [30, 30]}, {"type": "Engine.Image"}]}]})");
    Canvas& canvas = *root.Get<Canvas>();
    // The group of Back halves its own image and also Inside, two levels below. The mask of Window
    // has no graphic to go by and becomes a clip of its rectangle, at (400 - 60) / 2 = 170 and
    // (300 - 40) / 2 = 130.
    const std::string back = "150 100 100x100*0.5, clip 170 130 60x40, 160 110 80x80*0.5, unclip";
    // A mask with the shape of a graphic draws that graphic into the mask, before "outside", even
    // when it isn't to be shown itself.
    const std::string shape = ", mask, 195 145 10x10, outside, 190 140 20x20, unmask", top = "185 135 30x30";
    EXPECT_EQ(Draw(canvas), back + shape + ", " + top);

    // What changes shows in the next frame: the order, what is active, what is moved or turned by hand.
    root.Find("Top")->SetIndex(0);
    EXPECT_EQ(Draw(canvas), top + ", " + back + shape);
    root.Find("Back")->SetActive(false);
    root.Find("Shape/Cut")->Get<Image>()->SetEnabled(false);
    root.Find("Top")->transform.position = {10, 0, 0};
    EXPECT_EQ(Draw(canvas), "195 135 30x30, mask, 195 145 10x10, outside, unmask");
    Destroy(root.Find("Shape"));
    root.Find("Top")->transform.rotation = Quaternion::Angles({0, 0, 45});
    // Turned by 45 degrees, a square of 30 spans 30 * 1.414 = 42.43. Its middle is at (210, 150)
    // after the move by 10, so it begins at 210 - 21.21 = 188.79.
    EXPECT_EQ(Draw(canvas), "188.79 128.79 42.43x42.43");

    // With an order of its own a part is drawn by itself, as opaque as the groups above want it.
    root.Find("Back")->SetActive(true);
    Canvas& part = root.Find("Back/Window")->Add<Canvas>([](Canvas& added) { added.ownOrder = true; });
    EXPECT_EQ(Draw(canvas), "188.79 128.79 42.43x42.43, 150 100 100x100*0.5");
    EXPECT_EQ(Draw(part), "clip 170 130 60x40, 160 110 80x80*0.5, unclip");
}

TEST_F(CanvasTest, FitsItsScreenOrCamera) {
    // The scale is the screen's size over the reference, by width at a match of 0 and by height at
    // 1. In the last case 400 / 1600 = 0.25 and 300 / 300 = 1 are mixed evenly to 0.5, their
    // geometric mean, which makes the rectangle 800 x 600. A plain average, 0.625, would make it
    // 640 x 480.
    const struct {
        Vector2 reference;
        float match;
        Vector2 size;  // of the rectangle, on a screen of 400 x 300
    } cases[] = {{{0, 0}, 0, {400, 300}},
                 {{800, 300}, 0, {800, 600}},
                 {{800, 300}, 1, {400, 300}},
                 {{1600, 300}, 0.5f, {800, 600}}};
    for (const bool inCamera : {false, true})
        for (const auto& each : cases) {
            SceneObject& view = SceneObject::Create("Camera");
            // Away from the origin, so that a canvas in this camera meets the screen points below
            // only if it follows the camera's place.
            view.transform.position = {7, -3, -10};
            view.Add<Camera>();
            Canvas& canvas = SceneObject::Create("Canvas").Add<Canvas>([&](Canvas& added) {
                added.referenceSize = each.reference;
                added.match = each.match;
                if (!inCamera) return;
                added.space = CanvasSpace::Camera;
                added.camera = view.Get<Camera>();
            });
            Frame();
            const Vector2 size = canvas.GetRectangle().GetSize();
            EXPECT_NEAR(size.x, each.size.x, 0.01);
            EXPECT_NEAR(size.y, each.size.y, 0.01);
            EXPECT_EQ(canvas.IsDrawnBy(nullptr), !inCamera);
            EXPECT_EQ(canvas.IsDrawnBy(view.Get<Camera>()), inCamera);

            // Local points count from the middle of the rectangle and screen points from the lower
            // left, so half the size is the upper right corner of the screen at any scale.
            const Vector2 corner = Canvas::LocalToScreen(*canvas.sceneObject, size * 0.5f);
            EXPECT_NEAR(corner.x, 400, 0.01);
            EXPECT_NEAR(corner.y, 300, 0.01);
            const Vector2 back = *Canvas::ScreenToLocal(*canvas.sceneObject, {0, 150});
            EXPECT_NEAR(back.x, -size.x / 2, 0.01);
            EXPECT_NEAR(back.y, 0, 0.01);
            Destroy(view);
            Destroy(*canvas.sceneObject);
            Frame();
        }
}

// Which eighths of a square a fill covers, of those that lines through its middle cut: from the top clockwise.
TEST_F(CanvasTest, FillsAPartOfAnImage) {
    struct Eighths : Painter {
        Vector2 GetSize() const override { return {}; }
        void Draw(const Texture*, std::span<const Corner> corners, std::span<const int> triangles, Blend) override {
            for (size_t first = 0; first < triangles.size(); first += 3)
                for (int eighth = 0; eighth < 8; ++eighth) {
                    // The probe lies in the middle of its eighth, 40 from the centre, and so not
                    // on a line between two eighths. Eighth 0 is probed at 22.5 degrees, about
                    // (15.3, -37) with y pointing down.
                    const float angle = (static_cast<float>(eighth) * 45 + 22.5f) * DEGREES;
                    const Vector2 place{40 * std::sin(angle), -40 * std::cos(angle)};
                    const auto side = [&](int from, int to) {
                        const Vector2 a = corners[triangles[first + from]].at, b = corners[triangles[first + to]].at;
                        return (b.x - a.x) * (place.y - a.y) - (b.y - a.y) * (place.x - a.x) > 0;
                    };
                    // Inside means on the same side of all three edges. Comparing the sides with
                    // each other makes it work for triangles wound either way.
                    if (side(0, 1) == side(1, 2) && side(1, 2) == side(2, 0)) covered[eighth] = '#';
                }
        }
        void PushClip(const Rect&) override {}
        void PopClip() override {}
        std::string covered = "........";
    };
    // A radial amount is a share of what its origin can sweep: a full turn from the middle, half a
    // turn from an edge, a quarter from a corner. So 0.5 clockwise from the lower left covers what
    // is above the diagonal, "#....###". The straight fill of 0.2 from below ends 30 under the
    // middle, which takes in the probes 37 under it but not those at 15.3.
    const struct {
        FillAlong along;
        Alignment from;
        bool clockwise;
        float amount;
        const char* expected;
    } cases[] = {
        {FillAlong::Horizontal, Alignment::MiddleLeft, true, 0.5f, "....####"},
        {FillAlong::Horizontal, Alignment::MiddleRight, true, 0.5f, "####...."},
        {FillAlong::Vertical, Alignment::UpperCenter, true, 0.5f, "##....##"},
        {FillAlong::Vertical, Alignment::LowerCenter, true, 0.2f, "...##..."},
        {FillAlong::Radial, Alignment::MiddleCenter, true, 0.375f, "###....."},
        {FillAlong::Radial, Alignment::MiddleCenter, false, 0.75f, "..######"},
        {FillAlong::Radial, Alignment::LowerCenter, true, 0.5f, "....####"},
        {FillAlong::Radial, Alignment::LowerLeft, true, 0.5f, "#....###"},
        {FillAlong::Radial, Alignment::LowerLeft, false, 0.5f, ".####..."},
        {FillAlong::Radial, Alignment::UpperRight, true, 1, "########"},
        {FillAlong::Radial, Alignment::UpperRight, true, 0, "........"},
    };
    for (const auto& each : cases) {
        Image& image = SceneObject::Create("Image").Add<Image>();
        image.shape = ImageShape::Filled;
        image.fillAlong = each.along;
        image.fillFrom = each.from;
        image.fillClockwise = each.clockwise;
        image.fillAmount = each.amount;
        Eighths painter;
        // Without a shift in the matrix the middle of the image falls on (0, 0), around which the
        // probes lie.
        image.Draw({painter, nullptr, Matrix{{1, 0, 0}, {0, -1, 0}}}, {}, {});
        EXPECT_EQ(painter.covered, each.expected) << &each - cases;
    }
}

TEST_F(CanvasTest, ShowsRenderersInItsOrderWhenItLiesOverAllCameras) {
    SceneObject& root = Build(R"({"name": "Canvas", "components": [{"type": "Engine.Canvas"}], "children": [
        {"name": "Back", "components": [{"type": "Engine.Rectangle", "sizeDelta": [40, 40]}, {"type": "Engine.Image"}]},
        {"name": "Group", "components": [{"type": "Engine.CanvasGroup", "alpha": 0.5}], "children": [
            {"name": "Coin", "components": [{"type": "Engine.Particles", "rate": 0, "speed": 0, "size": 20, "inWorld": false}]}]},
        {"name": "Top", "components": [{"type": "Engine.Rectangle", "sizeDelta": [30, 30]}, {"type": "Engine.Image"}]}]})");
    auto& canvas = *root.Get<Canvas>();
    auto& coin = *root.Find("Group/Coin")->Get<Particles>();
    const Camera& camera = SceneObject::Create("Camera").Add<Camera>();
    // With a rate and a speed of 0 this is the one particle there is, and it stays in the middle.
    coin.Emit(1);
    EXPECT_EQ(Draw(canvas), "180 130 40x40, 190 140 20x20*0.5, 185 135 30x30");
    EXPECT_FALSE(coin.IsDrawnBy(&camera));
    // Outside the canvas the particles change hands: the canvas leaves them out and the camera
    // draws them.
    coin.sceneObject->SetParent(nullptr);
    EXPECT_EQ(Draw(canvas), "180 130 40x40, 185 135 30x30");
    EXPECT_TRUE(coin.IsDrawnBy(&camera));
}

// What it hides isn't drawn at all, so it has to be sure.
TEST_F(CanvasTest, HidesAllBehindAnOpaquePictureThatFillsTheView) {
    // With the anchors in opposite corners, sizeDelta is added to the size of the view: [10, 10]
    // makes Back 410 x 310, 5 more than needed on each side. Shade fills the view as well, but at
    // half opacity it can't hide anything by itself.
    const std::string fills = R"({"type": "Engine.Rectangle", "anchorMin": [0, 0], "anchorMax": [1, 1], "sizeDelta": )";
    SceneObject& root =
        Build(R"({"name": "Canvas", "components": [{"type": "Engine.Canvas"}, {"type": "Engine.CanvasGroup"}],
        "children": [{"name": "Shade", "components": [)" +
              fills + R"([0, 0]}, {"type": "Engine.Image", "color": "#00000080"}]},
                     {"name": "Back", "components": [)" +
              fills + R"([10, 10]}, {"type": "Engine.Image"}]}]})");
    Texture texture(1, 1);
    texture.EditPixels()[0] = ToPixel({});
    Picture picture(texture);
    SceneObject& back = *root.Find("Back");
    auto& image = *back.Get<Image>();
    image.SetPicture(&picture);
    const auto hides = [&] {
        Frame();
        Recorder recorder;
        return root.Get<Canvas>()->HidesAll({recorder, nullptr, Matrix{{1, 0, 0}, {0, -1, 0}, {0, 0, 1}, {0, 300, 0}}});
    };
    EXPECT_TRUE(hides());
    // Each one spoils the cover in a single way and can take it back. With its aspect kept, the 1
    // x 1 picture is a square of 310, too narrow for 400. A shift of 6 uses up the spare 5, and a
    // turn by 5 degrees bares the corners of the view.
    const std::function<void(bool)> exceptions[] = {
        [&](bool on) { texture.EditPixels()[0] = ToPixel({1, 1, 1, on ? 0.9f : 1}); },
        [&](bool on) { root.Get<CanvasGroup>()->alpha = on ? 0.9f : 1; },
        [&](bool on) { image.color.a = on ? 0.9f : 1; },
        [&](bool on) { image.preserveAspect = on; },
        [&](bool on) { back.SetActive(!on); },
        [&](bool on) { back.transform.position.x = on ? 6 : 0; },
        [&](bool on) { back.transform.rotation = Quaternion::Angles({0, 0, on ? 5.0f : 0.0f}); },
    };
    for (const auto& change : exceptions) {
        change(true);
        EXPECT_FALSE(hides()) << &change - exceptions;
        // Taken back and asked again, so that the next change is tested alone and an answer kept
        // from before would be noticed.
        change(false);
        EXPECT_TRUE(hides()) << &change - exceptions;
    }
}
