/*
 * Gives tests of the user interface a world with a screen of fixed size and short calls for what a
 * player does. Each of these calls pushes its input and runs a frame, so its effects are there
 * when it returns; Click is a press and a release and takes two frames.
 */
#pragma once

#include <gtest/gtest.h>

#include "engine/app/Input.h"
#include "engine/app/Screen.h"
#include "engine/content/SceneFile.h"
#include "engine/object/World.h"
#include "engine/ui/Ui.h"

namespace Test {

using namespace Engine;

// A screen of 400 x 300 pixels, and a player's hands.
struct UiTest : testing::Test {
    UiTest() {
        Screen::Current().width = 400;
        Screen::Current().height = 300;
        Ui::Join(world);
    }
    // Input is shared by all tests, so events left over would reach the next one.
    ~UiTest() override { Input::Clear(); }

    SceneObject& Build(std::string_view json) {
        Content content("test");
        SceneObject& built = BuildSceneObject(Json::Parse(json), nullptr, content);
        EXPECT_EQ(content.GetFaults(), 0);
        return built;
    }

    void Frame(double seconds = 0.02) {
        // The input is cleared only after the world has seen it, so an event counts for one frame.
        world.Frame(seconds);
        Input::Clear();
    }
    void Do(InputEvent::Kind kind, Vector2 place, Vector2 scroll = {}) {
        Input::Push({.kind = kind, .place = place, .scroll = scroll});
        Frame();
    }
    void Press(Vector2 place) { Do(InputEvent::Kind::PointerDown, place); }
    void Move(Vector2 place) { Do(InputEvent::Kind::PointerMove, place); }
    void Release(Vector2 place) { Do(InputEvent::Kind::PointerUp, place); }
    void Click(Vector2 place) {
        Press(place);
        Release(place);
    }
    void Type(std::string text) {
        Input::Push({.kind = InputEvent::Kind::Text, .text = std::move(text)});
        Frame();
    }
    void PressKey(Key key, bool shift = false, bool control = false, std::string text = "") {
        Input::Push({.kind = InputEvent::Kind::KeyDown, .key = key, .shift = shift, .control = control, .text = text});
        Frame();
    }

    World world;
};

}
