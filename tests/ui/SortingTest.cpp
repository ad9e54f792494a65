/*
 * Checks how sorting values and tints reach a sprite renderer or a sorting group. Both tests start
 * from the one object with a sprite that the fixture creates, add components to it and compare
 * what the renderer holds after calls on them. The steps in a test build on each other, so their
 * order counts.
 */
#include <gtest/gtest.h>

#include "engine/draw/sprite/SpriteRenderer.h"
#include "engine/object/World.h"
#include "spare/ui/SpriteRendererColorGroup.h"
#include "ui/sorting/IndexableSortingLayer.h"

using namespace RedoDoror;

namespace {

struct SortingTest : testing::Test {
    World world;
    SceneObject& object = SceneObject::Create("Object");
    SpriteRenderer& sprite = object.Add<SpriteRenderer>();
};

}

TEST_F(SortingTest, PutsARendererOnALayerByNumber) {
    SortingLayerNameIDs layers;
    for (const char* const name : {"A", "B", "C", "D", "E"})
        layers.sortingLayerNames.push_back(SortingLayer::Add(name));
    auto& sorting = object.Add<IndexableSortingLayer>([&](IndexableSortingLayer& added) {
        added.renderer = &sprite;
        added.sortingLayerIDs = &layers;
        added.enableAction = EnableAction::DoNothing;
    });
    EXPECT_EQ(sprite.sortingLayer, SortingLayer());
    // The index is held within the list: with five names 7 becomes 4, and the -1 further down
    // becomes 0.
    sorting.SetSortingLayerIndex(7);
    EXPECT_EQ(sprite.sortingLayer.GetName(), "E");
    EXPECT_EQ(sorting.GetSortingLayerIndex(), 4);
    sorting.SetSortingLayerIndex(-1);
    sorting.SetSortingOrder(10);
    sorting.SetSortingOffset(3);
    EXPECT_EQ(sprite.sortingLayer.GetName(), "A");
    EXPECT_EQ(sprite.sortingOrder, 13);

    sprite.sortingOrder = 0;
    // EnableAction::DoNothing keeps the zero through a switch off and on; OnFieldsWritten then
    // applies order and offset again, 10 + 3.
    sorting.SetEnabled(false);
    sorting.SetEnabled(true);
    EXPECT_EQ(sprite.sortingOrder, 0);
    sorting.OnFieldsWritten();
    EXPECT_EQ(sprite.sortingOrder, 13);

    sorting.sortingGroup = &object.Add<SortingGroup>();
    sorting.SetSortingOrder(20);
    EXPECT_EQ(sorting.sortingGroup->sortingOrder, 23);
    EXPECT_EQ(sprite.sortingOrder, 13) << "the group goes first";
}

TEST_F(SortingTest, AGroupTintsItsOwnSprites) {
    SceneObject& below = SceneObject::Create("Below", &object);
    SpriteRenderer& other = below.Add<SpriteRenderer>();
    auto& outer = object.Add<SpriteRendererColorGroup>();
    auto& inner = below.Add<SpriteRendererColorGroup>();
    outer.DetectInChildren();
    inner.DetectInChildren();
    outer.SetColor({0.5f, 1, 1, 0.5f});
    EXPECT_EQ(sprite.color, Color(0.5f, 1, 1, 0.5f));
    EXPECT_EQ(other.color, Color());
    // The colours multiply by channel: red is 1 * 0.5 from the outer group, green is 0.5 * 1.
    inner.SetColor({1, 0.5f, 1, 1});
    EXPECT_EQ(other.color, Color(0.5f, 0.5f, 1, 0.5f));
}
