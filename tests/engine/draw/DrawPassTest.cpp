/*
 * Draws small scenes of coloured squares through a whole DrawPass and compares single pixels with
 * the colour that should win there. A check typically changes one property of a sprite, camera,
 * mask or material and calls See, which draws the frame anew before it reads a pixel. Scenes build
 * up within a test, so later checks rely on values that earlier ones left behind.
 */
#include "engine/draw/DrawTest.h"
#include "engine/draw/SortingGroup.h"
#include "engine/draw/sprite/SpriteMask.h"
#include "engine/draw/text/SceneText.h"

using namespace Test;
using DrawPassTest = DrawTest;

TEST_F(DrawPassTest, DrawsInTheOrderOfLayersOrdersAndDistances) {
    const SortingLayer above = SortingLayer::Add("Above");
    // Both squares cover the same place, so its pixel tells which one is on top. Each change sets
    // a stronger rule against the weaker ones: distance beats the order of creation, sortingOrder
    // beats distance, and the layer beats both.
    SpriteRenderer& red = Add({0, 0}, RED);
    SpriteRenderer& green = Add({0, 0}, GREEN);
    EXPECT_EQ(See({0, 0}), GREEN) << "the later one of equals";
    green.sceneObject->transform.position.z = 1;
    EXPECT_EQ(See({0, 0}), RED) << "the nearer one";
    green.sortingOrder = 1;
    EXPECT_EQ(See({0, 0}), GREEN) << "the higher order";
    red.sortingLayer = above;
    EXPECT_EQ(See({0, 0}), RED) << "the higher layer";

    // What is in a group stays together: under the blue one, whatever its own layer.
    SceneObject& group = SceneObject::Create("Group");
    SortingGroup& sorting = group.Add<SortingGroup>();
    red.sceneObject->SetParent(&group);
    green.sceneObject->SetParent(&group);
    SpriteRenderer& blue = Add({0, 0}, BLUE);
    blue.sortingOrder = 5;
    EXPECT_EQ(See({0, 0}), BLUE);
    // The group now competes as one, with 6 against 5. Within it red still beats green by its
    // layer.
    sorting.sortingOrder = 6;
    EXPECT_EQ(See({0, 0}), RED);
}

TEST_F(DrawPassTest, ShowsWhatACameraHeedsInItsPartOfTheScreen) {
    Add({2, 2}, RED).sceneObject->layer = 3;
    EXPECT_EQ(See({2, 2}), RED);
    EXPECT_EQ(See({4, 4}), BLACK);
    camera->cullingMask = ~(1 << 3);
    EXPECT_EQ(See({2, 2}), BLACK);

    Camera& second = SceneObject::Create("Second").Add<Camera>([](Camera& other) {
        other.depth = 1;
        other.rect = {0.5f, 0, 0.5f, 0.5f};
        other.backgroundColor = BLUE;
    });
    pass.DrawFrame(frame);
    EXPECT_EQ(ToColor(frame.GetPixels()[80 * 100 + 55]), BLUE) << "the lower right quarter";
    EXPECT_EQ(ToColor(frame.GetPixels()[20 * 100 + 55]), BLACK);
    const Vector2 red = second.WorldToScreen({2, 2});
    // The quarter has 50 pixels for 10 units, so 5 for each: its middle (75, 25) plus 2 * 5 both
    // ways.
    EXPECT_EQ(red, Vector2(85, 35));
    EXPECT_EQ(ToColor(frame.GetPixels()[(99 - 35) * 100 + 85]), RED);
    EXPECT_NEAR(Length(second.ScreenToWorld(red) - Vector3(2, 2)), 0, 1e-4f);
}

