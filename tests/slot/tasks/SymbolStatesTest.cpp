/*
 * Runs the tasks with which a symbol dresses itself: decorations from prefabs or pools, pictures,
 * materials and its scale. The fixture makes a machine, takes the large symbol of the middle reel
 * and registers one asset with numbered prefabs, pictures and materials. The tasks find these by
 * index and keep what they make in the caching objects of the symbol's controller. Where a task
 * takes the row count into account, the three rows of the symbol shift the index by two.
 */
#include <fmt/format.h>

#include "core/pools/ObjectPool.h"
#include "core/pools/PooledObject.h"
#include "engine/draw/SortingGroup.h"
#include "engine/draw/sprite/MeshRenderer.h"
#include "engine/draw/sprite/SpriteRenderer.h"
#include "engine/motion/animator/Animator.h"
#include "slot/TestMachine.h"
#include "slot/engine/symbols/SymbolAssets.h"
#include "spare/slot/engine/SymbolController.h"

using namespace RedoDoror;

namespace {

// Runs tasks as the graph of a symbol does.
struct SymbolStatesTest : TestMachine {
    SymbolStatesTest() {
        // The order gives the prefab ids: 0 is Star, 1 is Bell and 2 is Tall Bell.
        for (const char* const name : {"Star", "Bell", "Tall Bell"}) {
            SceneObject& object = SceneObject::Create(name, game.Find("Templates"));
            object.Add<SortingGroup>();
            asset.prefabs.push_back(&object);
        }
        // The slots have to be there before Decoration reads the first one.
        object.Add<SymbolController>([&](SymbolController& controller) { controller.cachingObjects.resize(2); });
        static_cast<Symbol&>(symbol).decorations = &SceneObject::Create("Decorations", &object);
        asset.sprites = {&pictures[0], &pictures[1], &pictures[2], &pictures[3]};
        asset.materials = {&materials[0], &materials[1]};
        assets.assets = {&asset};
        // The renderer and its object are separate variables, as some tasks ask for the one and
        // some for the other.
        Blackboard::Of(game)->SetValue("sprite", Ref(&sprite));
        Blackboard::Of(game)->SetValue("object", Ref(sprite.sceneObject));
    }
    // The default is a filler: a comma follows "on" in the text below, and without another member
    // the JSON would be broken.
    void RunTask(std::string_view type, std::string_view fields = R"("//": "")") {
        Blackboard::Of(game)->SetValue("symbol", Ref(&object));
        const std::string task =
            fmt::format(R"({{"type": "RedoDoror.Tasks.Actions.{}", "on": {{"$": "symbol"}}, {}}})", type, fields);
        EXPECT_EQ(Run(task), Status::Success) << task;
    }
    // Empty until a task has made something. The Ref turns false once its object is destroyed.
    Ref<SceneObject> Decoration() { return object.Get<SymbolController>()->cachingObjects[0]; }

    // Large, as it covers the whole column.
    BaseSymbol& CreateSymbol() {
        // The three zeros become one symbol that fills rows 0 to 2. Row 2, its last, is where the
        // pivot is.
        for (int reel = 0; reel < 3; ++reel) FillStrip(reel, "4000567891");
        CreateReels();
        return *machine.GetSymbol(1, 2);
    }

    MeshSymbolAsset asset;
    Picture pictures[4];
    Material materials[2];
    GlobalSymbolAssets& assets = *GlobalSymbolAssets::Instance();
    // Members are initialized in the order of their declaration, so the symbol has to come before
    // the object that is taken from it.
    BaseSymbol& symbol = CreateSymbol();
    SceneObject& object = *symbol.sceneObject;
    SpriteRenderer& sprite = SceneObject::Create("Sprite", &game).Add<SpriteRenderer>();
};

}

