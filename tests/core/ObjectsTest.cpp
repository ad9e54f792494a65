/*
 * Builds small trees of objects from JSON, acts on them through the object helpers and through
 * calls that content binds by name, and compares names, places and counts. Some effects show at
 * once and others need world.Frame, so calls and frames must keep their order. The tests that make
 * scene objects start with a World; those of colors, lists and properties need none.
 */
#include <gtest/gtest.h>

#include "BuildScene.h"
#include "core/objects/ColorTableObject.h"
#include "core/objects/RedoDororSceneObject.h"
#include "engine/object/SceneEvent.h"
#include "engine/object/World.h"
#include "spare/core/ObjectUtils.h"
#include "spare/core/SetPropertyUtility.h"

using namespace RedoDoror;

TEST(SceneObjects, AreVisitedCopiedAndDestroyed) {
    World world;
    SceneObject& root =
        Build(R"({"name": "Root", "children": [{"name": "A", "children": [{"name": "A1"}]}, {"name": "B"}]})");
    std::string names;
    RedoDororSceneObject::Visit(root, [&](SceneObject& each) { names += each.name; });
    // The root itself is not visited, and each child comes before its own children.
    EXPECT_EQ(names, "AA1B");
    SceneObject& leaf = *root.Find("A/A1");
    EXPECT_EQ(&RedoDororSceneObject::GetRoot(leaf), &root);
    leaf.transform.position = {3, 4};
    root.transform.position = {5, 5};
    // The copy keeps the local position of the leaf, although its new parent has moved to (5, 5).
    EXPECT_EQ(RedoDororSceneObject::AddChild(root, leaf).transform.position, Vector3(3, 4));
    EXPECT_EQ(RedoDororSceneObject::CopyChild(leaf, root).name, "Root");
    // Find takes a path from the root, so "A1" is the copy made above and not the leaf at "A/A1".
    RedoDororSceneObject::DestroyChildren(*root.Find("A1"));
    EXPECT_EQ(leaf.GetChildren().size(), 1u);
    RedoDororSceneObject::DestroyImmediateChildren(root);
    EXPECT_TRUE(root.GetChildren().empty());
    world.Frame(0.01);
    EXPECT_EQ(world.GetScene().GetRoots().size(), 1u);
}

TEST(SceneObjects, ObeyWhatContentBindsToThem) {
    World world;
    SceneObject& root = Build(R"({"name": "Root", "scale": [1, 1, 2], "children": [
        {"name": "Off", "active": false},
        {"name": "Switch", "components": [
            {"type": "RedoDoror.SceneObjectSetActive", "target": "../Off", "awake": true},
            {"type": "RedoDoror.SiblingIndex"}, {"type": "RedoDoror.DestroyRoot"},
            {"type": "RedoDoror.WorldScaler"}]}]})");
    SceneObject& object = *root.Find("Switch");
    const auto call = [&](const char* name) { Invoke({BoundCall{&object, name, Json()}}, {}); };
    // The object starts inactive in the content, so it is the "awake" setting that has switched it
    // on.
    EXPECT_TRUE(root.Find("Off")->IsActive());
    call("InActivateSceneObject");
    EXPECT_FALSE(root.Find("Off")->IsActive());
    EXPECT_EQ(Call(*object.GetComponents()[1], "siblingIndex").To<int>(), 1);
    world.Frame(0.01);
    // The parent is scaled by 2 in z, and 1 / 2 = 0.5 brings the scale in the world back to 1.
    EXPECT_EQ(object.transform.scale.z, 0.5f);
    EXPECT_EQ(object.GetComponents().size(), 3u);
    call("DestroyRootSceneObject");
    EXPECT_TRUE(root.IsDestroyed());
}

TEST(ColorTableObject, BeginsAgainAfterItsLastColor) {
    ColorTableObject table;
    EXPECT_THROW(table.GetColor(0), std::out_of_range);
    table.colors = {{1, 0, 0}, {0, 1, 0}, {0, 0, 1}};
    // Three colors repeat: 4 % 3 = 1 and 9 % 3 = 0. An empty table and a negative index throw
    // instead.
    EXPECT_EQ(table.GetColor(4), table.colors[1]);
    EXPECT_EQ(table.GetColor(9), table.colors[0]);
    EXPECT_THROW(table.GetColor(-1), std::out_of_range);
}

TEST(ObjectUtils, CloneListsAsDeepAsTheyGo) {
    const List<List<int>> lists{{1, 2}, {3}};
    const auto clone = ObjectUtils::DeepClone(lists);
    // Writes through the inner list of the clone; were that list shared, lists[0] would grow to
    // three.
    clone[0]->push_back(5);
    EXPECT_EQ(lists[0].size(), 2u);
    EXPECT_EQ(*clone[1], *lists[1]);
}

TEST(SetPropertyUtility, TellsWhetherAValueChanged) {
    Color color;
    EXPECT_FALSE(SetPropertyUtility::Set(color, {1, 1, 1, 1}));
    EXPECT_TRUE(SetPropertyUtility::Set(color, {1, 1, 1, 0.5f}));
    EXPECT_EQ(color.a, 0.5f);
}