TEST_F(DrawPassTest, CutsSpritesByMasksAndWindows) {
    SpriteRenderer& sprite = Add({0, 0}, RED);
    SceneObject& place = SceneObject::Create("Mask");
    // The mask covers x from 0 to 2 and the sprite -1 to 1, so they overlap only in the sprite's
    // right half.
    place.transform.position = {1, 0};
    place.Add<SpriteMask>([&](SpriteMask& mask) { mask.sprite = &picture; });
    sprite.maskInteraction = MaskInteraction::VisibleInsideMask;
    EXPECT_EQ(See({0.5f, 0}), RED);
    EXPECT_EQ(See({-0.5f, 0}), BLACK);
    sprite.maskInteraction = MaskInteraction::VisibleOutsideMask;
    EXPECT_EQ(See({0.5f, 0}), BLACK);
    EXPECT_EQ(See({-0.5f, 0}), RED);
    sprite.maskInteraction = MaskInteraction::None;

    // A window half a unit high, its middle half a unit above that of the sprite.
    Material material;
    sprite.material = &material;
    material.SetVector(MaterialValues::IdOf("_ClipRange"), {0, 0, 1, 4});
    material.SetVector(MaterialValues::IdOf("_ClipPivot"), {0, 0.5f, 0, 0});
    // The window reaches from 0.25 to 0.75. The other two places are on the sprite, but outside
    // the window.
    EXPECT_EQ(See({0, 0.6f}), RED);
    EXPECT_EQ(See({0, 0}), BLACK);
    EXPECT_EQ(See({0, 0.9f}), BLACK);
}

TEST_F(DrawPassTest, ATextShowsWhatIsWrittenIntoItAndNoLostPicture) {
    TextSheet sheet;
    TextSheet::current = &sheet;
    auto coin = std::make_unique<Picture>(square);
    sheet.sprites["coin"] = coin.get();
    SceneText& text = SceneObject::Create("Text").Add<SceneText>();
    text.SetStyle({.size = 2});
    EXPECT_EQ(See({-4, 0}), BLACK);
    *static_cast<std::string*>(text.GetClass().FindField("text")->at(&text)) = "<sprite name=coin>";
    // The line above writes straight into the field, so the text has to be told of it.
    text.OnFieldsWritten();
    EXPECT_EQ(See({-4, 0}), Color());
    // The text itself isn't touched: the picture it shows is destroyed, and its place must turn
    // back into background.
    coin.reset();
    EXPECT_EQ(See({-4, 0}), BLACK);
}

TEST_F(DrawPassTest, ATiltedCameraSeesWhatItsRaysMeet) {
    // From above and in front, as one looks at a table.
    const Quaternion tilt = Quaternion::Axis({1, 0, 0}, 60);
    const Vector3 forward = tilt * Vector3(0, 0, 1);
    camera->sceneObject->transform.rotation = tilt;
    camera->sceneObject->transform.position = forward * -10;
    // Red lies one unit beyond the origin along the view and green at the origin, so green is
    // nearer until it moves to two units.
    Add(forward, RED);
    SpriteRenderer& green = Add({}, GREEN);
    EXPECT_EQ(See({0, 0}), GREEN);
    green.sceneObject->transform.position = forward * 2;
    EXPECT_EQ(See({0, 0}), RED);

    for (const Vector2 pixel : {Vector2{50, 50}, {20, 70}}) {
        const Ray ray = camera->GetRay(pixel);
        EXPECT_NEAR(Length(ray.direction), 1, 1e-5);
        // Any point along the ray must fall on the pixel it came from; 7 is just some distance.
        const Vector2 seen = camera->WorldToScreen(ray.origin + ray.direction * 7);
        EXPECT_NEAR(seen.x, pixel.x, 1e-3);
        EXPECT_NEAR(seen.y, pixel.y, 1e-3);
    }
    // A unit of height takes half as many pixels as it would from the front.
    const Vector2 middle = camera->WorldToScreen({}), above = camera->WorldToScreen({0, 1, 0}),
                  behind = camera->WorldToScreen({0, 0, 1});
    // Tilted by 60 degrees at 10 pixels a unit, height counts 10 * cos 60 = 5 and depth 10 * sin
    // 60 = 8.66.
    EXPECT_NEAR(above.y - middle.y, 5, 1e-3);
    EXPECT_NEAR(behind.y - middle.y, 8.66f, 1e-2);
}