TEST_F(SymbolStatesTest, DecorationsAreMadeOnceAndStartAnew) {
    RunTask("SymbolSetActiveCachingObject");
    EXPECT_FALSE(Decoration()) << "nothing is there yet";

    RunTask("SymbolGetGameObject", R"("prefabId": 1)");
    const auto bell = Decoration();
    EXPECT_EQ(bell->Path(), object.Path() + "/Decorations/Bell");
    RunTask("SymbolSetActiveCachingObject");
    EXPECT_FALSE(bell->IsActive());
    // The same prefab again: the object in the slot is switched on rather than replaced.
    RunTask("SymbolGetGameObject", R"("prefabId": 1)");
    EXPECT_EQ(Decoration(), bell);
    EXPECT_TRUE(bell->IsActive());
    RunTask("SymbolSetSortingGroupCachingObject", R"("sortingLayerId": "Default", "sortingOrder": 5)");
    EXPECT_EQ(bell->Get<SortingGroup>()->sortingOrder, 5);

    // Id 0 plus the two extra rows gives prefab 2.
    RunTask("SymbolGetGameObjectWithRowCount", R"("prefabId": 0)");
    EXPECT_EQ(Decoration()->name, "Tall Bell");
    // The replaced object goes away at the end of a frame, so one has to pass before the Ref is
    // empty.
    world.Frame(0.01);
    EXPECT_FALSE(bell);

    for (const char* const name : {"Pool A", "Pool B"}) {
        SceneObject& original = SceneObject::Create(name, game.Find("Templates"));
        original.Add<PooledObject>();
        assets.pools.push_back(&SceneObject::Create(name, &game).Add<ObjectPool>([&](ObjectPool& pool) {
            pool.original = &original;
            // With one object in each pool, a second request to the same pool can be seen to
            // return the same object.
            pool.poolSize = 1;
        }));
    }
    RunTask("SymbolGetPooledObject", R"("poolId": 1)");
    const auto pooled = Decoration();
    // Taking from pool 0 replaces the decoration and hands the former one back under pool 1.
    RunTask("SymbolGetPooledObject", R"("poolId": 0)");
    EXPECT_NE(Decoration(), pooled);
    EXPECT_EQ(pooled->GetParent(), assets.pools[1]->sceneObject) << "back in its pool";
    RunTask("SymbolGetPooledObject", R"("poolId": 1)");
    EXPECT_EQ(Decoration(), pooled);
}

TEST_F(SymbolStatesTest, SymbolsShowThePicturesOfTheirAsset) {
    const std::string on = R"("spriteRenderer": {"$": "sprite"}, )";
    RunTask("SymbolSetSprite", on + R"("spriteId": 1)");
    EXPECT_EQ(sprite.sprite, &pictures[1]);
    // 1 + (3 - 1) = 3, the last picture.
    RunTask("SymbolSetSpriteWithRowCount", on + R"("spriteId": 1)");
    EXPECT_EQ(sprite.sprite, &pictures[3]);
    RunTask("SymbolSetAssetGroupId", R"("assetGroupId": 1)");
    // Group 1 picks the second of the ids, which is 2. The id that was used is saved as "last".
    RunTask("SymbolSetSpriteWithAssetGroup", on + R"("spriteIds": [0, 2], "spriteId": {"$": "last"})");
    EXPECT_EQ(sprite.sprite, &pictures[2]);
    EXPECT_EQ(Blackboard::Of(game)->GetValue<int>("last"), 2);
    RunTask("SymbolSetSortingOrder", on + R"("sortingOrder": 7)");
    EXPECT_EQ(sprite.sortingOrder, 7);

    auto& mesh = SceneObject::Create("Mesh", &game).Add<MeshRenderer>();
    // Both slots start with the same material, so a change to the wrong one would show.
    mesh.SetMaterials({&materials[0], &materials[0]});
    Blackboard::Of(game)->SetValue("mesh", Ref(&mesh));
    RunTask("SymbolSetMaterialByIndex", R"("meshRenderer": {"$": "mesh"}, "index": 1, "materialId": 1)");
    EXPECT_EQ(mesh.GetMaterials(), (std::vector<Ref<Material>>{&materials[0], &materials[1]}));

    // The object starts active. The steps build on each other: off, on again, and then off for
    // good.
    for (const auto& [mode, shown] : {std::pair("Toggle", false), {"Toggle", true}, {"Deactivate", false}}) {
        RunTask("SymbolSetActive", fmt::format(R"("gameObject": {{"$": "object"}}, "setTo": "{}")", mode));
        EXPECT_EQ(sprite.sceneObject->IsActive(), shown);
    }
}

TEST_F(SymbolStatesTest, ThePictureOfALargeSymbolGrowsFromItsPivot) {
    // A reference to the live transform, so it shows the result of each run.
    const Transform& place = object.Find("Decorations")->transform;
    RunTask("SymbolSetScale");
    // The three rows scale x and y alike and leave z at 1, while the position makes up for growing
    // from the pivot.
    EXPECT_EQ(place.scale, Vector3(3, 3, 1));
    EXPECT_EQ(place.position, Vector3(110, 110, 0));
    // Makes it a symbol of a single cell, for which the task has to take back both scale and
    // position.
    symbol.symbolInfo->link->Reset();
    RunTask("SymbolSetScale");
    EXPECT_EQ(place, Transform());
}
