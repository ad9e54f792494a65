/*
 * Sets up the small scene that drawing tests share: a world, a camera, a white picture and a frame
 * to draw into. Tests place squares with Add and ask with See, which draws everything anew and
 * reads one pixel.
 */
#pragma once

#include <gtest/gtest.h>

#include "engine/app/Screen.h"
#include "engine/draw/Camera.h"
#include "engine/draw/DrawPass.h"
#include "engine/draw/sprite/SpriteRenderer.h"
#include "engine/object/World.h"

namespace Test {

using namespace Engine;

constexpr Color RED{1, 0, 0, 1}, GREEN{0, 1, 0, 1}, BLUE{0, 0, 1, 1}, BLACK{0, 0, 0, 1};

// A world of 10 by 10 units in 100 by 100 pixels, with squares of 2 units in it.
struct DrawTest : testing::Test {
    DrawTest() {
        square.EditPixels()[0] = ToPixel(Color());
        // One pixel at half a pixel per unit makes a square of 2 units.
        picture.pixelsPerUnit = 0.5f;
        Screen::Current().width = Screen::Current().height = 100;
        camera = &SceneObject::Create("Camera").Add<Camera>();
    }
    // The screen is shared by the whole process, so its size must not leak into the next test.
    ~DrawTest() override { Screen::Current() = {}; }

    SpriteRenderer& Add(Vector3 at, Color color, SceneObject* parent = nullptr) {
        SceneObject& object = SceneObject::Create("Square", parent);
        object.transform.position = at;
        return object.Add<SpriteRenderer>([&](SpriteRenderer& sprite) {
            sprite.sprite = &picture;
            sprite.color = color;
        });
    }
    // What shows at a place of the world.
    Color See(Vector2 place) {
        pass.DrawFrame(frame);
        const Vector2 at = camera->WorldToScreen(place);
        // Screen heights count from the bottom, rows from the top. The place must lie within the
        // camera's view, as the index isn't checked.
        return ToColor(frame.GetPixels()[static_cast<size_t>(99 - at.y) * 100 + static_cast<size_t>(at.x)]);
    }

    World world;
    Texture square{1, 1}, frame{100, 100};
    Picture picture{square};
    Camera* camera;
    DrawPass pass;
};

}
