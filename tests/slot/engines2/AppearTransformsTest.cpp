/*
 * Checks how places marked with an id are looked up: an index counts them in order of creation, -1
 * asks for the latest, and disabled ones are passed over.
 */
#include <gtest/gtest.h>

#include "engine/object/World.h"
#include "slot/engines2/meta/MetaGameAppearTransforms.h"

using namespace Korvane;

TEST(AppearTransforms, GiveTheLatestPlaceThatIsEnabled) {
    World world;
    const auto& manager = SceneObject::Create("Places").Add<MetaGameAppearTransformManager>();
    const auto mark = [](const char* id) {
        return &SceneObject::Create("Spin").Add<MetaGameAppearTransformItem>([&](auto& item) { item.id = id; });
    };
    auto* const first = mark("SpinButton");
    auto* const second = mark("SpinButton");
    mark("");
    EXPECT_EQ(manager.GetTransform("SpinButton", -1), second->sceneObject);
    EXPECT_EQ(manager.GetTransform("SpinButton", 0), first->sceneObject);
    // Two places have this id, so index 2 is past the end and gives null.
    EXPECT_EQ(manager.GetTransform("SpinButton", 2), nullptr);
    second->SetEnabled(false);
    EXPECT_EQ(manager.GetTransform("SpinButton", -1), first->sceneObject);
    first->SetEnabled(false);
    EXPECT_EQ(manager.GetTransform("SpinButton", -1), nullptr);
    EXPECT_EQ(manager.GetTransform("", -1), nullptr);
}
