/*
 * Plays pointer and wheel input through a GestureManager and checks the gesture events it sends,
 * then what a ZoomInOutController makes of them. Places are given in pixels from the middle of a
 * 1280 by 720 screen. Do feeds one event and runs one frame; Stroke builds a whole drag from such
 * steps and returns the names heard meanwhile.
 */
#include <gtest/gtest.h>

#include "BuildScene.h"
#include "app/input/GestureManager.h"
#include "app/input/ZoomInOutController.h"
#include "core/HeardEvents.h"
#include "engine/app/Input.h"
#include "engine/draw/Camera.h"

using namespace Korvane;

namespace {

// A hundred pixels make a unit.
struct GesturesTest : testing::Test {
    using enum InputEvent::Kind;
    using enum GestureHandlerType;

    GesturesTest() { SceneObject::Create("Main Camera").Add<Camera>().orthographicSize = 3.6f; }
    // Every event gets a frame of 0.05 seconds, so the number of events is also the duration of a
    // gesture. The input is cleared afterwards, or the next frame would find the same event again.
    void Do(InputEvent::Kind kind, Vector2 fromMiddle, int pointer = 0, float wheel = 0) {
        Input::Push({.kind = kind, .pointer = pointer, .place = Vector2{640, 360} + fromMiddle, .scroll = {0, wheel}});
        world.Frame(0.05);
        Input::Clear();
    }
    std::string Stroke(Vector2 to, int steps) {
        Do(PointerDown, {});
        for (int i = 1; i <= steps; ++i) Do(PointerMove, to * (static_cast<float>(i) / static_cast<float>(steps)));
        Do(PointerUp, to);
        return heard.Take();
    }

    World world;
    GestureManager& gestures = SceneObject::Create("Input").Add<GestureManager>();
    ::Test::HeardEvents heard{"OnGestureEvent"};
};

}

TEST_F(GesturesTest, TellsSwipesFromClicks) {
    EXPECT_EQ(Stroke({60, 0}, 2), "");
    // Handlers are off at first, as the silent stroke above shows. The false here does not keep
    // them off: the strokes below are reported.
    gestures.EnableGestureHandler(SWIPE, false);
    gestures.EnableGestureHandler(CORRECT_CLICK, false);
    // The longer axis picks the direction, and an even diagonal counts as sideways. Forty pixels
    // are too short for a swipe yet too far for a click.
    EXPECT_EQ(Stroke({60, 60}, 2), "SWIPE_RIGHT;");
    EXPECT_EQ(Stroke({40, -60}, 2), "SWIPE_UNDER;");
    EXPECT_EQ(Stroke({40, 0}, 1), "");
    EXPECT_EQ(Stroke({-400, 0}, 12), "") << "too slow";
    EXPECT_EQ(Stroke({5, 0}, 1), "CORRECT_CLICK;");
}

TEST_F(GesturesTest, FingersThatGoApartZoomAndDoNotScroll) {
    gestures.EnableGestureHandler(ZOOM_IN_OUT, true);
    gestures.EnableGestureHandler(SCROLL, true);
    // The first two fingers make the zoom, their distance growing from 100 to 140 pixels. The
    // third adds no event of its own, and once the second is lifted, the first goes on scrolling.
    Do(PointerDown, {-50, 0}), Do(PointerDown, {50, 0}, 1), Do(PointerDown, {}, 2);
    Do(PointerMove, {90, 0}, 1), Do(PointerUp, {90, 0}, 1), Do(PointerUp, {}, 2);
    Do(PointerMove, {-90, 0}), Do(PointerUp, {-90, 0});
    EXPECT_EQ(heard.Take(), "SCROLL_TAB;ZOOM_IN;ZOOM_UN_TAB;SCROLL_MOVE;SCROLL_UN_TAB;");
}

TEST_F(GesturesTest, TheWheelZoomsAroundThePointerAndThePictureCoversTheView) {
    SceneObject& root = Build(R"({"name": "Root", "ZoomInOutController": {}, "children": [{"name": "Area"}]})");
    const SceneObject& area = *root.Find("Area");
    gestures.EnableGestureHandler(ZOOM_IN_OUT, true);
    gestures.EnableGestureHandler(SCROLL, true);
    Stroke({300, 0}, 2);
    EXPECT_EQ(area.WorldPosition().x, 0);
    Do(Scroll, {200, 0}, 0, 30);
    EXPECT_EQ(root.transform.scale.x, 2);
    // The point under the pointer, 2 units right of the middle, must stay put: at double scale
    // that needs the picture's middle at -2, since -2 + 2 * 2 = 2.
    EXPECT_NEAR(area.WorldPosition().x, -2, 1e-3);
    Stroke({-600, 0}, 2);
    // Six units further left would be -8, but half the view is 6.4 units and half the doubled
    // picture 12.8, so it stops at -6.4, where its edge meets the view's.
    EXPECT_NEAR(area.WorldPosition().x, -6.4f, 1e-3);
}
