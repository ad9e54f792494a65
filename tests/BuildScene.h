#pragma once

#include <gtest/gtest.h>

#include "engine/content/SceneFile.h"

// A scene object as content describes it, without faults.
inline Engine::SceneObject& Build(std::string_view json) {
    Engine::Content content("test");
    Engine::SceneObject& object = Engine::BuildSceneObject(Engine::Json::Parse(json), nullptr, content);
    EXPECT_EQ(content.GetFaults(), 0);
    return object;
}
